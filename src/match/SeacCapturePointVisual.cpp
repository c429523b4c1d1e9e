#include "match/SeacCapturePointVisual.h"

#include "engine/core/Extensions.h"
#include "match/SeaCapturePoint.h"
#include "match/TeamColours.h"
#include "runtime/core/SceneObject.h"
#include "runtime/interface/Image.h"
#include "runtime/picture/ParticleSystem.h"
#include "ships/SeaMatch.h"

DESCRIBE(SeacCapturePointVisual, Component, _capturePoint, _flareFX, _challengersRing)

// After the match it keeps the colour that the results have given it.
void SeacCapturePointVisual::EachFrame() {
    ShowChallenger();
    if (!SeaMatch::_pGamePlayActive() || !_capturePoint || _capturePoint->_pOccupyingTeam() == _team) return;
    Show(_capturePoint->_pOccupyingTeam());
    if (_team >= 0 && _flareFX) _flareFX->Play();
}

void SeacCapturePointVisual::Show(int team) {
    _team = team;
    WearTeamColour(Object(), team);
}

void SeacCapturePointVisual::ShowChallenger() const {
    if (!_challengersRing || !_capturePoint) return;
    const int team = _capturePoint->_pChallenger();
    Extensions::SetActiveIfChanged(_challengersRing->Object(), team >= 0 && SeaMatch::_pGamePlayActive());
    WearTeamColour(_challengersRing->Object(), team);
    _challengersRing->SetFill(_capturePoint->_pChallengersShare());
}
