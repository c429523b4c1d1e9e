#include "match/SeacCapturePointVisual.h"

#include "match/SeaCapturePoint.h"
#include "progression/GameData.h"
#include "runtime/core/SceneObject.h"
#include "runtime/interface/Image.h"
#include "runtime/picture/MeshRenderer.h"
#include "runtime/picture/ParticleSystem.h"

DESCRIBE(SeacCapturePointVisual, Component, _capturePoint, _zone, _flareFX)

void SeacCapturePointVisual::EachFrame() {
    if (!_capturePoint || _capturePoint->_pOccupyingTeam() == _team) return;
    Show(_capturePoint->_pOccupyingTeam());
    if (_team >= 0 && _flareFX) _flareFX->Play();
}

void SeacCapturePointVisual::Show(int team) {
    _team = team;
    const Colour colour = team < 0 ? Colour() : GameData::_pInstance()->GetTeamData(eTeamId(team))._color;
    MaterialValues dye;
    dye.SetColour(Material::Id("_Main"), colour);
    for (MeshRenderer* const renderer : Object().GetAllBelow<MeshRenderer>(true)) renderer->SetOverride(dye);
    if (_zone) _zone->SetColour({colour.r, colour.g, colour.b, _zone->GetColour().a});
    if (_flareFX) _flareFX->_startColour = colour;
}
