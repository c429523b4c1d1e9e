/*
 * Follows the local player's ship each frame, starts and stops the storm around it, and repeats a
 * sound while it is out of bounds. The sound has its own timer and doesn't wait for the particles.
 */
#include "ships/ShipStormPFX.h"

#include "net/ControllerNetworkUsers.h"
#include "presentation/audio/SoundFacade.h"
#include "runtime/core/Time.h"
#include "runtime/picture/ParticleSystem.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/SeaMatch.h"
#include "weather/ControllerBattleArea.h"

DESCRIBE(ShipStormPFX, Component, _stormPFX, _threshold)

void ShipStormPFX::Play() {
    _isPlaying = true;
    if (_stormPFX && !_stormPFX->IsPlaying()) _stormPFX->Play();
}
void ShipStormPFX::Stop() {
    _isPlaying = false;
    if (_stormPFX && _stormPFX->IsPlaying()) _stormPFX->Stop();
}
void ShipStormPFX::BeforeFirstFrame() {
    if (_stormPFX) _stormPFX->Stop();
}

void ShipStormPFX::EachFrame() {
    if (!SeaMatch::Get() || !ControllerNetworkUsers::_pExists()) return;
    const Ref<UserData> user = ControllerNetworkUsers::_pLocalPlayerUser();
    const Ref<ActorLogicBoat> ship = user ? user->_pActorAssigned().As<ActorLogicBoat>() : nullptr;
    if (!ship) {
        _timerAudio = 0;
        return;
    }
    const Vec3 place = ship->_pPosition();
    // A difference of squares, so the same threshold is a shorter way at a larger radius: 5000 is
    // about 22 metres beyond a radius of 100, but 5 beyond 500.
    const float beyond = place.x * place.x + place.z * place.z - ControllerBattleArea::_pRadiusCurrentSqrd();
    if (ship->_pIsAlive() && ship->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::OUT_OF_BOUNDS)) {
        if (!_isPlaying && beyond > _threshold) Play();
        if ((_timerAudio += Time::Delta()) >= TIME_BEFORE_AUDIO) {
            _timerAudio = 0;
            SoundFacade::PlayOneShotSFX("GAME_SHIP_OUTOFBOUNDS", place);
        }
    } else {
        _timerAudio = 0;
        // Back in bounds, the storm lasts until the ship is below the threshold; death ends it at
        // once.
        if (_isPlaying && (beyond < _threshold || !ship->_pIsAlive())) Stop();
    }
    if (_isPlaying) transform().SetPosition(place);
}
