/*
 * Tells how bots fare ashore, from what changes between one look and the next. Watch compares each
 * pirate and the chests of his ship with what it noted before, and so finds landings, returns and
 * sales. Text puts the totals into one line. Watch has to run in every frame of play, or short
 * trips are missed.
 */
#include "ShoreLog.h"

#include <algorithm>

#include "islands/ControllerIslandHop.h"
#include "islands/hopper/ActorDataIslandHopper.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "runtime/core/Text.h"
#include "runtime/core/Time.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"

void ShoreLog::Watch() {
    for (const Ref<ActorLogicIslandHopper>& pirate : ActorDataIslandHopper::_pListIslandHoppers()) {
        const ActorVisualBoat* const visual = pirate->_pActorBoatOwner();
        const ActorLogicBoat* const ship = visual ? visual->_pActorLogicBoat() : nullptr;
        if (!ship || ship->_pIsPlayer()) continue;
        const int chests = ship->_pIsAlive() ? ship->_pNumChests() : 0;
        int& before = _chests[ship->_pIdActor()];
        // Fewer chests on a living ship count as sold: from 3 to 1 adds 2. A sunk ship is noted
        // with 0, so its loss is no sale, now or when it sails again.
        if (ship->_pIsAlive()) _sold += std::max(before - chests, 0);
        before = chests;

        Trip& trip = _trips[ship->_pIdActor()];
        // Stores the new state and returns the old one, which shows landing and return once each.
        const bool wasAshore = std::exchange(trip.isAshore, pirate->_pIsInUse());
        if (trip.isAshore && !wasAshore) {
            ++_landings;
            trip.begin = Time::Now();
            trip.chestsBefore = chests;
        } else if (wasAshore && !trip.isAshore) {
            const double seconds = Time::Now() - trip.begin;
            _seconds += seconds;
            _longest = std::max(_longest, seconds);
            // The place is still that of the last frame ashore, as it is renewed below while the
            // trip lasts.
            const bool hasFallen = trip.last.y < -1;
            _falls += hasFallen;
            // A trip counts once, however many chests it brought. If the ship has sunk meanwhile,
            // it is neither fetched nor in vain.
            if (chests > trip.chestsBefore) ++_fetched;
            else if (ship->_pIsAlive())
                _failures += Format(" ({0:0.0}, {1:0.0}, {2:0.0}) after {3:0} s", trip.last.x, trip.last.y, trip.last.z,
                                    float(seconds));
        }
        if (trip.isAshore) trip.last = pirate->_pPosition();
    }
}

std::string ShoreLog::Text() const {
    // The bound of 1 avoids dividing by zero before the first landing. A trip still under way
    // counts as a landing, but its seconds are not in yet.
    return Format(
        "{0} times ashore, {1} chests fetched, {2} sold, {3} falls; {4:0} s each time, at most {5:0} s; in vain:{6}",
        _landings, _fetched, _sold, _falls, float(_seconds / std::max(_landings, 1)), float(_longest),
        _failures.empty() ? " none" : _failures);
}
