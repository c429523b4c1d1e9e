/*
 * Draws the scene's depths as the sun sees them into a square map, which others get through
 * Shadow() together with the matrix that leads into it. Draw places the sun's view round what the
 * main camera looks at, Collect picks the meshes that can reach into it, and the MeshPainter draws
 * them. Without a main camera or a sun, or when the camera lights from below, the shadow is marked
 * as not there and the old map stays unused.
 */
#include "runtime/picture/ShadowPainter.h"

#include "runtime/core/SceneObject.h"
#include "runtime/picture/Light.h"
#include "runtime/picture/Quads.h"

namespace {

constexpr int Size = 1024;
constexpr float Reach = 45;  // metres round the middle of the view

// Where the camera looks at the sea, or a place before it.
Vec3 MiddleOfView(const Camera& camera) {
    const Ray ray{camera.transform().Position(), camera.transform().Forward()};
    const float distance = ray.To(Plane());
    // Views that meet the plane behind the camera, or 80 m away and more, take a point 25 m ahead
    // instead. A camera 10 m up that looks 30 degrees down meets it after 20 m and uses that.
    return ray.At(distance > 0 && distance < 80 ? distance : 25);
}

// From the sun to the world, 80 m before the middle of the view.
Mat4 PoseOf(const Light& sun, Vec3 middle) {
    const Quat turn = Quat::Look(sun.transform().Forward());
    // Steps of whole pixels: else the edges of shadows tremble while the camera moves.
    constexpr float pixel = 2 * Reach / Size;
    // Rounded in the sun's own axes, where a pixel is 90 / 1024, about 0.088 m: an x of 1 becomes
    // 11 pixels, 0.967. The depth z can stay as it is, since it does not move the pixels.
    Vec3 place = turn.Inverse() * middle;
    place = {std::floor(place.x / pixel) * pixel, std::floor(place.y / pixel) * pixel, place.z};
    return Mat4::Pose(turn * place - sun.transform().Forward() * 80, turn);
}

}  // namespace

ShadowPainter::ShadowPainter() {
    glGenTextures(1, &_shadow.map);
    gl::BindTo(gl::shadowMap, _shadow.map);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT16, Size, Size, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_SHORT, nullptr);
    for (const GLenum use : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glTexParameteri(GL_TEXTURE_2D, use, GL_LINEAR);
    for (const GLenum axis : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D, axis, GL_CLAMP_TO_EDGE);
    // Reading the map then gives the result of a comparison instead of a depth, and the linear
    // filter blends neighbouring results into softer edges.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
    glGenFramebuffers(1, &_target);
    glBindFramebuffer(GL_FRAMEBUFFER, _target);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, _shadow.map, 0);
    // There is no colour attached, so drawing and reading of colours are switched off.
    const GLenum none = GL_NONE;
    glDrawBuffers(1, &none);
    glReadBuffer(GL_NONE);
}

void ShadowPainter::Draw(gl::Stream& stream, MeshPainter& meshes) {
    const Camera* camera = Camera::Main();
    const Light* sun = camera ? ViewLight::SunOf(*camera) : nullptr;
    // Set before the early return, so that nobody goes on using the shadow of an earlier frame.
    _shadow.isThere = sun && !camera->LightsBelow();
    if (!_shadow.isThere) return;
    const Mat4 view = PoseOf(*sun, MiddleOfView(*camera)).Inverse();
    _shadow.matrix = Mat4::Orthographic(2 * Reach, 1, 1, 180) * view;
    const View seen{*camera, {Size, Size}, view, _shadow.matrix, {}, {}};
    Collect(seen);
    glBindFramebuffer(GL_FRAMEBUFFER, _target);
    glViewport(0, 0, Size, Size);
    gl::Clear();
    ViewLight::Use(stream, seen, {});
    meshes.DrawShadows(_items);
}

void ShadowPainter::Collect(const View& view) {
    _items.clear();
    for (const MeshRenderer* renderer : MeshRenderer::All()) {
        const Mesh* mesh = renderer->GetMesh().Get();
        if (!mesh || !view.Shows(renderer->Object().Layer)) continue;
        const Vec3 place = view.view.Point(renderer->transform().ToWorld().Point(mesh->Bounds().centre));
        // A mesh whose centre is outside may still reach in: half sizes of 3, 4 and 0 add 5, so
        // its centre may be up to 50 m aside.
        const float reach = Reach + mesh->Bounds().halfSizes.Length();
        if (std::abs(place.x) > reach || std::abs(place.y) > reach) continue;
        // IsInterface may be unset; then nothing is left out here.
        if (QuadSources::IsInterface && QuadSources::IsInterface(*renderer)) continue;
        MeshItem::CollectAll(view, *renderer, _items);
    }
    // Goes by the order of the shaders: whatever stands after ground in the enum casts no shadow,
    // which matters when one is added.
    std::erase_if(_items, [](const MeshItem& item) {
        return item.shader > Material::Shader::ground || item.IsClear();  // they give none
    });
    for (MeshItem& item : _items) item.picture = nullptr;
}

// Neither clears the map nor sets the viewport; Draw does both before it fills the map.
void ShadowPainter::Rehearse(MeshPainter& meshes, std::vector<MeshItem>& items) {
    glBindFramebuffer(GL_FRAMEBUFFER, _target);
    meshes.DrawShadows(items);
}
