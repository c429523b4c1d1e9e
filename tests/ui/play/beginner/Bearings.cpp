/*
 * Measures how long another ship lay close to the player while none of his guns bore on anyone
 * there, and sorts that time by cause. Look adds the time since its last call to the totals and to
 * the current spell, and keeps the longest spell with its own causes. Hits arrive through the
 * damage event and count only while a spell is under way.
 */
#include "ui/play/beginner/Bearings.h"

#include <algorithm>

#include "runtime/core/Text.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/TurnSign.h"
#include "ships/captains/BrainBoat.h"

Bearings::Bearings() { ActorLogicBase::_OnActorDamageAny.Add(this, &Bearings::OnDamage); }
Bearings::~Bearings() { ActorLogicBase::_OnActorDamageAny.Remove(this, &Bearings::OnDamage); }

void Bearings::Look() {
    constexpr float Near = 20;       // metres
    constexpr double Passing = 0.5;  // seconds for which a ship that slips through the sights doesn't count
    // The first call has nothing to measure from and adds 0. The clock is set before the returns
    // below, so time without a living boat is not added afterwards.
    const double now = Time::Now(), since = _looked > 0 ? now - _looked : 0;
    _looked = now;
    const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    if (!own || !own->_pIsAlive()) return;
    // Diving neither lengthens nor ends a spell: _now stays as it is and goes on when he is up
    // again.
    if (own->_pIsInVisibleToRemotes()) {  // he dives, and nobody can hit him either
        _dived += since;
        return;
    }
    const ActorLogicBoat* nearest = nullptr;
    bool bears = false;
    const auto away = [&](const ActorLogicBoat& ship) { return Distance(ship._pPosition(), own->_pPosition()); };
    for (const Ref<ActorLogicBoat>& other : ActorDataBoat::_pListBoats()) {
        if (other.Get() == own || !other->_pIsInUse() || !other->_pIsAlive() || away(*other) > Near) continue;
        if (!nearest || away(*other) < away(*nearest)) nearest = other.Get();
        // A gun that bears on any ship in reach will do, not just on the nearest.
        bears = bears || own->_pActorVisBoat()->GunsOn(*other) > 0;
    }
    if (nearest) _near += since;
    const TurnSign* const sign = own->Object().GetBelow<TurnSign>(true);
    const int arrow = sign ? sign->_pSide() : 0;
    // Counts an arrow when it appears or changes sides, not in each frame: sides of 0, 1, 1, 0, -1
    // make two arrows.
    _arrows += std::exchange(_arrow, arrow) != arrow && arrow != 0;
    _boreFor = bears ? _boreFor + since : 0;
    // A short chance only interrupts a spell: 3 s in vain, 0.3 s with a gun that bears and 2 s in
    // vain make one spell of 5 s. Once guns have borne for more than half a second, or nobody is
    // near, the next spell begins at 0.
    if (!nearest || _boreFor > Passing) {
        _now = _nowHunted = 0;
        std::ranges::fill(_nowBecause, 0);
    }
    if (!nearest || bears) return;
    const Vec3 way = (nearest->_pPosition() - own->_pPosition()).Normalised();
    const float ahead = Dot(way, own->_pForward());
    // The first cause that fits takes the time, so being held goes before any question of
    // direction. 0.5 is the cosine of 60 degrees: up to 60 degrees off the bow is ahead, up to 60
    // off the stern is astern, and what lies between is abeam.
    const int reason = own->_pIsLockedInPlace() || own->_pKnockbackPos() != Vec3() ? HELD
                       : !nearest->_pIsTargetable()                                ? BELOW
                       : ahead > 0.5f                                              ? AHEAD
                       : ahead < -0.5f                                             ? ASTERN
                                                                                   : ABEAM;
    _inVain += since;
    if (arrow != 0) _shown += since;
    _now += since;
    _because[reason] += since;
    _nowBecause[reason] += since;
    const BrainBoat* const brain = nearest->_pBrainBoat();
    const ActorLogicBase* const target = brain ? brain->_pTargetInfo()._actorTarget.Get() : nullptr;
    if (target == own) _hunted += since, _nowHunted += since;
    // Copied in every frame of a record spell, so the figures are right even if the battle ends in
    // the middle of it.
    if (_now > _longest) {
        _longest = _now;
        _longestHunted = _nowHunted;
        std::ranges::copy(_nowBecause, _longestBecause);
    }
}

void Bearings::OnDamage(float amount, int actor, int damager) {
    const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    if (own && actor == own->_pIdActor() && damager != actor && amount > 0 && _now > 0) ++_hitMeanwhile;
}

std::string Bearings::Tell() const {
    const auto reasons = [](const double(&s)[REASONS]) {
        return Format("{0:0} ahead, {1:0} astern, {2:0} abeam, {3:0} held, {4:0} dived", s[AHEAD], s[ASTERN], s[ABEAM],
                      s[HELD], s[BELOW]);
    };
    return Format(
        "near somebody for {0:0} s, for {1:0} s without a gun that bore ({2}; {3:0} hunted), {4:0} of them in a row "
        "({5}; {6:0} hunted), hit {7} times meanwhile, "
        "{8} arrows for {9:0} s of it; dived for {10:0} s",
        _near, _inVain, reasons(_because), _hunted, _longest, reasons(_longestBecause), _longestHunted, _hitMeanwhile,
        _arrows, _shown, _dived);
}
