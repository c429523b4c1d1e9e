// What one sees of land where hulls are: a chart made from the models themselves, whatever colliders stand in for them.
#pragma once

#include <unordered_set>

#include "ai/AvoidableIsland.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/MeshRenderer.h"

// As seen from above: round at both ends.
struct Hull {
    // DepthIn multiplies metres by forward, so it has to be level and of length 1.
    Vec3 place, forward;
    // The stern is negative when it lies behind the place: a bow of 5 and a stern of -6 make a
    // hull 11 metres long.
    float halfWidth, bow, stern;  // metres; from the place along forward
};

// The constructor draws the triangles of the models into a flat grid, once, so land that moves or
// appears later isn't on the chart. DepthIn lays samples over a hull and asks IsAt for each that
// would be deeper than the last hit.
class DrawnLand {
public:
    DrawnLand() {
        for (const AvoidableIsland* island : SceneObject::FindAll<AvoidableIsland>()) Add(island->Object());
        if (SceneObject* const landmark = SceneObject::FindByName("Landmark")) Add(*landmark);
    }

    // How far it reaches into a hull.
    float DepthIn(const Hull& hull) const {
        constexpr float Step = 0.15f;
        const Vec3 side = Cross(Vec3::Up(), hull.forward);
        float depth = 0;
        for (float along = hull.stern; along <= hull.bow; along += Step)
            for (float across = -hull.halfWidth; across <= hull.halfWidth; across += Step) {
                // How far the sample lies beyond the centre of the rounded end, or 0 between the
                // two centres. With a half width of 1.3 and a bow of 3.2 that centre is at 1.9, so
                // 2.5 along gives 0.6, and on the midline 1.3 - 0.6 = 0.7 is left to the rim.
                const float beyond =
                    std::max({hull.stern + hull.halfWidth - along, along - hull.bow + hull.halfWidth, 0.f});
                const float inside = hull.halfWidth - std::hypot(across, beyond);
                // In the corners outside the round ends inside is negative, so it never exceeds a
                // depth that starts at 0.
                if (inside > depth && IsAt(hull.place + hull.forward * along + side * across)) depth = inside;
            }
        return depth;
    }

    // Posts and reeds don't count.
    bool IsAt(Vec3 place) const {
        constexpr float Wide = 0.45f;  // metres to each side
        return Has(place) && Has(place + Vec3::Right() * Wide) && Has(place - Vec3::Right() * Wide) &&
               Has(place + Vec3::Forward() * Wide) && Has(place - Vec3::Forward() * Wide);
    }

private:
    static constexpr float Cell = 0.1f, Height = 0.05f, Top = 2.5f;  // metres; of the water that waves and foam hide

    bool Has(Vec3 place) const {
        // A plain cast would round towards zero and put -0.05 and 0.05 into the same cell; floor
        // gives -1 and 0.
        return _cells.contains(Key(int(std::floor(place.x / Cell)), int(std::floor(place.z / Cell))));
    }
    // Without the step through uint32_t a negative z would fill the upper half with ones too, and
    // all x would share one key.
    static uint64_t Key(int x, int z) { return uint64_t(uint32_t(x)) << 32 | uint32_t(z); }

    void Add(const SceneObject& island) {
        for (const MeshRenderer* renderer : island.GetAllBelow<MeshRenderer>()) {
            const Mesh* const mesh = renderer->GetMesh().Get();
            if (!mesh) continue;
            std::vector<Vec3> points;
            for (const MeshVertex& vertex : mesh->Vertices())
                points.push_back(renderer->transform().PointToWorld(vertex.position));
            for (const auto& slot : mesh->Slots())
                for (size_t i = 0; i + 2 < slot.size(); i += 3)
                    Add(points[slot[i]], points[slot[i + 1]], points[slot[i + 2]]);
        }
    }

    void Add(Vec3 a, Vec3 b, Vec3 c) {
        // Twice the signed area as seen from above. Upright triangles have next to none and are
        // left out, since the weights below are divided by it.
        const float twice = (b.x - a.x) * (c.z - a.z) - (b.z - a.z) * (c.x - a.x);
        if (std::abs(twice) < 1e-5f || std::max({a.y, b.y, c.y}) < Height) return;
        const auto cell = [](float x) { return int(std::floor(x / Cell)); };
        for (int x = cell(std::min({a.x, b.x, c.x})); x <= cell(std::max({a.x, b.x, c.x})); ++x)
            for (int z = cell(std::min({a.z, b.z, c.z})); z <= cell(std::max({a.z, b.z, c.z})); ++z) {
                const float px = (float(x) + 0.5f) * Cell, pz = (float(z) + 0.5f) * Cell;
                // The weights of b and c at the centre of the cell. Dividing by the signed area
                // makes them right for either winding, and a triangle that covers no centre draws
                // nothing.
                const float u = ((px - a.x) * (c.z - a.z) - (pz - a.z) * (c.x - a.x)) / twice,
                            v = ((b.x - a.x) * (pz - a.z) - (b.z - a.z) * (px - a.x)) / twice;
                if (u < 0 || v < 0 || u + v > 1) continue;
                const float y = a.y + u * (b.y - a.y) + v * (c.y - a.y);
                if (y > Height && y < Top) _cells.insert(Key(x, z));
            }
    }

    std::unordered_set<uint64_t> _cells;
};
