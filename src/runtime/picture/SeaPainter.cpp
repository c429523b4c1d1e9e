/*
 * Draws sky and sea from the view's rays alone, without vertex buffers. The horizon, worked out
 * from the camera's pose and projection, tells which rows of pixels each of them needs. DrawSky
 * fills what nothing nearer covers and leaves the depths alone; DrawSea then blends the water over
 * the picture. DrawSea relies on ShowsSea having said yes for the same view. Rehearse runs the
 * same programs once on targets of its own.
 */
#include "runtime/picture/SeaPainter.h"

#include "runtime/core/SceneObject.h"
#include "runtime/picture/Light.h"
#include "runtime/picture/SceneLighting.h"
#include "runtime/picture/SeaPattern.h"
#include "runtime/picture/ViewLight.h"
#include "runtime/picture/WaterSurface.h"

namespace {

// Has to match the net that sea.vert builds, as the number of vertices drawn follows from it.
constexpr int Cells = 40 * 30;  // of the net in sea.vert

// The sea, if the camera sees it.
const WaterSurface* WaterOf(const View& view) {
    const WaterSurface* water = WaterSurface::Current();
    const bool isSeen = water && view.camera.OrthographicHeight() <= 0 && !view.camera.LightsBelow() &&
                        view.Shows(water->Object().Layer);
    return isSeen ? water : nullptr;
}

// Between which rows of pixels the horizon crosses the view: the sea lies below the second, the sky above the first.
std::pair<int, int> HorizonOf(const View& view) {
    const Transform& eye = view.camera.transform();
    const Mat4 projection = view.camera.Projection();
    const float up = eye.Up().y / projection.m[5];
    // Looking almost straight up or down, or upside down, there is no usable row: sky and sea both
    // get the whole view.
    if (up < 1e-3f) return {0, view.size.height};
    const float middle = eye.Forward().y, tilt = std::abs(eye.Right().y) / projection.m[0];
    const auto row = [&](float way) { return Clamp01(0.5f - way / up / 2) * float(view.size.height); };
    return {int(row(middle + tilt)), int(std::ceil(row(middle - tilt)))};
}

// For each pixel the way from the eye to what lies a metre deep.
void UseRays(const gl::Program& program, const View& view) {
    const Transform& eye = view.camera.transform();
    const Mat4 projection = view.camera.Projection();
    program.Use();
    program.Set("forward", eye.Forward());
    // Dividing by the projection's scales makes the vectors reach the edges of the view: the ray
    // through the middle of the upper edge is forward + up.
    program.Set("right", eye.Right() / projection.m[0]);
    program.Set("up", eye.Up() / projection.m[5]);
}

}  // namespace

SeaPainter::SeaPainter()
    : _sky("sky.vert", "sky.frag"),
      _sea("sea.vert", "sea.frag", true),
      _seaInTurningWind("sea.vert", "sea.frag", true, "TURNING_WIND") {
    // Nothing is attached to it: the vertex shaders make their corners themselves, but core OpenGL
    // draws only with a vertex array bound.
    glGenVertexArrays(1, &_array);
}

void SeaPainter::DrawSky(const View& view) {
    const SceneLighting* scene = SceneLighting::Current();
    const WaterSurface* water = WaterOf(view);
    const Camera& camera = view.camera;
    // A background that is not opaque rules out the sky, unless there is water in view.
    const bool hasSky = scene && scene->GetAmbientMode() == SceneLighting::AmbientMode::SKY && !camera.LightsBelow() &&
                        camera.OrthographicHeight() <= 0 && camera.Background().a >= 1;
    if (!hasSky && !water) return;
    gl::State state;
    state.depth = gl::State::Depth::NEARER_OR_SAME;
    state.writesDepth = false;
    // From above the water only the rows over the horizon are needed; the sea takes those below.
    if (water && view.eye.y > 0) state.firstRow = HorizonOf(view).first, state.endRow = view.size.height;
    // Looking steeply down, the horizon is at the top row and no sky is left. Two rows of 0 do not
    // count as that.
    if (water && state.firstRow == state.endRow && state.endRow > 0) return;
    state.Use();
    UseRays(_sky, view);
    _sky.SetRgb("skyTop", scene ? scene->SkyTop() : water->Open());
    _sky.SetRgb("horizon", scene ? scene->Horizon() : water->Open());
    glBindVertexArray(_array);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

bool SeaPainter::ShowsSea(const View& view) const {
    return WaterOf(view) && view.eye.y > 0 && HorizonOf(view).second > 0;
}

// Call it only when ShowsSea is true for this view: the water is used without a test for null.
void SeaPainter::DrawSea(const View& view) {
    const WaterSurface* water = WaterOf(view);
    const int horizon = HorizonOf(view).second;
    gl::State state = gl::State::Over();
    state.endRow = horizon;
    state.Use();
    // Low quality flattens the waves but keeps the water's colours.
    const float waves = Quality::HasWaves() ? 1.f : 0.f;
    const WaterSurface::Waves &ripples = water->Ripples(), &swell = water->Swell();
    // Two patterns laid over each other are paler than one.
    const Vec2 patterns = ripples.Strengths();
    // The part of the second pattern: strengths of 0.6 and 0.2 give 0.25 and need the program for
    // turning wind, while 0.8 and 0 give 0 and the plainer one will do. The shader gets the sum
    // and this share instead of both strengths.
    const float share = patterns.y / (patterns.x + patterns.y);
    const gl::Program& sea = share > 0 ? _seaInTurningWind : _sea;
    UseRays(sea, view);
    const SceneLighting* scene = SceneLighting::Current();
    // From rows to clip space: row 540 of 1080 becomes 0, row 1080 becomes 1.
    sea.Set("lowest", float(horizon) / float(view.size.height) * 2 - 1);
    sea.Set("nearAndFar", Vec2{view.camera.NearClip(), view.camera.FarClip()});
    sea.Set("waveWay", ripples.way);
    sea.Set("waveWayBefore", ripples.wayBefore);
    sea.Set("shareBefore", share);
    sea.Set("swellWay", swell.way);
    sea.Set("swellWayBefore", swell.wayBefore);
    sea.Set("speeds", Vec2{WaterSurface::RippleSpeed, WaterSurface::SwellSpeed});
    sea.Set("rippleStrength", waves * (patterns.x + patterns.y));
    sea.Set("swellStrengths", swell.Strengths() * waves);
    sea.SetRgb("deep", water->Deep());
    sea.SetRgb("open", water->Open());
    sea.SetRgb("shallow", water->Shallow());
    sea.SetRgb("foam", water->Foam());
    sea.SetRgb("horizon", scene ? scene->Horizon() : water->Open());
    sea.SetRgb("skyTop", scene ? scene->SkyTop() : water->Open());
    gl::BindTo(gl::ripples, gl::PictureOf(SeaPattern::Picture()));
    glBindVertexArray(_array);
    // Two triangles for each cell: 1200 * 6 = 7200 vertices.
    glDrawArrays(GL_TRIANGLES, 0, Cells * 6);
}

// Drivers often finish a program only when it first draws, in the state it draws with. Each of the
// three draws one triangle here, so that this wait does not fall into a later frame.
void SeaPainter::Rehearse(const View& view) {
    gl::Target sea(view.size.width, view.size.height), depths(view.size.width, view.size.height);
    depths.Bind();
    gl::State state;
    state.depth = gl::State::Depth::NEARER_OR_SAME;
    state.writesDepth = false;
    state.Use();
    _sky.Use();
    glBindVertexArray(_array);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    // The sea reads depths as a texture, and a texture must not be read while it is drawn to;
    // hence two targets.
    sea.BindWithoutDepth();
    state.depth = gl::State::Depth::ANY;
    state.blends = state.showsBacks = true;
    state.Use();
    gl::BindTo(gl::ripples, gl::PictureOf(SeaPattern::Picture()));
    gl::BindTo(gl::depths, depths.Depths());
    glBindVertexArray(_array);
    for (const gl::Program* program : {&_sea, &_seaInTurningWind}) {
        program->Use();
        glDrawArrays(GL_TRIANGLES, 0, 3);
    }
    // The targets end with this method, so their depths must not stay bound.
    gl::BindTo(gl::depths, 0);
}
