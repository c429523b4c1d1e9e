#include "match/SeacCapturePointVisual.h"

#include "match/SeaCapturePoint.h"
#include "match/TeamColours.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/ParticleSystem.h"
#include "ships/SeaMatch.h"

DESCRIBE(SeacCapturePointVisual, Component, _capturePoint, _flareFX)

// After the match it keeps the colour that the results have given it.
void SeacCapturePointVisual::EachFrame() {
    if (!SeaMatch::_pGamePlayActive() || !_capturePoint || _capturePoint->_pOccupyingTeam() == _team) return;
    Show(_capturePoint->_pOccupyingTeam());
    if (_team >= 0 && _flareFX) _flareFX->Play();
}

void SeacCapturePointVisual::Show(int team) {
    _team = team;
    WearTeamColour(Object(), team);
}
