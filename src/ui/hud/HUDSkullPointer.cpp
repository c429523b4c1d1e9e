/*
 * Copies the skull's position into the pointer during active play; otherwise the last one stays.
 */
#include "ui/hud/HUDSkullPointer.h"

#include "match/ControllerSkullHunt.h"
#include "ships/SeaMatch.h"

DESCRIBE(HUDSkullPointer, HUDPointer)

void HUDSkullPointer::EachFrame() {
    const Ref<ControllerSkullHunt> hunt = ControllerSkullHunt::_pInstance();
    if (hunt && SeaMatch::_pGamePlayActive()) _pWorldPositionToPointAt(hunt->GetSkullPosition());
}
