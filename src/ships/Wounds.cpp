/*
 * A short log of harm, oldest first, is kept by Add and read by all the questions below. Add drops
 * what is too old and merges what goes on, so old wounds stay in the log until the next one comes.
 * Some questions count from now, others from the latest wound.
 */
#include "ships/Wounds.h"

#include <map>

#include "runtime/core/Time.h"

// What goes on and on is one wound a second.
void Wounds::Add(eHarm harm, int damagerId, float amount, ePlight plight) {
    if (amount <= 0) return;
    const double now = Time::Now();
    std::erase_if(_wounds, [&](const Wound& wound) { return wound.time < now - TIME_KEPT; });
    // The age is taken from since, which merging leaves alone: a fire that burns for three seconds
    // becomes several wounds, not one that grows without end.
    if (!_wounds.empty() && _wounds.back().harm == harm && _wounds.back().damagerId == damagerId &&
        _wounds.back().plight == plight && now - _wounds.back().since < 1) {
        _wounds.back().amount += amount;
        _wounds.back().time = now;
    } else _wounds.push_back({harm, damagerId, amount, plight, now, now});
}

eHarm Wounds::_pLast() const {
    return _wounds.empty() || _wounds.back().time < Time::Now() - TIME_LAST ? eHarm::NONE : _wounds.back().harm;
}

bool Wounds::IsOfTheEnd(const Wound& wound) const {
    constexpr float LastSeconds = 5;
    // Counted from the latest wound, not from now. The log mustn't be empty here; callers ask from
    // within a loop over it.
    return wound.time > _wounds.back().time - LastSeconds;
}

eHarm Wounds::_pWorst() const {
    if (_pLast() == eHarm::NONE) return eHarm::NONE;
    std::map<eHarm, float> taken;
    for (const Wound& wound : _wounds)
        if (IsOfTheEnd(wound)) taken[wound.harm] += wound.amount;
    const auto most = [](const auto& each) { return each.second; };
    // The map can't be empty: _pLast() has found a wound, and the latest one is of the end.
    return std::ranges::max_element(taken, {}, most)->first;
}

int Wounds::_pLastDamager() const {
    const auto last = std::find_if(_wounds.rbegin(), _wounds.rend(), [](const Wound& wound) {
        return wound.damagerId != -1 && wound.harm != eHarm::STORM;
    });
    return last == _wounds.rend() || last->time < Time::Now() - TIME_KEPT / 2 ? -1 : last->damagerId;
}

float Wounds::TakenBy(eHarm harm) const {
    float taken = 0;
    for (const Wound& wound : _wounds) taken += wound.harm == harm ? wound.amount : 0;
    return taken;
}

float Wounds::_pTaken() const {
    float taken = 0;
    for (const Wound& wound : _wounds) taken += wound.amount;
    return taken;
}

bool Wounds::_pWasBetweenTwo() const {
    constexpr float FairShare = 0.3f, SameTime = 4;  // seconds
    std::map<int, float> takenBy;
    float taken = 0;
    for (const Wound& wound : _wounds) {
        if (wound.harm != eHarm::GUNS || wound.time < _wounds.back().time - SameTime) continue;
        takenBy[wound.damagerId] += wound.amount;
        taken += wound.amount;
    }
    // Of 100 taken by guns, 30 is a fair share: 60 and 40 count as two foes, 80 and 20 don't.
    const float fair = FairShare * taken;
    return std::ranges::count_if(takenBy, [&](const auto& foe) { return foe.second >= fair; }) > 1;
}

bool Wounds::_pWasStill() const {
    float still = 0;
    for (const Wound& wound : _wounds)
        still += wound.harm == eHarm::GUNS && wound.plight == ePlight::LIES_STILL ? wound.amount : 0;
    return still > 0 && still > TakenBy(eHarm::GUNS) / 2;
}

bool Wounds::_pWas(ePlight plight) const {
    constexpr float GoodPart = 0.3f;
    float all = 0, then = 0;
    for (const Wound& wound : _wounds) {
        if (!IsOfTheEnd(wound)) continue;
        all += wound.amount;
        if (wound.plight == plight) then += wound.amount;
    }
    // Without the first test an empty log would pass, as 0 >= 0.
    return then > 0 && then >= GoodPart * all;
}
