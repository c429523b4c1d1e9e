/*
 * Sets a ring of islands round the arena once, before the first frame, and never moves them again.
 * Each gets its own slice of the circle, a random size and turn, and a distance that leaves the
 * middle free.
 */
#include "match/FarIsles.h"

#include "engine/core/ViewExtensions.h"
#include "runtime/core/Random.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/Model.h"

DESCRIBE(FarIsles, Component, _models, _count, _from, _to, _free)

// How far its land reaches from its middle, whichever way it is turned.
static float ReachOf(const SceneObject& isle) {
    float reach = 0;
    Extensions::ForEachCorner(Extensions::GetLocalMeshBounds(isle), [&](Vec3 corner) {
        reach = std::max(reach, Vec2{corner.x, corner.z}.Length());
    });
    return reach;
}

void FarIsles::BeforeFirstFrame() {
    if (_models.empty()) return;
    for (int i = 0; i < _count; ++i) {
        SceneObject& isle = SceneObject::Create("Isle", &Object());
        Model::AddParts(isle, _models[size_t(i) % _models.size()]);
        // With 22 islands a slice is about 16 degrees. Shifts of up to 0.3 slices leave neighbours
        // at least 0.4 slices apart, some 6.5 degrees.
        const Quat way = Quat::About(Vec3::Up(), 360 * (float(i) + LooksRandom::Float(-0.3f, 0.3f)) / float(_count));
        // Near and far by turns.
        const float away = Lerp(_from, _to, i % 2 ? LooksRandom::Float(0, 0.3f) : LooksRandom::Float(0.6f, 1));
        const float yaw = LooksRandom::Float(0, 360), size = LooksRandom::Float(1.5f, 2.3f);
        // The reach is measured before scaling, hence times size: 20 metres at size 2 keep the
        // middle at least 215 + 40 = 255 metres away.
        isle.transform().SetPosition(way * Vec3::Forward() * std::max(away, _free + size * ReachOf(isle)));
        isle.transform().SetYaw(yaw);
        isle.transform().SetLocalScale(Vec3::One() * size);
    }
}
