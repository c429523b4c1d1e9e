/*
 * Each frame of active play passes the flag target of ControllerCTF to HUDPointer and sets the
 * icon; otherwise both stay as they were.
 */
#include "ui/hud/HUDFlagPointer.h"

#include "engine/core/ViewExtensions.h"
#include "match/ControllerCTF.h"
#include "ships/SeaMatch.h"

DESCRIBE(HUDFlagPointer, HUDPointer, _spriteRedFlag, _spriteBlueFlag, _imgIcon)

void HUDFlagPointer::EachFrame() {
    const Ref<ControllerCTF> flags = ControllerCTF::_pInstance();
    if (!flags || !SeaMatch::_pGamePlayActive()) return;
    _pWorldPositionToPointAt(flags->GetFlagPointerTarget());
    SetTeamFlag(flags->_pOpposingTeam());
}
void HUDFlagPointer::SetTeamFlag(int team) {
    // Team 0 is red, any other blue.
    if (_imgIcon) Extensions::SetSpriteIfChanged(*_imgIcon, team == 0 ? _spriteRedFlag : _spriteBlueFlag);
}
