/*
 * Gives a power-up the icon and colour of its type, both read from PowerUpCatalogue, wherever it
 * is shown. Setting the type on a floating pickup or a collect effect passes it on to the
 * PowerUpLook inside.
 */
#include "ships/pickups/PowerUpLook.h"

#include "net/pools/PoolHubLocal.h"
#include "presentation/audio/SoundFacade.h"
#include "progression/PowerUp.h"
#include "runtime/interface/Image.h"
#include "runtime/picture/ParticleSystem.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(PowerUpLook, void, _icon, _pfxForColour)
DESCRIBE(PickupBoatPowerUp, PickupBoat, _look)
DESCRIBE(MarkerBoatPowerUp, Component, _look)
DESCRIBE(PlayFxAndDestroyPowerUp, PlayFxAndDestroy, _look)

void PowerUpLook::Show(ePowerUp type) const {
    const PowerUp& powerUp = PowerUpCatalogue::Of(type);
    for (const Ref<ParticleSystem>& effect : _pfxForColour) {
        if (!effect) continue;
        effect->_startColour = effect->_endColour = powerUp._colour;
        // Particles keep their colour but fade out towards the end.
        effect->_endColour.a = 0;
    }
    if (_icon) _icon->SetSprite(powerUp._icon);
}

void PickupBoatPowerUp::_pTypePowerUp(ePowerUp type) {
    _typePowerUp = type;
    _look.Show(type);
}

// A ship that has all levels of it leaves it for the next one.
void PickupBoatPowerUp::PickUp(ActorLogicBoat& ship) {
    // The order matters: a ship that is refused must leave it uncollected, and one already
    // collected must not be registered again.
    if (_pCollected() || !ship.RegisterPowerUp(_typePowerUp, true) || !Collect()) return;
    Return();
}

void PlayFxAndDestroyPowerUp::Show(ePowerUp type, Vec3 position) {
    SoundFacade::PlayOneShotSFX("GAME_POWERUP_COLLECT", position);
    if (!PoolHubLocal::_pInstance()) return;
    const Ref<SceneObject> object =
        PoolHubLocal::_pInstance()->RequestPooledObject(ePooledTypeLocal::POWERUP_COLLECT, true);
    if (!object) return;
    if (auto* const effect = object->Get<PlayFxAndDestroyPowerUp>()) effect->_pTypePowerUp(type);
    // Type and place are set before the activation, so it does not start with those of its last
    // use.
    object->transform().SetPosition(position);
    object->SetActive(true);
}
