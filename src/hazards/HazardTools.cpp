#include "hazards/HazardTools.h"

#include "actors/MatchDisplay.h"
#include "match/ControllerGameRules.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"

float Hazards::DamageInThisMode(float damage, float shareInBattleRoyale) {
    const Ref<ControllerGameRules>& rules = ControllerGameRules::_pInstance();
    return rules && rules->_pCurrentGameMode() == eGameModes::RANKED_MODE ? damage * shareInBattleRoyale : damage;
}

void Hazards::Announce(const char* hazard, float goodFor) {
    const std::string key = std::string("IN_GAME_MESSAGING.") + hazard;
    const LocalisationFacade& texts = LocalisationFacade::Instance();
    MatchDisplay::Get()->ShowWarning(texts.GetString(key + ".TITLE"), texts.GetString(key + ".SUBTITLE"), goodFor);
}

void Hazards::Strike(ActorLogicBoat& ship, float damage, Vec3 place) {
    if (ship._pIsLocalActor()) ship.TakeDamage(damage, place, Vec3::Up(), -1, false, 0);
    else if (ship._pActorVisBoat()) ship._pActorVisBoat()->TakeDamage(damage, place, Vec3::Up(), 0, -1);
}

void Hazards::PlaySound(const char* soundGroup, Vec3 place) { SoundFacade::PlayOneShotSFX(soundGroup, place); }
void Hazards::PlaySoundIfInView(const char* soundGroup, Vec3 place) {
    if (ControllerCamera::IsInView(place)) PlaySound(soundGroup, place);
}
