#include "runtime/picture/KeptInView.h"

#include "runtime/core/SceneObject.h"
#include "runtime/picture/Camera.h"

DESCRIBE(KeptInView, Component)

static std::vector<KeptInView*> kept;

const std::vector<KeptInView*>& KeptInView::All() { return kept; }
void KeptInView::OnActivation() { kept.push_back(this); }
void KeptInView::OnDeactivation() { std::erase(kept, this); }

Sightlines::Sightlines(const Camera& camera) : _eye(camera.transform().Position()) {
    constexpr float Middle = 1.5f, Reach = 4;  // metres: above the sea, and round it
    const auto planes = camera.Planes();
    for (const KeptInView* ship : kept) {
        const Vec3 place = ship->transform().Position() + Vec3{0, Middle, 0};
        if (std::ranges::all_of(planes, [&](const Plane& plane) { return plane.DistanceTo(place) > -Reach; }))
            _ways.push_back(place - _eye);
    }
}

float Sightlines::CoverAt(Vec3 place, float size) const {
    constexpr float Least = 0.2f, Small = 0.8f, Large = 1.8f;  // small things hide nothing
    constexpr float Hull = 2, Beside = 3.6f, Behind = 1.5f;    // metres from the middle
    if (size <= Small) return 1;
    const Vec3 to = place - _eye;
    float hides = 0;
    for (const Vec3 way : _ways) {
        const float length = way.Length(), along = Dot(to, way) / length;
        if (along > length + Behind || along <= 0) continue;
        const float aside = (to - way * (along / length)).Length() - size / 4;
        hides = std::max(hides, Clamp01((Beside - aside) / (Beside - Hull)));
    }
    return 1 - (1 - Least) * hides * Clamp01((size - Small) / (Large - Small));
}
