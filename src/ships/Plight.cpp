/*
 * Answers what ails a ship from its flags, its timers and three moments that Watch moves along.
 * Each moment stands still once its condition changes, so the time since then is a mere
 * subtraction. Watch therefore has to run each frame.
 */
#include "ships/Plight.h"

#include "progression/Ability.h"
#include "progression/GameData.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "weather/ControllerBattleArea.h"

static constexpr eBoatFlags HELD = eBoatFlags::FROZEN | eBoatFlags::ASLEEP | eBoatFlags::ROCKING_OUT;

void Plight::Watch() {
    if (!_ship._pActorDataBoat()->CheckFlagBoat(eBoatFlags::TELLING_TALL_TALE)) _quietUntil = Time::Now();
    // The greater one, as ExpectTrick may have set a moment still to come.
    if (_pIsHelpless()) _helplessAt = std::max(_helplessAt, Time::Now());
    if (_pIsHeld()) _heldAt = Time::Now();
}

bool Plight::_pIsHeld() const { return _ship._pActorDataBoat()->CheckFlagBoat(HELD); }
// A knockbackPos of zero means that the ship isn't being thrown.
bool Plight::_pIsHelpless() const { return _now.knockbackPos != Vec3() || _pIsHeld(); }
bool Plight::_pHasToFlee() const {
    if (_ship._pActorDataBoat()->CheckFlagBoat(eBoatFlags::OUT_OF_BOUNDS)) return true;
    // Measures where the throw ends from the origin, as the middle of the battle area.
    return ControllerBattleArea::_pExists() &&
           (_now.knockbackPos.LengthSqr() > ControllerBattleArea::_pRadiusCurrentSqrd() ||
            ControllerBattleArea::_pInstance()->_pWillSoonReach(_ship._pPosition()));
}
// After ExpectTrick(2) this is -2, and it reaches 0 when the trick is due.
double Plight::_pAtHelmFor() const { return Time::Now() - _helplessAt; }
double Plight::_pUnheldFor() const { return Time::Now() - _heldAt; }
void Plight::ExpectTrick(float seconds) { _helplessAt = std::max(_helplessAt, Time::Now() + seconds); }

float Plight::_pShareFrozen() const { return Clamp01(_now.frozenTimer / TIME_FROZEN); }

float Plight::_pSecondsAsleep() const {
    const ActorLogicBoat* const teller = ActorDataBoat::FindActorLogicBoat(_now.sleepsBy);
    const Ref<Ability> tale = GameData::_pInstance()->GetAbilityDataByInternalId(eAbility::TELL_TALE);
    if (!teller || !tale || !_ship._pActorDataBoat()->CheckFlagBoat(eBoatFlags::ASLEEP)) return 0;
    // The teller's _quietUntil stops when his tale begins: with 8 seconds of tale and 3 gone since
    // then, 5 are left.
    return std::max(tale->_pTimeActive() - float(Time::Now() - teller->_pPlight()._quietUntil), 0.f);
}

eAbility Plight::_pTrickBy(int idActor) const {
    const ActorDataBoat& data = *_ship._pActorDataBoat();
    if (data.CheckFlagBoat(eBoatFlags::ROCKING_OUT) && _now.dancesBy == idActor) return eAbility::SOUND_WAVES;
    return data.CheckFlagBoat(eBoatFlags::ASLEEP) && _now.sleepsBy == idActor ? eAbility::TELL_TALE : eAbility::NONE;
}
