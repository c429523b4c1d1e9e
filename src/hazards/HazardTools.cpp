/*
 * Scales a hazard's damage by game mode, and delivers the blow through the ship's logic on its own
 * machine or through its visual on the others. Sounds go to the sound facade, if wanted only when
 * their place is in view.
 */
#include "hazards/HazardTools.h"

#include "match/ControllerGameRules.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"

// Ranked mode is the one that takes the share: 25 at 0.5 becomes 12.5. Without game rules the
// damage stays whole.
float Hazards::DamageInThisMode(float damage, float shareInBattleRoyale) {
    const Ref<ControllerGameRules>& rules = ControllerGameRules::_pInstance();
    return rules && rules->_pCurrentGameMode() == eGameModes::RANKED_MODE ? damage * shareInBattleRoyale : damage;
}

void Hazards::Strike(ActorLogicBoat& ship, float damage, Vec3 place) {
    if (ship._pIsImmuneToDamage()) return;  // nor does it show any
    if (ship._pIsLocalActor()) ship.TakeDamage(damage, place, Vec3::Up(), -1, false, 0);
    else if (ship._pActorVisBoat()) ship._pActorVisBoat()->TakeDamage(damage, place, Vec3::Up(), 0, -1);
}

void Hazards::PlaySound(const char* soundGroup, Vec3 place) { SoundFacade::PlayOneShotSFX(soundGroup, place); }
void Hazards::PlaySoundIfInView(const char* soundGroup, Vec3 place) {
    if (ControllerCamera::IsInView(place)) PlaySound(soundGroup, place);
}
