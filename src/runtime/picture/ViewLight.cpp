/*
 * Puts the camera, its light, the shadow and the thinning of the drawn view into one block for the
 * shaders. Use chooses sun and ambient light and fills the block, then AddLamps and AddGloom
 * complete it before it goes to the stream, and the shadow map is bound beside it. A camera with
 * LightsBelow has a light of its own: only lamps and suns below that transform count, without
 * shadow or gloom.
 */
#include "runtime/picture/ViewLight.h"

#include "runtime/core/SceneObject.h"
#include "runtime/picture/Gloom.h"
#include "runtime/picture/Light.h"
#include "runtime/picture/SceneLighting.h"
#include "runtime/picture/ThinsOut.h"
#include "runtime/picture/WaterSurface.h"

namespace {

constexpr size_t MostLamps = 4;

// As in view.glsl.
struct Values {
    Mat4 viewProjection, shadowMatrix;
    // A float follows each Vec3 to fill up four floats, as a vec3 in a uniform block starts at a
    // multiple of 16 bytes. Keep the pairs and the order.
    Vec3 eye;
    float time;
    Vec3 sunDirection;
    float hasShadow;
    Vec3 sunColour;
    float skyAmbient;
    Vec3 ambient;
    float lampCount;
    std::array<Vec4, MostLamps> lamps, lampColours;
    Vec4 gloom, gloomLight;
    Vec4 thinning;
    std::array<Vec4, ThinsOut::MostOpenings> openings;
};

bool ShinesFor(const Light& light, const Camera& camera) {
    return camera.LightsBelow() ? light.transform().IsBelow(*camera.LightsBelow()) : !light.IsReserved();
}

Vec3 Rgb(Colour colour) { return {colour.r, colour.g, colour.b}; }

void AddLamps(Values& values, const Camera& camera) {
    size_t count = 0;
    for (const Light* light : Light::All()) {
        // The first four in the order of Light::All are taken, not the nearest. The check of count
        // also keeps the writes below within the arrays.
        if (light->GetKind() != Light::Kind::POINT || count == MostLamps || !ShinesFor(*light, camera)) continue;
        const Vec3 place = light->transform().Position(), colour = Rgb(light->GetColour()) * light->Strength();
        values.lamps[count] = {place.x, place.y, place.z, light->Range()};
        values.lampColours[count] = {colour.x, colour.y, colour.z, 0};
        ++count;
    }
    values.lampCount = float(count);
}

void AddGloom(Values& values, const Camera& camera) {
    const Gloom* const gloom = camera.LightsBelow() ? nullptr : Gloom::Current();
    // Set before the early return: without gloom the light stays white and the greyness 0.
    values.gloomLight = {1, 1, 1, 0};
    if (!gloom) return;
    const Vec3 centre = gloom->transform().Position(), light = Rgb(gloom->Light());
    values.gloom = {centre.x, centre.z, gloom->Radius(), gloom->Edge()};
    values.gloomLight = {light.x, light.y, light.z, gloom->Greyness()};
}

}  // namespace

// Of equally strong suns the first one wins, as only a stronger one replaces it.
const Light* ViewLight::SunOf(const Camera& camera) {
    const Light* strongest = nullptr;
    for (const Light* light : Light::All())
        if (light->GetKind() == Light::Kind::SUN && ShinesFor(*light, camera) &&
            (!strongest || light->Strength() > strongest->Strength()))
            strongest = light;
    return strongest;
}

void ViewLight::Use(gl::Stream& stream, const View& view, const Shadow& shadow) {
    const Camera& camera = view.camera;
    const Light* sun = SunOf(camera);
    const SceneLighting* scene = SceneLighting::Current();
    // The camera's own ambient light counts only if its alpha is above 0, then the scene's, then a
    // middle grey.
    const Colour ambient = camera.Ambient().a > 0 ? camera.Ambient()
                           : scene                ? scene->Ambient()
                                                  : Colour{0.5f, 0.5f, 0.5f};
    const bool isFromSky = !scene || scene->GetAmbientMode() == SceneLighting::AmbientMode::SKY;
    // The values stand in the order of the fields. The 0 and the four empty braces hold the places
    // of lamps and gloom, and without a sun an upward direction goes with no colour.
    Values values{view.viewProjection,
                  shadow.matrix,
                  view.eye,
                  WaterSurface::Clock(),
                  sun ? -sun->transform().Forward() : Vec3::Up(),
                  shadow.isThere && !camera.LightsBelow() ? 1.f : 0.f,
                  sun ? Rgb(sun->GetColour()) * sun->Strength() : Vec3(),
                  isFromSky ? 1.f : 0.f,
                  Rgb(ambient),
                  0,
                  {},
                  {},
                  {},
                  {},
                  {view.thinsWithin, view.feet, ThinsOut::Close(), 0},
                  view.openings};
    AddLamps(values, camera);
    AddGloom(values, camera);
    // Only after both calls above, as the block is taken from values as it is now.
    stream.PutBlock(gl::Block::View, &values, sizeof values);
    gl::BindTo(gl::shadowMap, shadow.map);
}
