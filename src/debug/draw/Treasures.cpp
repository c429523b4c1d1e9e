/*
 * Draws lines and balls in each frame for three things: the ways from the local player's ship to
 * the places that IslandData lists, the sales of island shops, and the pickups of areas. EachFrame
 * finds shops and areas anew, so they need not register. Switch makes the component or destroys
 * its object, and so turns the drawing on and off.
 */
#include "debug/draw/Treasures.h"

#include "debug/draw/DebugDraw.h"
#include "islands/IslandData.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/pickups/ControllerPickupsInArea.h"

DESCRIBE(Treasures, Component)

namespace {

constexpr Colour WHITE{1, 1, 1}, YELLOW{1, 0.92f, 0.02f}, CYAN{0, 1, 1}, MAGENTA{1, 0, 1}, RED{1, 0, 0}, GREEN{0, 1, 0},
    BLUE{0.2f, 0.4f, 1};

void DrawWay(Vec3 from, Vec3 to, float radius, Colour colour) {
    DebugDraw::DrawLine(from, to, colour);
    DebugDraw::DrawBall(to, radius, colour);
}

template <class Island>
void DrawWays(Vec3 ship, const std::vector<IslandReference<Island>>& islands, Colour colour) {
    constexpr float Radius = 0.75f;  // metres
    // Addresses are compared, not contents, so just the first entry of a list is white. An empty
    // list never enters the loop, and front() is not called on it.
    for (const IslandReference<Island>& island : islands)
        DrawWay(ship, island._place, Radius, &island == &islands.front() ? WHITE : colour);
}

Colour ColourOf(const ControllerPickupsInArea::Choice& types) {
    // Only a choice of exactly one type gets its colour; several types, or none, give white. This
    // also keeps front() away from an empty choice.
    if (types.size() != 1) return WHITE;
    switch (types.front()._type) {
        case ePickupType::BOOST_HEALTH: return GREEN;
        case ePickupType::BOOST_SPEED: return CYAN;
        case ePickupType::BOOST_DAMAGE: return MAGENTA;
        default: return YELLOW;
    }
}

}  // namespace

void Treasures::Switch() {
    // An instance that is doomed but still there counts as off, so switching again at that moment
    // calls MakeInstance rather than Destroy.
    if (_pIsOn()) Destroy(_pInstance()->Object());
    else MakeInstance("Treasures");
}

void Treasures::EachFrame() {
    DrawWays();
    for (const ControllerIslandShop* shop : SceneObject::FindAll<ControllerIslandShop>()) DrawSales(*shop);
    for (const ControllerPickupsInArea* area : SceneObject::FindAll<ControllerPickupsInArea>()) DrawPickups(*area);
}

void Treasures::DrawWays() {
    const ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat();
    // Without a ship the lines have no start, and without IslandData no ends.
    if (!ship || !IslandData::_pExists()) return;
    // The calls below need their leading ::, for inside this method the plain name finds
    // Treasures::DrawWays, which takes no arguments.
    const IslandData& islands = *IslandData::_pInstance();
    ::DrawWays(ship->_pPosition(), islands._pIslandDataChests(), YELLOW);
    ::DrawWays(ship->_pPosition(), islands._pIslandDataTreasures(), CYAN);
    ::DrawWays(ship->_pPosition(), islands._pIslandDataShops(), RED);
}

void Treasures::DrawSales(const ControllerIslandShop& shop) {
    constexpr float Radius = 0.3f;  // metres
    for (const ControllerIslandShop::Sale& sale : shop._pSales()) {
        DebugDraw::DrawBall(sale.to, Radius, WHITE);
        // A sale with a chest is green and goes on in yellow from sale.to to the chest; one
        // without is blue and ends at sale.to. The chest is dereferenced only behind that test.
        DebugDraw::DrawBall(sale.from, Radius, sale.chest ? GREEN : BLUE);
        DebugDraw::DrawLine(sale.from, sale.to, sale.chest ? GREEN : BLUE);
        if (sale.chest) DrawWay(sale.to, *sale.chest, Radius, YELLOW);
    }
}

void Treasures::DrawPickups(const ControllerPickupsInArea& area) {
    constexpr float Radius = 0.25f;  // metres
    const Vec3 middle = area.transform().Position();
    DebugDraw::DrawBall(middle, Radius, WHITE);
    for (const auto& tracker : area._pPickupsTracked())
        if (tracker._transSpawn) DrawWay(middle, tracker._transSpawn->Position(), Radius, ColourOf(tracker._types));
    // Each location is a parent whose children are the places. A null one yields an empty vector,
    // and so no lines.
    for (const auto& group : area._pPickupsUntracked())
        for (const Ref<Transform>& places : group._locations)
            for (const Transform* place : places ? places->Children() : std::vector<Transform*>())
                DrawWay(middle, place->Position(), Radius, ColourOf(group._types));
    if (area._pTransChestSpawn()) DrawWay(middle, area._pTransChestSpawn()->Position(), Radius, RED);
}
