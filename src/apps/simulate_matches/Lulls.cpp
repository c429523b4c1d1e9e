/*
 * Measures for each ship how long it goes without a fight, in four kinds of stretches. Watch adds
 * the time since its last call to those that go on and ends the others, while OnDamage ends two of
 * them as soon as ships hit each other. The records stay after a ship has sunk, and Longest and
 * Usual sum them up over all ships through Pick.
 */
#include "apps/simulate_matches/Lulls.h"

#include <algorithm>
#include <vector>

#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

namespace {

constexpr float SIGHT = 40, NEAR = 25;  // metres

// Bow to stern, both on the same course.
bool IsTailedBy(const ActorLogicBoat& ship, const ActorLogicBoat& other) {
    // The way points from the other to the ship, so both must head along it, within about 37
    // degrees. With the other at z = 0, the ship at z = 20 and both facing +z, both products are 1
    // and the ship is tailed.
    const Vec3 way = ship._pPosition() - other._pPosition(), along = way.Normalised();
    return way.Length() < NEAR && Dot(along, ship._pForward()) > 0.8f && Dot(along, other._pForward()) > 0.8f;
}

}  // namespace

Lulls::Lulls() { ActorLogicBase::_OnActorDamageAny.Add(this, &Lulls::OnDamage); }
Lulls::~Lulls() { ActorLogicBase::_OnActorDamageAny.Remove(this, &Lulls::OnDamage); }

// The longest is brought up to date with every count, so OnDamage can set now to 0 without losing
// anything.
void Lulls::Stretch::Count(bool goesOn, double seconds) {
    now = goesOn ? now + seconds : 0;
    longest = std::max(longest, now);
}

void Lulls::Watch() {
    // The first call has nothing to measure from and adds 0 s.
    const double seconds = _last > 0 ? Time::Now() - _last : 0;
    _last = Time::Now();
    std::vector<ActorLogicBoat*> afloat;
    for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats())
        if (ship->_pIsInUse() && ship->_pIsAlive()) afloat.push_back(ship.Get());
    // The time was taken above already, so what passes with fewer than two ships isn't added
    // later.
    if (afloat.size() < 2) return;
    for (const ActorLogicBoat* const ship : afloat) {
        // Starts at the limit, so being equal to SIGHT afterwards means that nobody is closer. At
        // 30 m a ship is no longer alone but still idle.
        float nearest = SIGHT;
        bool isTailed = false;
        for (const ActorLogicBoat* const other : afloat) {
            if (other == ship) continue;
            nearest = std::min(nearest, Distance(ship->_pPosition(), other->_pPosition()));
            // Asked both ways, so the stretch counts for the one ahead and the one astern.
            isTailed = isTailed || IsTailedBy(*ship, *other) || IsTailedBy(*other, *ship);
        }
        OfShip& lulls = _ships[ship->_pIdActor()];
        lulls.alone.Count(nearest == SIGHT, seconds);
        lulls.idle.Count(nearest >= NEAR, seconds);
        lulls.tailed.Count(isTailed, seconds);
        // Distance doesn't matter here; this one ends through OnDamage alone.
        lulls.quiet.Count(true, seconds);
    }
}

void Lulls::OnDamage(float, int actor, int damager) {
    if (damager == -1 || damager == actor) return;
    // Uses find, as [] would add a record for an actor that was not watched and so shift what
    // Usual picks.
    for (const int id : {actor, damager})
        if (const auto ship = _ships.find(id); ship != _ships.end())
            ship->second.tailed.now = ship->second.quiet.now = 0;
}

template <class Choose>
Lulls::OfShip Lulls::Pick(Choose&& choose) const {
    OfShip picked;
    // Each kind is picked by itself, so the result may mix several ships. Its now stays 0.
    for (const auto stretch : {&OfShip::alone, &OfShip::idle, &OfShip::tailed, &OfShip::quiet}) {
        // The 0 keeps the list from being empty, for back() and the middle. Ships with 10, 20 and
        // 30 s give {0, 10, 20, 30}, whose middle at index 2 is 20.
        std::vector<double> seconds{0};
        for (const auto& [actor, ship] : _ships) seconds.push_back((ship.*stretch).longest);
        std::ranges::sort(seconds);
        (picked.*stretch).longest = choose(seconds);
    }
    return picked;
}

Lulls::OfShip Lulls::Longest() const {
    return Pick([](const std::vector<double>& seconds) { return seconds.back(); });
}
Lulls::OfShip Lulls::Usual() const {
    return Pick([](const std::vector<double>& seconds) { return seconds[seconds.size() / 2]; });
}
