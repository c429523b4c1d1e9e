/*
 * Adds up the time in which the player had no control of his ship, by cause, and tells the causes
 * in order of time. Look asks CauseOf once a frame and feeds the totals, the story and the longest
 * stretch.
 */
#include "ui/play/beginner/Helplessness.h"

#include "runtime/core/Text.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/Plight.h"
#include "ships/SeaMatch.h"

// None: he has the helm.
static std::string CauseOf(const ActorLogicBoat& ship) {
    const auto has = [&](eBoatFlags flag) { return ship._pActorDataBoat()->CheckFlagBoat(flag); };
    // Several causes can hold at once; the first in this order gets all the time, so a frozen ship
    // that is being thrown counts as thrown.
    return ship._pKnockbackPos() != Vec3()       ? "thrown"
           : ship._pPlight()._pShareFrozen() > 0 ? "frozen"
           : has(eBoatFlags::ASLEEP)             ? "asleep"
           : has(eBoatFlags::ROCKING_OUT)        ? "dancing"
           : has(eBoatFlags::DOCKED_WITH_ISLAND) ? "docked"
           : ship._pIsLockedInPlace()            ? "held"
                                                 : "";
}

Helplessness::Helplessness() : _begin(Time::Now()), _looked(_begin) {}

void Helplessness::Look() {
    constexpr double Again = 1.5;  // seconds
    const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    const double now = Time::Now(), since = std::exchange(_looked, now);
    // _looked has already moved on, so the time spent here is not added later.
    if (!own || SeaMatch::_pTreasureIslandRising()) return;
    const std::string by = CauseOf(*own);
    if (by.empty()) return void(_last = by);
    // Only a new cause gets an entry. Since _last is cleared when he is free, the same cause is
    // told again after a break.
    if (std::exchange(_last, by) != by) _story += Format(" {0:0.0} {1}", now - _begin, by);
    _by[by] += now - since;
    // Frozen for 2 s, free for 1 s and asleep for 3 s make 5 s in a row: the gap joins the two but
    // isn't counted. After more than 1.5 s of freedom the row starts anew.
    if (now - _heldUntil > Again) _inARow = 0;
    _heldUntil = now;
    _inARow += now - since;
    _all += now - since;
    _longest = std::max(_longest, _inARow);
}

std::string Helplessness::Tell() const {
    std::string text;
    for (const auto& [by, seconds] : _by) text += Format("{0}{1:0.0} s {2}", text.empty() ? "" : ", ", seconds, by);
    return text + ";" + _story;
}
