#include "ui/hud/MiniMapLand.h"

#include "runtime/core/SceneObject.h"
#include "ships/ActorDataBoat.h"
#include "ui/hud/MiniMap.h"

DESCRIBE(MiniMapLand, Graphic)

void MiniMapLand::FindIslands() {
    _islands.clear();
    for (AvoidableIsland* const island : SceneObject::FindAll<AvoidableIsland>(true)) _islands.emplace_back(island);
}

void MiniMapLand::Draw(QuadBatch& quads, Colour colour, uint8_t mask, uint8_t innerMask) {
    const float toUi = Rectangle()->GetRect().width / 2 / MiniMap::WORLD_RADIUS;
    const Vec3 view = MiniMap::Middle(ActorDataBoat::FindLocalPlayerBoat());
    const Mat4& toWorld = transform().ToWorld();
    const Vec3 origin = toWorld.Point({}), right = toWorld.Point({1, 0, 0}) - origin,
               up = toWorld.Point({0, 1, 0}) - origin;
    const auto land = Bytes(colour), sea = Bytes({colour.r, colour.g, colour.b, 0});
    const auto corner = [&](Vec2 place, const auto& bytes) {
        return QuadVertex{
            origin + right * place.x + up * place.y, {}, bytes, {}, uint8_t(QuadKind::PLAIN), mask, innerMask, 0};
    };
    const auto onMap = [&](Vec3 place) { return Vec2{place.x - view.x, place.z - view.z} * toUi; };

    for (const Ref<AvoidableIsland>& island : _islands) {
        if (!island || !island->Object().IsActive() || !island->_pHasWps()) continue;
        const Vec2 middle = onMap(island->_pPosAvoidanceRoot());
        if (middle.Length() > FARTHEST * toUi) continue;
        const std::vector<AvoidancePoint>& ring = island->_pWps();
        const auto coast = [&](size_t i) { return onMap(ring[i % ring.size()]._pPosCollision()); };
        // The ring runs clockwise: the sea is on its left.
        const auto shore = [](Vec2 place, Vec2 along) {
            return place + Vec2{-along.y, along.x} * (SHORE / std::max(along.Length(), 0.01f));
        };
        const QuadVertex inland = corner(middle, land);
        Vec2 before = coast(ring.size() - 1), from = coast(0), to = coast(1);
        QuadVertex a = corner(from, land), offA = corner(shore(from, to - before), sea);
        for (size_t i = 0; i < ring.size(); ++i) {
            // The coast swings round its few points.
            const Vec2 after = coast(i + 2), between = (from + to) * (9 / 16.f) - (before + after) * (1 / 16.f);
            const QuadVertex b = corner(between, land), offB = corner(shore(between, to - from), sea);
            const QuadVertex c = corner(to, land), offC = corner(shore(to, after - from), sea);
            quads.Add(nullptr, {inland, a, b, c});
            quads.Add(nullptr, {a, offA, offB, b});
            quads.Add(nullptr, {b, offB, offC, c});
            before = from, from = to, to = after;
            a = c, offA = offC;
        }
    }
}
