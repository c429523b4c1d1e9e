#include "ui/hud/HUDGoalPointer.h"

#include "engine/core/ViewExtensions.h"
#include "match/ControllerNetworkGame.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(HUDGoalPointer, HUDPointer, _imgIcon)

void HUDGoalPointer::SetIcon(const Ref<Sprite>& icon) const {
    if (_imgIcon) Extensions::SetSpriteIfChanged(*_imgIcon, icon);
}

void HUDGoalPointer::EachFrame() {
    const Ref<ActorLogicBoat> ship = ActorDataBoat::FindLocalPlayerBoat();
    if (!ship || !ControllerNetworkGame::_pGamePlayActive()) return;
    const Ref<BaseSeaGameModeRules>& rules = ControllerNetworkGame::_pInstance()->_pCurrentGameRules();
    _pHideWhenOnScreen(rules && rules->_pObjective() == eObjective::FOE);  // a ship in view has its own bar
    if (const Ref<Transform> goal = rules ? rules->FindGoal(*ship) : nullptr)
        _pWorldPositionToPointAt(goal->Position());
}
