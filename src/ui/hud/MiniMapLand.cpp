/*
 * Draws the islands as filled shapes with a coast that fades out. `FindIslands` has to be called
 * for each scene, as `Draw` goes through the list it made. Each ring of avoidance points is moved
 * into map units about the same middle as the pips, rounded, and added as a fan of quads with a
 * soft rim.
 */
#include "ui/hud/MiniMapLand.h"

#include "runtime/core/SceneObject.h"
#include "ships/ActorDataBoat.h"
#include "ui/hud/MapPen.h"
#include "ui/hud/MiniMap.h"

DESCRIBE(MiniMapLand, Graphic)

void MiniMapLand::FindIslands() {
    _islands.clear();
    for (AvoidableIsland* const island : SceneObject::FindAll<AvoidableIsland>(true)) _islands.emplace_back(island);
}

void MiniMapLand::Draw(QuadBatch& quads, Colour colour, uint8_t mask, uint8_t innerMask) {
    const float toUi = Rectangle()->GetRect().width / 2 / MiniMap::WORLD_RADIUS;
    const Vec3 view = MiniMap::Middle(ActorDataBoat::FindLocalPlayerBoat());
    const MapPen pen(transform(), mask, innerMask);
    const auto land = Bytes(colour), sea = Bytes({colour.r, colour.g, colour.b, 0});
    const auto onMap = [&](Vec3 place) { return Vec2{place.x - view.x, place.z - view.z} * toUi; };

    for (const Ref<AvoidableIsland>& island : _islands) {
        // The list may be older than the state of its islands, so each is checked anew.
        if (!island || !island->Object().IsActive() || !island->_pHasWps()) continue;
        const Vec2 middle = onMap(island->_pPosAvoidanceRoot());
        if (middle.Length() > FARTHEST * toUi) continue;
        const std::vector<AvoidancePoint>& ring = island->_pWps();
        const auto coast = [&](size_t i) { return onMap(ring[i % ring.size()]._pPosCollision()); };
        // The ring runs clockwise: the sea is on its left.
        const auto shore = [](Vec2 place, Vec2 along) {
            // A quarter turn anticlockwise: a coast running up, (0, 1), has its sea at (-1, 0).
            // The lower bound keeps points that coincide from dividing by zero.
            return place + Vec2{-along.y, along.x} * (SHORE / std::max(along.Length(), 0.01f));
        };
        const QuadVertex inland = pen.At(middle, land);
        Vec2 before = coast(ring.size() - 1), from = coast(0), to = coast(1);
        QuadVertex a = pen.At(from, land), offA = pen.At(shore(from, to - before), sea);
        // Each side gets one extra point from its four neighbours. The weights add up to 1:
        // heights 0, 1, 1, 0 give 18 / 16 = 1.125, a slight bulge outwards.
        for (size_t i = 0; i < ring.size(); ++i) {
            // The coast swings round its few points.
            const Vec2 after = coast(i + 2), between = (from + to) * (9 / 16.f) - (before + after) * (1 / 16.f);
            const QuadVertex b = pen.At(between, land), offB = pen.At(shore(between, to - from), sea);
            const QuadVertex c = pen.At(to, land), offC = pen.At(shore(to, after - from), sea);
            quads.Add(nullptr, {inland, a, b, c});
            quads.Add(nullptr, {a, offA, offB, b});
            quads.Add(nullptr, {b, offB, offC, c});
            before = from, from = to, to = after;
            // The next side starts from the very corners this one ended with, so no gap opens.
            a = c, offA = offC;
        }
    }
}
