/*
 * Dresses power-ups by their type and lets ships collect them. The look is shared: a floating
 * pickup applies it when its type is set, and so does the effect that is played on collecting,
 * which comes from a local pool.
 */
#include "match/PowerUpLook.h"

#include "engine/core/Extensions.h"
#include "net/PoolHubLocal.h"
#include "presentation/audio/SoundFacade.h"
#include "progression/GameData.h"
#include "runtime/picture/ParticleSystem.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(PowerUpLook, void, _icons, _pfxForColour)
DESCRIBE(PickupBoatPowerUp, PickupBoat, _look)
DESCRIBE(MarkerBoatPowerUp, Component, _look)
DESCRIBE(PlayFxAndDestroyPowerUp, PlayFxAndDestroy, _look)

void PowerUpLook::Show(ePowerUp type) const {
    // The type's number is the place in the list: type 2 shows _icons[2] and hides the others.
    // Empty places are skipped.
    for (size_t i = 0; i < _icons.size(); ++i)
        if (_icons[i]) Extensions::SetActiveIfChanged(*_icons[i], i == size_t(type));
    for (const Ref<ParticleSystem>& effect : _pfxForColour)
        if (effect) effect->_startColour = GameData::GetPowerUpColourFromType(type);
}

void PickupBoatPowerUp::_pTypePowerUp(ePowerUp type) {
    _typePowerUp = type;
    _look.Show(type);
}

// A ship that has all levels of it leaves it for the next one.
void PickupBoatPowerUp::PickUp(ActorLogicBoat& ship) {
    // The order counts, as the first refusal stops the rest: a collected pickup is not registered
    // again, and it is collected only once the ship has accepted it.
    if (_pCollected() || !ship.RegisterPowerUp(_typePowerUp, true) || !Collect()) return;
    Return();
}

void PlayFxAndDestroyPowerUp::Show(ePowerUp type, Vec3 position) {
    SoundFacade::PlayOneShotSFX("GAME_POWERUP_COLLECT", position);
    if (!PoolHubLocal::_pInstance()) return;
    const Ref<SceneObject> object =
        PoolHubLocal::_pInstance()->RequestPooledObject(ePooledTypeLocal::POWERUP_COLLECT, true);
    if (!object) return;
    // Type and place are set before the object becomes active, so that it does not appear as it
    // was at its last use.
    if (auto* const effect = object->Get<PlayFxAndDestroyPowerUp>()) effect->_pTypePowerUp(type);
    object->transform().SetPosition(position);
    object->SetActive(true);
}
