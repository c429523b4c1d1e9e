/*
 * Shows one user of the race in a row, with name, place and markers. PopulateFromUserData stores
 * the user and the ids once; the runner is looked up through the user again whenever it is needed.
 * EachFrame keeps place and follow marker current, and the two buttons answer with a sound that
 * tells whether they could act.
 */
#include "ui/race/RacerPlayerEntry.h"

#include "engine/core/ViewExtensions.h"
#include "race/cameras/IslandRaceSpecterCam.h"
#include "race/runner/ActorLogicCharacter.h"
#include "race/runner/ActorVisualCharacter.h"
#include "ui/frontend/ScreenLayerLoadoutView.h"

DESCRIBE(RacerPlayerEntry, Component, _txtName, _txtRacePos, _goBotIndicator, _goFollowIndicator, OnBtnInfo,
         OnBtnLookAt)

using eGuiSounds = ScreenBaseProject<>::eGuiSounds;

void RacerPlayerEntry::PopulateFromUserData(const Ref<UserData>& user) {
    // Without a user the row keeps what it had.
    if (!user) return;
    _userData = user;
    _actorId = user->_pAssignedActorId();
    // RacerNames::RemoveRacer finds the row by this id, so it must be set before the row joins the
    // list.
    _networkUserid = user->_pUserId();
    if (_txtName) _txtName->SetText(user->_pNickName());
    Extensions::Show(_goBotIndicator, user->_pIsUserBot());
}

Ref<ActorLogicCharacter> RacerPlayerEntry::Runner() const {
    return _userData ? _userData->_pActorAssigned().As<ActorLogicCharacter>() : nullptr;
}
int RacerPlayerEntry::_pCurrentRacePos() const { return Runner() ? Runner()->_pCurrentRacePos() : 1; }

void RacerPlayerEntry::EachFrame() {
    const Ref<ActorLogicCharacter> runner = Runner();
    if (!runner) return;
    if (std::exchange(_racePos, runner->_pCurrentRacePos()) != _racePos && _txtRacePos)
        _txtRacePos->SetText(ToText(_racePos));
    // Compares with the actor id stored when the row was filled, so the marker moves by itself
    // when the camera turns to another runner.
    if (const auto& camera = IslandRaceSpecterCam::_pInstance())
        Extensions::Show(_goFollowIndicator, camera->_pTrackedActorId() == _actorId);
}

void RacerPlayerEntry::OnBtnInfo() {
    const bool canShow = _userData && ScreenLayerLoadoutView::_pInstance();
    ScreenBaseProject<>::PlayGuiSound(canShow ? eGuiSounds::GUI_FORWARD : eGuiSounds::GUI_DECLINE);
    ScreenLayerLoadoutView::ShowFor(_userData);
}

void RacerPlayerEntry::OnBtnLookAt() {
    const Ref<ActorLogicCharacter> runner = Runner();
    const auto& camera = IslandRaceSpecterCam::_pInstance();
    const bool runs = runner && runner->_pIsInUse();
    // A runner no longer in use is not followed; the camera keeps its target.
    if (runs && camera) camera->_pTargetActorVis(runner->_pActorVisCharacter());
    ScreenBaseProject<>::PlayGuiSound(runs && camera ? eGuiSounds::GUI_CONFIRM : eGuiSounds::GUI_DECLINE);
}
