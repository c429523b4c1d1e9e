#include "ui/hud/HUDFlagPointer.h"

#include "engine/core/ViewExtensions.h"
#include "match/ControllerCTF.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/SeaMatch.h"

DESCRIBE(HUDFlagPointer, HUDPointer, _spriteRedFlag, _spriteBlueFlag, _spriteHome, _imgIcon, _imgBadge, _colourAtHome,
         _colourAway)

void HUDFlagPointer::EachFrame() {
    const Ref<ControllerCTF> flags = ControllerCTF::_pInstance();
    if (!flags || !SeaMatch::_pGamePlayActive()) return;
    const ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat();
    if (_imgIcon && !_imgBadge && ship && ship->_pHasFlag()) Extensions::SetSpriteIfChanged(*_imgIcon, _spriteHome);
    else SetTeamFlag(_imgBadge ? flags->_pPlayersTeam() : flags->_pOpposingTeam());
    if (!_imgBadge) return _pWorldPositionToPointAt(flags->GetFlagPointerTarget());
    _pWorldPositionToPointAt(flags->GetFlagPosition(flags->_pPlayersTeam())->Position());
    _imgBadge->SetColour(IsOwnFlagAway() ? _colourAway : _colourAtHome);
}

bool HUDFlagPointer::IsOwnFlagAway() {
    const Ref<ControllerCTF>& flags = ControllerCTF::_pInstance();
    return flags && flags->OurFlagIsNotAtHomePos(flags->_pPlayersTeam());
}

void HUDFlagPointer::SetTeamFlag(int team) {
    if (_imgIcon) Extensions::SetSpriteIfChanged(*_imgIcon, team == 0 ? _spriteRedFlag : _spriteBlueFlag);
}
