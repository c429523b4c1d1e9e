/*
 * Shows a starter's name and the time until his start, and removes the row when that time is up.
 * For the player's own row it first asks ScreenIslandPreStart to show the race.
 */
#include "ui/race/StartingOrderEntry.h"

#include "engine/core/TimePrint.h"
#include "engine/core/ViewExtensions.h"
#include "net/ControllerNetworkUsers.h"
#include "race/runner/ActorLogicCharacter.h"
#include "ui/race/ScreenIslandPreStart.h"

DESCRIBE(StartingOrderEntry, Component, _txtName, _txtTime, _goPlayerPip)

void StartingOrderEntry::_pActorRepresented(const Ref<ActorLogicCharacter>& runner) {
    _actorRepresented = runner;
    // Cleared first, so a lookup that does not happen can't leave the former runner's user behind.
    _userData = nullptr;
    if (!runner) return;
    Extensions::Show(_goPlayerPip, runner->_pIsPlayer());
    if (const auto& roster = ControllerNetworkUsers::_pInstance())
        _userData = roster->GetUserDataFromActorId(runner->_pIdActor());
    if (_userData && _txtName) _txtName->SetText(_userData->_pNickName());
}

void StartingOrderEntry::EachFrame() {
    if (!_actorRepresented) return;
    const float left = _actorRepresented->_pSpawnDelayCountDown();
    if (left > 0) {
        Extensions::Write(_txtTime, PrintMinutesAndSeconds(left));
        return;
    }
    // The screen's own Tick may ask for the same; whichever comes first wins, by _isOver there.
    if (_actorRepresented->_pIsPlayer() && ScreenIslandPreStart::_pInstance())
        ScreenIslandPreStart::_pInstance()->ShowRace();
    // Comes last, as it destroys the object this row belongs to.
    Destroy(Object());
}
