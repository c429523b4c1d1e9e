#include "ui/play/TestShoreView.h"

#include <array>
#include <cstdlib>

#include "islands/hopper/ActorLogicIslandHopper.h"
#include "islands/hopper/ActorVisualIslandHopper.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/picture/MeshRenderer.h"

static bool Passes(const Box& box, Vec3 from, Vec3 way) {
    float begin = 0, end = 1;
    for (float Vec3::*axis : {&Vec3::x, &Vec3::y, &Vec3::z}) {
        const float step = std::abs(way.*axis) > 1e-6f ? way.*axis : 1e-6f, middle = box.centre.*axis - from.*axis;
        const float a = (middle - box.halfSizes.*axis) / step, b = (middle + box.halfSizes.*axis) / step;
        begin = std::max(begin, std::min(a, b)), end = std::min(end, std::max(a, b));
    }
    return begin <= end;
}

// How much covers him: 1 by something whole.
static float CoverOf(const MeshRenderer& renderer, Vec3 eye, Vec3 place, Vec3 feet) {
    const Mesh& mesh = *renderer.GetMesh();
    const Mat4 inwards = renderer.transform().ToWorld().Inverse();
    const Vec3 from = inwards.Point(eye), way = inwards.Point(place) - from;
    if (!Passes(mesh.Bounds(), from, way)) return 0;
    float cover = 0;
    const auto& points = mesh.Vertices();
    for (const auto& slot : mesh.Slots())
        for (size_t i = 0; i + 2 < slot.size(); i += 3) {
            const Vec3 a = points[slot[i]].position, one = points[slot[i + 1]].position - a,
                       other = points[slot[i + 2]].position - a, across = Cross(way, other);
            const float size = Dot(one, across);
            if (std::abs(size) < 1e-9f) continue;
            const Vec3 to = from - a, turned = Cross(to, one);
            const float u = Dot(to, across) / size, v = Dot(way, turned) / size, t = Dot(other, turned) / size;
            if (u < 0 || v < 0 || u + v > 1 || t <= 0.02f || t >= 0.97f) continue;
            if (Dot(Cross(one, other), way) > 0) continue;  // from behind
            const Vec3 hit = Lerp(eye, place, t);
            const float before = Distance(eye, feet) - 1;
            const auto smooth = [](float low, float high, float x) {
                const float s = Clamp01((x - low) / (high - low));
                return s * s * (3 - 2 * s);
            };
            const float near = 1 - smooth(0.85f, 1, Distance(hit, eye) / std::max(before, 0.01f));
            cover = std::max(cover, Lerp(1.f, 0.15f, near * smooth(0.6f, 1.1f, hit.y - feet.y)));
        }
    return cover;
}

ShoreView::Sight ShoreView::Of(Vec3 eye, Vec3 feet, const ActorLogicIslandHopper& pirate) {
    int covered = 0, through = 0;
    for (const float height : {0.4f, 0.9f, 1.3f}) {
        float most = 0;
        const Vec3 place = feet + Vec3::Up() * height;
        for (const MeshRenderer* renderer : MeshRenderer::All()) {
            if (!renderer->GetMesh() || !renderer->IsRunning()) continue;
            bool isHis = false;
            for (const Transform* t = &renderer->transform(); t; t = t->Parent()) isHis |= t == &pirate.transform();
            if (!isHis) most = std::max(most, CoverOf(*renderer, eye, place, feet));
        }
        covered += most > 0.5f, through += most > 0;
    }
    return covered > 1 ? Sight::NONE : through > 1 ? Sight::THROUGH_GLASS : Sight::FREE;
}

void ShoreView::Look(const ActorLogicIslandHopper& pirate) {
    const float time = _last > 0 ? float(Time::Now() - _last) : 0;
    if (_last > 0 && time < 0.09f) return;
    _last = Time::Now();
    const Transform& view = *ControllerCamera::_pTransformCamera();
    const Vec3 eye = view.Position(), feet = pirate._pActorVisIslandHopper()->_pPositionSeen(),
               head = feet + Vec3::Up() * 1.2f, way = eye - head;
    const float far = way.Length(), angle = std::asin(Clamp(way.y / far, -1, 1)) / DegreesToRadians;
    const Sight sight = Of(eye, feet, pirate);
    all += time;
    if (far < 3) close += time;
    if (angle > 60) steep += time;
    if (eye.y < feet.y + 1) low += time;
    (sight == Sight::NONE ? hidden : sight == Sight::THROUGH_GLASS ? glass : all) += sight == Sight::FREE ? 0 : time;
    if (std::getenv("TELL"))
        std::printf("    %.1f %s far %.1f angle %.0f sight %d turn %.0f eye %s\n", all, ToText(feet).c_str(), far,
                    angle, int(sight), std::acos(Clamp(Dot(_before, view.Forward()), -1, 1)) / DegreesToRadians,
                    ToText(eye - feet).c_str());
    if (Time::Now() < _lastTurn + 0.28f) return;
    if (_lastTurn > 0) jumps += Dot(_before, view.Forward()) < std::cos(25 * DegreesToRadians);
    _lastTurn = Time::Now(), _before = view.Forward();
}
