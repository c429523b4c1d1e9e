/*
 * Lists the active things that must stay visible, and works out how much something may cover them.
 * Sightlines notes the eye and the ways to the things when it is built, so it has to be built anew
 * once the camera or they have moved.
 */
#include "runtime/picture/KeptInView.h"

#include "runtime/core/SceneObject.h"
#include "runtime/picture/Camera.h"

DESCRIBE(KeptInView, Component, _points, _radius)

static std::vector<KeptInView*> kept;

const std::vector<KeptInView*>& KeptInView::All() { return kept; }
void KeptInView::OnActivation() { kept.push_back(this); }
void KeptInView::OnDeactivation() { std::erase(kept, this); }

Vec3 KeptInView::Middle() const { return transform().Position() + Vec3{0, 0.75f * _radius, 0}; }
std::vector<Vec3> KeptInView::Points() const {
    std::vector<Vec3> points;
    for (const Vec3 point : _points) points.push_back(transform().PointToWorld(point));
    return points;
}

Sightlines::Sightlines(const Camera& camera) : _eye(camera.transform().Position()) {
    const auto planes = camera.Planes();
    for (const KeptInView* thing : kept) {
        const Vec3 place = thing->Middle();
        const float reach = 2 * thing->Radius();
        // Things up to two radii outside the view still count.
        if (std::ranges::all_of(planes, [&](const Plane& plane) { return plane.DistanceTo(place) > -reach; }))
            _ways.push_back({place - _eye, thing->Radius()});
    }
}

float Sightlines::CoverAt(Vec3 place, float size) const {
    constexpr float Least = 0.2f, Small = 0.8f, Large = 1.8f;  // small things hide nothing
    constexpr float Beside = 1.8f, Behind = 0.75f;             // radii from the middle
    if (size <= Small) return 1;
    const Vec3 to = place - _eye;
    float hides = 0;
    for (const auto& [way, radius] : _ways) {
        const float length = way.Length(), along = Dot(to, way) / length;
        // What is behind the eye, or well behind the thing, hides nothing.
        if (along > length + Behind * radius || along <= 0) continue;
        const float aside = (to - way * (along / length)).Length() - size / 4;
        // With a radius of 2, all is hidden up to 2 metres aside, half at 2.8 and nothing from
        // 3.6.
        hides = std::max(hides, Clamp01((Beside * radius - aside) / (Beside * radius - radius)));
    }
    // Half hidden by a size of 1.3 leaves 1 - 0.8 * 0.5 * 0.5 = 0.8.
    return 1 - (1 - Least) * hides * Clamp01((size - Small) / (Large - Small));
}
