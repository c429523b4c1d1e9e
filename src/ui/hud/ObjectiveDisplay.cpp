/*
 * Shows or hides a tournament notice and writes its stage as a fraction; the state machine found
 * at creation drives the showing and hiding, and without one the root object is switched on and
 * off directly.
 */
#include "ui/hud/ObjectiveDisplay.h"

#include "progression/GameData.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(ObjectiveDisplay, Component, _rootObject, _txtTournamentName, _txtTournamentStage)

void ObjectiveDisplay::OnCreation() { _anims = Object().Get<StateMachine>(); }

void ObjectiveDisplay::ShowObjective(bool show) {
    if (_anims) _anims->SetTrigger(show ? GlobalDefines::ANIMTRIG_SHOW : GlobalDefines::ANIMTRIG_HIDE);
    else if (_rootObject) _rootObject->SetActive(show);
}

void ObjectiveDisplay::SetTournamentData(int stageIndex) {
    if (_txtTournamentName) _txtTournamentName->SetText("INVALID");
    // Stages count from 0 inside and from 1 on screen, so index 0 reads as 1 before the slash.
    if (_txtTournamentStage)
        _txtTournamentStage->SetText(Format("{0}/{1}", stageIndex + 1, GameData::NUM_STAGES_PER_TOURNAMENT));
}
