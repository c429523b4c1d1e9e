/*
 * Samples about ten times a second how well the camera shows the pirate, and adds the time since
 * the last sample to whichever counters apply. Look measures the camera's place against his feet
 * and head, then asks CoverAt how much hides him at three heights. CoverAt takes the worst of the
 * meshes that aren't his own, as CoverOf weighs them one by one.
 */
#include "ui/play/TestShoreView.h"

#include "islands/cameras/CamModIslandHop.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "islands/hopper/ActorVisualIslandHopper.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/picture/LineOfSight.h"
#include "runtime/picture/MeshRenderer.h"

static float Smooth(float low, float high, float x) {
    const float share = Clamp01((x - low) / (high - low));
    return share * share * (3 - 2 * share);
}

// 1: by something whole, as thin.frag draws it.
static float CoverOf(const MeshRenderer& renderer, Vec3 eye, Vec3 place, Vec3 feet) {
    // The line is tested in the mesh's own space, but a share of the way is the same in both
    // spaces, so Lerp finds the hit in the world.
    const Mat4 inwards = renderer.transform().ToWorld().Inverse();
    const Vec3 from = inwards.Point(eye);
    const float before = Distance(eye, feet) - 1;
    float cover = 0;
    LineOfSight::Find(*renderer.GetMesh(), from, inwards.Point(place) - from, [&](float share, bool isFront) {
        if (!isFront || share < 0.02f || share > 0.97f) return false;
        const Vec3 hit = Lerp(eye, place, share);
        // With the feet 9 metres away, before is 8. A hit 4 metres from the eye has near = 1: at
        // 1.1 metres above the feet it covers 0.15, at 0.6 or lower the full 1.
        const float near = 1 - Smooth(0.92f, 1, Distance(hit, eye) / before);
        cover = std::max(cover, Lerp(1.f, 0.15f, near * Smooth(0.6f, 1.1f, hit.y - feet.y)));
        return false;
    });
    return cover;
}

static float CoverAt(Vec3 eye, Vec3 place, Vec3 feet, const ActorLogicIslandHopper& pirate) {
    float most = 0;
    for (const MeshRenderer* renderer : MeshRenderer::All()) {
        const Transform* part = &renderer->transform();
        while (part && part != &pirate.transform()) part = part->Parent();
        if (!part && renderer->GetMesh()) most = std::max(most, CoverOf(*renderer, eye, place, feet));
    }
    return most;
}

void ShoreView::Look(const ActorLogicIslandHopper& pirate) {
    constexpr float Each = 0.1f;  // seconds
    const float time = _last > 0 ? float(Time::Now() - _last) : 0;
    if (_last > 0 && time < Each - 0.01f) return;
    // Set before the camera is asked, so time under another camera is dropped and not added to the
    // next sample.
    _last = Time::Now();
    // It may show a treasure island that rises, far away.
    if (ControllerCamera::_pCurrentModType() != IslandCameras::Following()) return;
    const Vec3 eye = ControllerCamera::_pTransformCamera()->Position(),
               feet = pirate._pActorVisIslandHopper()->_pPositionSeen(),
               way = eye - feet - Vec3::Up() * IslandCameras::HEAD_HEIGHT;
    int covered = 0;
    for (const float height : {0.4f, 0.9f, 1.3f})
        covered += CoverAt(eye, feet + Vec3::Up() * height, feet, pirate) > 0.5f;
    all += time;
    if (way.Length() < 3) close += time;
    if (way.y > way.Length() * std::sin(60 * DegreesToRadians)) steep += time;
    if (eye.y < feet.y + 1) low += time;
    if (covered > 1) hidden += time;
}
