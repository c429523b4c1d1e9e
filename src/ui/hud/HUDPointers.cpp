#include "ui/hud/HUDPointers.h"

#include "engine/core/ViewExtensions.h"
#include "islands/ControllerIslandHop.h"
#include "match/BaseSeaGameModeRules.h"
#include "match/ControllerNetworkGame.h"
#include "match/FreeSailTreasureIsland.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ui/frontend/ScreenLayerCharacterPopup.h"

DESCRIBE(HUDPointers, Component, _island, _shop, _skull, _flag, _ownFlag, _captureZone, _goal, _find, _safety, _turret,
         _escape, _ice)

using Extensions::Show;

void HUDPointers::Begin(const Captain& player, bool isPlaying) {
    const auto hide = [](const auto&... pointers) { (Show(pointers, false), ...); };
    hide(_island, _shop, _find, _safety, _turret, _escape, _ice);  // the battle before may have left them
    PointToObjective(player, isPlaying);
}

void HUDPointers::Follow(const Captain& player) {
    if (player.ship) Show(_shop, player.ship->_pNumChests() > 0 && !player.onlyWatches);
    const bool isLed = _safety && _safety->Object().IsActiveSelf();
    // Before the start nobody can sail there.
    const bool isInStorm =
        player.ship && ControllerNetworkGame::_pGamePlayActive() &&
        (HUDSafetyPointer::IsNeededBy(*player.ship) || (isLed && HUDSafetyPointer::IsAtEdge(*player.ship)));
    Show(_safety, isInStorm);
    Show(_turret, !player.onlyWatches && HUDTurretPointer::FindThreat());
    Show(_escape, !isInStorm && !player.onlyWatches && HUDEscapePointer::FindWayOut());
    PointToIce(player);
    // Nothing else is worth a way then.
    const bool canGoElsewhere = !isInStorm && !player.onlyWatches;
    if (const auto& island = ControllerNetworkGame::_pInstance()->_pTreasureIsland())
        ShowIsland(island->_pHasRisen() && player.rules && player.rules->_pHasIslandGameplay() && canGoElsewhere &&
                   island->_pIslandController()->_pInvites());
    PointToObjective(player, canGoElsewhere);
    const auto& speaker = ScreenLayerCharacterPopup::_pInstance();
    if (speaker && speaker->_pIsSpeaking()) return;
    const bool isIdle = IsIdle(player) && canGoElsewhere, isLearning = ControllerNetworkGame::_pIsPlayerLearning();
    if (isIdle && !isLearning) PointToFoe(player);
    if (!isIdle || !isLearning || _pIsIslandShown()) Show(_find, false);
    else if (_find && !_find->Object().IsActiveSelf()) PointToFind(HUDFindPointer::ANY);
}

// Nobody fights him. A newcomer doesn't know yet what else there is to do in a battle, all others want the next one.
bool HUDPointers::IsIdle(const Captain& player) {
    constexpr float Near = 40, Idle = 2.5f;  // metres, seconds
    const bool isQuiet = player.ship && player.rules && player.rules->_pObjective() == eObjective::NONE &&
                         ActorDataBoat::FindFoesNear(*player.ship, Near).empty();
    _quietFor = isQuiet ? _quietFor + Time::Delta() : 0;
    return _quietFor > Idle;
}

void HUDPointers::PointToFoe(const Captain& player) const {
    const Ref<Transform> goal = player.rules->FindMark(*player.ship).place;
    Show(_goal, goal && goal->Object().Get<ActorLogicBoat>());
}

void HUDPointers::PointToIce(const Captain& player) const {
    const ActorVisualBoat* const seen = player.ship && !player.onlyWatches ? player.ship->_pActorVisBoat() : nullptr;
    const Ref<ActorLogicBoat> icy = seen ? seen->_pIceInSights() : nullptr;
    if (_ice && icy) _ice->_pWorldPositionToPointAt(icy->_pPosition());
    Show(_ice, bool(icy));
}

void HUDPointers::PointToObjective(const Captain& player, bool isPlaying) const {
    const eObjective objective = isPlaying && player.rules ? player.rules->_pObjective() : eObjective::NONE;
    Show(_skull, objective == eObjective::SKULL && !(player.ship && player.ship->_pHasFlag()));
    Show(_flag, objective == eObjective::FLAGS);
    // Who brings home a flag is led to his own already.
    const bool isLedHome = player.ship && player.ship->_pHasFlag() && !HUDFlagPointer::IsOwnFlagAway();
    Show(_ownFlag, objective == eObjective::FLAGS && !isLedHome);
    Show(_captureZone, objective == eObjective::CAPTURE_ZONES);
    const bool hasGoal =
        objective == eObjective::GOAL || objective == eObjective::FOE || objective == eObjective::CAPTURE_ZONES;
    Show(_goal, hasGoal && player.ship && player.rules->FindMark(*player.ship).place);
}

void HUDPointers::ShowIsland(bool on) { Show(_island, on); }
void HUDPointers::PointToFind(ePowerUp kind) {
    if (_find) _find->_pKind(kind);
    Show(_find, bool(HUDFindPointer::FindNearest(kind)));
}
