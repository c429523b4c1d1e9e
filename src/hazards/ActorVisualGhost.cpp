/*
 * Shows the ghost ship above and below the water and fires its guns. Each frame passes the diving
 * flag to the diving model and compares it with the frame before; a change switches the trail and
 * plays the splash with its effect. A life starts submerged with the trail off, to match the
 * remembered state.
 */
#include "hazards/ActorVisualGhost.h"

#include "hazards/ActorDataGhost.h"
#include "hazards/ActorLogicGhost.h"
#include "hazards/HazardTools.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/ParticleSystem.h"
#include "runtime/picture/Trail.h"
#include "ships/shots/Cannon.h"

DESCRIBE(ActorVisualGhost, ActorVisualProject, _cannons, _trail, _pfxDiveStartEnd, _goModel)

void ActorVisualGhost::OnCreation() {
    ActorVisualProject::OnCreation();
    if (_goModel) _divingModel.SetUp(_goModel->transform());
}

// Its life begins below.
void ActorVisualGhost::InitialiseActorVisual() {
    ActorVisualProject::InitialiseActorVisual();
    _actorDataGhost = Object().Get<ActorDataGhost>();
    _actorLogicGhost = Object().Get<ActorLogicGhost>();
    // If the flag is already clear in the first frame, that counts as coming up and makes a
    // splash; if it is set, nothing is heard.
    _wasDiving = true;
    _divingModel.Submerge();
    ClearTrail();
}

void ActorVisualGhost::ClearTrail() {
    if (!_trail) return;
    _trail->Clear();
    _trail->_emitting = false;
}

// What comes up elsewhere isn't seen to go down there.
void ActorVisualGhost::OnTeleport() {
    // Otherwise the trail could stretch from the old place to the new one. Whether it emits stays
    // as it was.
    if (_trail) _trail->Clear();
    if (_actorDataGhost->CheckFlagGhost(eGhostFlags::DIVING)) _divingModel.Submerge();
}

void ActorVisualGhost::EachFrame() {
    ActorVisualProject::EachFrame();
    if (!_pIsInUse() || !_pIsAlive()) return;
    const bool dives = _actorDataGhost->CheckFlagGhost(eGhostFlags::DIVING);
    _divingModel.Update(dives);
    // Checked after the model's update, so a model without any size is off in this same frame, and
    // on again once it has some.
    if (_goModel) _goModel->SetActive(_goModel->transform().LocalScale() != Vec3());
    if (std::exchange(_wasDiving, dives) == dives) return;
    if (_trail) {
        _trail->Clear();
        _trail->_emitting = !dives;
    }
    if (_pfxDiveStartEnd) _pfxDiveStartEnd->Play();
    Hazards::PlaySound("GAME_SPLASH_DIVE", _pPosition());
}

void ActorVisualGhost::FireCannon(int index, eCannonBallType type, bool audio) {
    // Gaps in the list and indices outside it fire nothing: with three guns, 0 to 2 are valid.
    if (index < 0 || index >= int(_cannons.size()) || !_cannons[size_t(index)]) return;
    _cannons[size_t(index)]->Fire(*_actorLogicGhost, type, _actorDataGhost->_pDamagePerProjectile(), 1, audio);
}
