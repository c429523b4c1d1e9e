/*
 * Compares the health of the player's ship with that of the last frame, and raises an alarm at a
 * sudden loss or, near the end, at a steady beat. The alarm sets sound and redness together; the
 * redness then fades by itself.
 */
#include "ui/hud/HUDLastHealth.h"

#include "presentation/audio/SoundFacade.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/SeaMatch.h"

DESCRIBE(HUDLastHealth, Component, _group)

void HUDLastHealth::EachFrame() {
    const ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat();
    const bool isAfloat = ship && SeaMatch::_pGamePlayActive() && ship->_pIsAlive();
    const bool isInStorm = isAfloat && ship->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::OUT_OF_BOUNDS);
    const float earlier = isInStorm ? EARLIER_IN_STORM : 1;
    const bool isLow = isAfloat && ship->_pHealthNormalised() <= ActorLogicBoat::HEALTH_FOR_DAMAGE_FLAG * earlier;
    // Health that isn't low counts as 1, so the step below the threshold looks like a hit and
    // sounds the alarm.
    const float health = isLow ? ship->_pHealthNormalised() : 1;
    _alarm = std::max(_alarm - Time::Delta() / TIME_TO_FADE, 0.f);
    _untilBeat = std::max(_untilBeat - Time::Delta(), 0.f);
    // An alarm sets 1.6 seconds, so further hits are passed over for the first 0.8.
    if (health < _health - HIT && _untilBeat < TIME_OF_BEAT / 2) Alarm(1);  // a broadside is one hit
    else if (health < LAST * earlier && _untilBeat == 0) Alarm(ALPHA_OF_BEAT);
    _health = health;
    const float alpha = isLow ? std::max(_alarm, ALPHA_AT_REST) : _alarm;
    _group->SetAlpha(isInStorm ? 0 : alpha);
}

void HUDLastHealth::Alarm(float alpha) {
    _alarm = alpha;
    _untilBeat = TIME_OF_BEAT;
    SoundFacade::PlayOneShotSFX("GAME_PAIN_BORDER");
}
