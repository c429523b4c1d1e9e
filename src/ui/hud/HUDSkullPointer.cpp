#include "ui/hud/HUDSkullPointer.h"

#include "match/ControllerNetworkGame.h"
#include "match/ControllerSkullHunt.h"

DESCRIBE(HUDSkullPointer, HUDPointer)

void HUDSkullPointer::EachFrame() {
    const Ref<ControllerSkullHunt> hunt = ControllerSkullHunt::_pInstance();
    if (hunt && ControllerNetworkGame::_pGamePlayActive()) _pWorldPositionToPointAt(hunt->GetSkullPosition());
}
