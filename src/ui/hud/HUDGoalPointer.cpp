/*
 * Each frame it asks the rules of the running game for a mark for the local player's ship, and
 * hands the mark's position, icon and colour to the pointer that it is built on.
 */
#include "ui/hud/HUDGoalPointer.h"

#include "engine/core/ViewExtensions.h"
#include "match/ControllerNetworkGame.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(HUDGoalPointer, HUDPointer, _imgIcon, _imgBadge)

void HUDGoalPointer::EachFrame() {
    const Ref<ActorLogicBoat> ship = ActorDataBoat::FindLocalPlayerBoat();
    if (!ship || !ControllerNetworkGame::_pGamePlayActive()) return;
    const Ref<BaseSeaGameModeRules>& rules = ControllerNetworkGame::_pInstance()->_pCurrentGameRules();
    // Without rules the mark is empty, so its goal is null and the pointer is left as it was.
    const auto [goal, icon, colour] = rules ? rules->FindMark(*ship) : BaseSeaGameModeRules::Mark{};
    if (!goal) return;
    _pHideWhenOnScreen(bool(goal->Object().Get<ActorLogicBoat>()));  // a ship in view has its own bar
    _pWorldPositionToPointAt(goal->Position());
    if (_imgIcon) Extensions::SetSpriteIfChanged(*_imgIcon, icon);
    WearColour(_imgBadge, colour);
}
