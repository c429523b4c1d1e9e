/*
 * Adds up, frame by frame and ship by ship, how long hulls overlap and how long their middles lie
 * close together. Watch compares each ship in play with the others and adds the time since its
 * last call to that ship's sums, so it has to run steadily. Text then joins the sums of one ship
 * or of all.
 */
#include "apps/simulate_matches/Tangles.h"

#include <algorithm>
#include <vector>

#include "runtime/core/SceneObject.h"
#include "runtime/core/Text.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/Wobbler.h"

namespace {

constexpr float TOUCHES = 0.15f, CLOSE = 5.5f;  // metres: of one hull in another; from middle to middle

// Takes the place of the wobbling model, where there is one, since that is what the eye sees.
// Height is dropped so that distances are measured flat on the water.
HullShape AsDrawn(const ActorLogicBoat& ship) {
    HullShape hull = ship._pActorVisBoat()->Shape();
    if (const auto model = ship.Object().GetBelow<Wobbler>(true)) hull.place = model->transform().Position();
    hull.place.y = 0;
    return hull;
}

}  // namespace

void Tangles::Watch() {
    constexpr double Again = 0.5;  // seconds
    const double seconds = _last > 0 ? Time::Now() - _last : 0;
    _last = Time::Now();
    std::vector<std::pair<int, HullShape>> afloat;
    for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats())
        if (ship->_pIsInUse() && ship->_pIsAlive() && !ship->_pIsInVisibleToRemotes())
            afloat.emplace_back(ship->_pIdActor(), AsDrawn(*ship));
    for (const auto& [id, hull] : afloat) {
        float depth = 0, nearest = 2 * CLOSE;
        for (const auto& [other, otherHull] : afloat)
            if (const float away = Distance(hull.place, otherHull.place); other != id && away < 2 * CLOSE) {
                nearest = std::min(nearest, away);
                depth = std::max(depth, hull.WayOutOf(otherHull).Length());
            }
        OfShip& ship = _ships[id];
        ship.afloat += seconds;
        if (depth > TOUCHES) ship.touching += seconds;
        if (nearest > CLOSE) continue;
        // A gap of up to half a second does not end a row: close at 10.0 s and again at 10.3 s
        // adds the whole 0.3 s to it.
        ship.now = _last - ship.lastClose > Again ? seconds : ship.now + _last - ship.lastClose;
        ship.lastClose = _last;
        ship.close += seconds;
        ship.longest = std::max(ship.longest, ship.now);
    }
}

std::string Tangles::Text(int only) const {
    OfShip all;
    for (const auto& [id, ship] : _ships) {
        if (only != -1 && id != only) continue;
        all.afloat += ship.afloat;
        all.touching += ship.touching;
        all.close += ship.close;
        all.longest = std::max(all.longest, ship.longest);
    }
    return Format(
        "hulls in one another for {0:0.0} of {1:0} s, hardly a ship's length apart for {2:0.0} s, {3:0.0} s of them in "
        "a row",
        all.touching, all.afloat, all.close, all.longest);
}
