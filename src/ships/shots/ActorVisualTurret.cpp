/*
 * Paints a turret in the colours of its ship and plays the flash and sounds of its shots. The
 * colours are looked up again in each frame while it is in use, but applied only when they differ.
 * The behaviour calls OnFired after it has sent off a ball.
 */
#include "ships/shots/ActorVisualTurret.h"

#include "presentation/audio/SoundFacade.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/MeshRenderer.h"
#include "runtime/picture/Outline.h"
#include "runtime/picture/ParticleSystem.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/shots/ActorLogicTurret.h"

DESCRIBE(ActorVisualTurret, ActorVisualProject, _pfxFire, _outline, _gun)

void ActorVisualTurret::InitialiseActorVisual() {
    ActorVisualProject::InitialiseActorVisual();
    _turret = Object().Get<ActorLogicTurret>();
    WearColoursOfShip();
}

void ActorVisualTurret::EachFrame() {
    ActorVisualProject::EachFrame();
    // The owner or its colours may change after the turret was made ready, so asking once would
    // not do.
    if (_pIsInUse()) WearColoursOfShip();
}

// Whoever set it out may have left: then it keeps their colours.
void ActorVisualTurret::WearColoursOfShip() {
    const ActorLogicBoat* const ship = _turret ? _turret->_pActorBoatOwner() : nullptr;
    if (ship) Wear(ship->_pActorVisBoat()->_pColours());
}

void ActorVisualTurret::Wear(Colour colours) {
    // The outline serves as the memory of what is worn. Gun and outline are dyed together, so if
    // either is absent neither is touched.
    if (!_outline || !_gun || _outline->GetColour() == colours) return;
    _outline->SetColour(colours);
    MaterialValues dye;
    dye.SetColour(Material::Id("_Main"), colours);
    _gun->SetOverride(dye);
}

void ActorVisualTurret::OnFired() {
    // Out of view there is neither flash nor sound.
    if (!_isInCameraViewPart) return;
    if (_pfxFire) _pfxFire->Play();
    SoundFacade::PlayOneShotSFX("GAME_CANNON_FIRE", _pTargetPos());
    SoundFacade::PlayOneShotSFX("GAME_ABILITY_TURRET_FIRE", _pTargetPos(), {.delay = 0.15f});
}
