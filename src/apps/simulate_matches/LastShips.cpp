/*
 * Measures how a match thins out and how its last two ships fare. Watch notes when each number of
 * ships was reached, and from two ships on also their hulls and the longest time without a hit.
 * OnDamage hears of all damage through a shared event, but sums it up after Watch has seen two
 * ships or fewer. Figures and text are worked out from these notes, and reckon time up to the
 * latest Watch.
 */
#include "LastShips.h"

#include <algorithm>

#include "runtime/core/Text.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "weather/ControllerBattleArea.h"

// The event is static and outlives this object, so the destructor has to take the handler out
// again.
LastShips::LastShips() { ActorLogicBase::_OnActorDamageAny.Add(this, &LastShips::OnDamage); }
LastShips::~LastShips() { ActorLogicBase::_OnActorDamageAny.Remove(this, &LastShips::OnDamage); }

void LastShips::Watch() {
    std::vector<Ref<ActorLogicBoat>> afloat;
    for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats())
        if (ship->_pIsInUse() && ship->_pIsAlive()) afloat.push_back(ship);
    const int left = int(afloat.size());
    _now = Time::Now();
    if (_begin == 0) _begin = _now;
    // try_emplace keeps the first time. If two ships sink between two frames and five become
    // three, 4 and 3 get the same time.
    for (const int ships : {15, 12, 8, 6, 4, 3, 2})
        if (left <= ships) _leftSince.try_emplace(ships, _now);
    if (ControllerBattleArea::_pStepsShrunken() == 1) _atFirstStep = left;
    // Filled once, in the first frame with exactly two afloat. When three ships become one at a
    // stroke it stays empty, and both hulls are told as 0.
    if (left == 2 && _hulls.empty())
        for (const Ref<ActorLogicBoat>& ship : afloat) _hulls.emplace_back(ship, 100 * ship->_pHealthNormalised());
    // A hit from before there were two doesn't lengthen the pause: two left at 100 s, last hit at
    // 90 s and now 130 s make 30 s. The loop above has set the entry for 2, so at() finds it.
    if (left == 2) _withoutHit = std::max(_withoutHit, _now - std::max(_lastHit, _leftSince.at(2)));
}

void LastShips::OnDamage(float amount, int actor, int damager) {
    // Harm without a damager, or done to oneself, is no hit between ships and doesn't end a pause.
    if (damager != -1 && damager != actor) _lastHit = Time::Now();
    const ActorLogicBoat* const ship = ActorDataBoat::FindActorLogicBoat(actor);
    if (!ship || amount <= 0 || !_leftSince.contains(2)) return;
    _lastBlow = ship->_pWounds()._pLast();
    _taken[_lastBlow] += amount;
}

// Takes in both ends, by the order of the values in eHarm. 30 of 120 health give 25; with no
// damage at all it is 0.
double LastShips::ShareOf(eHarm from, eHarm to) const {
    double all = 0, these = 0;
    for (const auto& [harm, amount] : _taken) {
        all += amount;
        if (harm >= from && harm <= to) these += amount;
    }
    return all > 0 ? 100 * these / all : 0;
}

double LastShips::SecondsFrom(int ships) const { return _leftSince.contains(ships) ? _now - _leftSince.at(ships) : 0; }

LastShips::Figures LastShips::_pFigures() const {
    double victor = 0, second = 0;
    // Whichever still floats is the victor. If the match ends with both afloat, both go to victor,
    // the later one stays, and second remains 0.
    for (const auto& [ship, hull] : _hulls) (ship && ship->_pIsAlive() ? victor : second) = hull;
    // Filled by position, so the order must match the fields of Figures.
    return {SecondsFrom(4),
            SecondsFrom(3),
            SecondsFrom(2),
            _withoutHit,
            _leftSince.contains(15) ? _leftSince.at(15) - _begin : 0,
            double(_atFirstStep),
            ShareOf(eHarm::STORM, eHarm::STORM),
            ShareOf(eHarm::KRAKEN, eHarm::GHOST_SHIP),
            victor,
            second};
}

std::string LastShips::Text() const {
    const Figures figures = _pFigures();
    std::string text;
    for (auto left = _leftSince.rbegin(); left != _leftSince.rend(); ++left)
        text += Format("{0} left after {1} s, ", left->first, int(left->second - _begin));
    return text +
           Format(
               "then at most {0} s without a hit, {1} % by the storm, {2} % by hazards; the last three for {3:0} s, "
               "two for {4:0} s, the victor with {5:0} %, the second with {6:0} %, the last blow by {7}",
               int(_withoutHit), int(figures.byStorm), int(figures.byHazard), figures.fromThree, figures.fromTwo,
               figures.victor, figures.second, ToText(_lastBlow));
}
