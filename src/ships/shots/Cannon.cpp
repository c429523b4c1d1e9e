#include "ships/shots/Cannon.h"

#include "presentation/audio/SoundFacade.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/ParticleSystem.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"

DESCRIBE(Cannon, Component, _showModel, _model, _markerMuzzle, _fireFX, _side)

Transform& Cannon::_pMarkerMuzzle() const { return _markerMuzzle ? *_markerMuzzle : transform(); }
void Cannon::_pActorDataBoat(ActorLogicBoat* value) { _actorLogicBoat = value; }
void Cannon::_pActorVisBoat(ActorVisualBoat* value) { _actorVisBoat = value; }

void Cannon::OnCreation() {
    if (_model) _model->SetActive(_showModel);
}

void Cannon::PlayVisualFireFx(bool andAudio) {
    if (_fireFX) _fireFX->Play();
    if (andAudio && SoundFacade::_pExists())
        SoundFacade::_pInstance()->PlayOneShotSFX("GAME_CANNON_FIRE", _pMarkerMuzzle().Position());
}
