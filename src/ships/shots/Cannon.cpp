/*
 * Fires one gun of a ship: it takes a ball from the local pool, sets it up at the muzzle and lets
 * it go, then adds smoke and sound if the ship is in view. If the pool gives no ball, the smoke
 * and sound still follow.
 */
#include "ships/shots/Cannon.h"

#include "actors/ActorLogicProject.h"
#include "actors/ActorVisualProject.h"
#include "net/pools/PoolHubLocal.h"
#include "presentation/audio/SoundFacade.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/ParticleSystem.h"
#include "ships/shots/ActorLogicCannonBall.h"

DESCRIBE(Cannon, Component, _showModel, _model, _markerMuzzle, _fireFX, _side)

Transform& Cannon::_pMarkerMuzzle() const { return _markerMuzzle ? *_markerMuzzle : transform(); }

void Cannon::OnCreation() {
    if (_model) _model->SetActive(_showModel);
}

void Cannon::Fire(ActorLogicProject& ship, eCannonBallType type, float damage, float speedMultiplier, bool andAudio) {
    if (auto* const ball = PoolHubLocal::Take<ActorLogicCannonBall>(ePooledTypeLocal::ACTOR_CANNONBALL)) {
        ball->_pIndexCannonFired(_indexOnParentShip);
        ball->Teleport(_pMarkerMuzzle().Position(), _pMarkerMuzzle().Rotation());
        // The owner must come before the trajectory, which is not plotted without one, and before
        // activation, when the ball picks its colours.
        ball->_pOwner(ship);
        ball->_pType(type);
        ball->_pDamage(damage);
        ball->_pSpeedMultiplier(speedMultiplier);
        // At full speed the ship adds a quarter of its forward: a ball fired square to the side
        // leaves about 14 degrees towards the bow.
        ball->PlotTrajectoryInDirection(_pMarkerMuzzle(),
                                        ship._pForward() * ship._pActorVis()->_pSpeedNormalised() * 0.25f);
        ball->_pPoolTypeLocal(ePooledTypeLocal::ACTOR_CANNONBALL);
        ball->Object().SetActive(true);
        // Last of all, as this starts the flight and sets its distance to zero.
        ball->_pGo(true);
    }
    constexpr float OfOthers = 0.55f;  // their smoke is paler than the player's
    if (_fireFX) _fireFX->SetStrength(ship._pIsPlayer() ? 1 : OfOthers);
    if (ship._pIsInCameraViewPart()) PlayVisualFireFx(andAudio);
}

void Cannon::PlayVisualFireFx(bool andAudio) {
    if (_fireFX) _fireFX->Play();
    if (andAudio) SoundFacade::PlayOneShotSFX("GAME_CANNON_FIRE", _pMarkerMuzzle().Position());
}
