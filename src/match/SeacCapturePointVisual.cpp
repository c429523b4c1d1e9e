/*
 * Gives the object the colour of the team that holds the capture point, and changes it only when
 * the holder changes.
 */
#include "match/SeacCapturePointVisual.h"

#include "match/SeaCapturePoint.h"
#include "match/TeamColours.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/ParticleSystem.h"

DESCRIBE(SeacCapturePointVisual, Component, _capturePoint, _flareFX)

void SeacCapturePointVisual::EachFrame() {
    if (!_capturePoint) return;
    if (_capturePoint->_pOccupyingTeam() != _team) Show(_capturePoint->_pOccupyingTeam());
    // Starts the flare again whenever it has run out while a team holds the point.
    if (_team >= 0 && _flareFX && !_flareFX->IsPlaying()) _flareFX->Play();
}

void SeacCapturePointVisual::Show(int team) {
    _team = team;
    WearTeamColour(Object(), team);
}
