#include "ships/shots/ActorVisualTurret.h"

#include "ai/BrainActorBase.h"
#include "presentation/audio/SoundFacade.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/picture/DashedRing.h"
#include "runtime/picture/MeshRenderer.h"
#include "runtime/picture/Outline.h"
#include "runtime/picture/ParticleSystem.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/shots/ActorLogicTurret.h"

DESCRIBE(ActorVisualTurret, ActorVisualProject, _pfxFire, _outline, _gun, _reach)

void ActorVisualTurret::InitialiseActorVisual() {
    ActorVisualProject::InitialiseActorVisual();
    _turret = Object().Get<ActorLogicTurret>();
    _warning = 0;
}

void ActorVisualTurret::EachFrame() {
    ActorVisualProject::EachFrame();
    if (!_pIsInUse()) return;
    // Whoever set it out may have left: then it keeps their colours.
    if (const ActorLogicBoat* const ship = _turret->_pActorBoatOwner()) Wear(ship->_pActorVisBoat()->_pColours());
    constexpr float Fades = 4;  // a second
    _warning = MoveTowards(_warning, _pThreatensPlayer() ? 1 : 0, Fades * Time::Delta());
    if (_reach && _turret->_pBrain()) _reach->Show(_turret->_pBrain()->_pSightRange(), _warning);
}

void ActorVisualTurret::Wear(Colour colours) {
    if (!_outline || !_gun || _outline->GetColour() == colours) return;
    _outline->SetColour(colours);
    MaterialValues dye;
    dye.SetColour(Material::Id("_Main"), colours);
    _gun->SetOverride(dye);
}

bool ActorVisualTurret::_pThreatensPlayer() const {
    constexpr float Margin = 4;  // metres: who is about to come within its reach has to see it, too
    const ActorLogicBoat* const player = ActorDataBoat::FindLocalPlayerBoat();
    return player && player->_pIsAlive() && _pIsAlive() && _turret->_pBrain() &&
           player->_pAllegiance() != _pAllegiance() &&
           Distance(player->_pPosition(), _pPosition()) < _turret->_pBrain()->_pSightRange() + Margin;
}

void ActorVisualTurret::OnFired() {
    if (!_isInCameraViewPart) return;
    if (_pfxFire) _pfxFire->Play();
    SoundFacade::PlayOneShotSFX("GAME_CANNON_FIRE", _pTargetPos());
    SoundFacade::PlayOneShotSFX("GAME_ABILITY_TURRET_FIRE", _pTargetPos(), {.delay = 0.15f});
}
