#include "hazards/HazardTools.h"

#include "match/ControllerGameRules.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"

float Hazards::DamageInThisMode(float damage, float shareInBattleRoyale) {
    const Ref<ControllerGameRules>& rules = ControllerGameRules::_pInstance();
    return rules && rules->_pCurrentGameMode() == eGameModes::RANKED_MODE ? damage * shareInBattleRoyale : damage;
}

void Hazards::PlaySound(const char* soundGroup, Vec3 place) {
    if (SoundFacade::_pExists()) SoundFacade::_pInstance()->PlayOneShotSFX(soundGroup, place);
}
void Hazards::PlaySoundIfInView(const char* soundGroup, Vec3 place) {
    if (ControllerCamera::IsInView(place)) PlaySound(soundGroup, place);
}
