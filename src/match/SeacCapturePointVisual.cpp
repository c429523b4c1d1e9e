#include "match/SeacCapturePointVisual.h"

#include "match/SeaCapturePoint.h"
#include "progression/GameData.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/MeshRenderer.h"
#include "runtime/picture/ParticleSystem.h"

DESCRIBE(SeacCapturePointVisual, Component, _capturePoint, _particlFx, _flareFX)

void SeacCapturePointVisual::EachFrame() {
    if (!_capturePoint || _capturePoint->_pOccupyingTeam() == _team) return;
    Show(_capturePoint->_pOccupyingTeam());
    if (_team >= 0 && _flareFX) _flareFX->Play();
}

Colour SeacCapturePointVisual::ColourOf(int team) {
    return team < 0 ? Colour() : GameData::_pInstance()->GetTeamData(eTeamId(team))._color;
}

void SeacCapturePointVisual::Show(int team) {
    _team = team;
    const Colour colour = ColourOf(team);
    MaterialValues dye;
    dye.SetColour(Material::Id("_Main"), colour);
    for (MeshRenderer* const renderer : Object().GetAllBelow<MeshRenderer>(true)) renderer->SetOverride(dye);
    for (const Ref<ParticleSystem>& effect : _particlFx) {
        effect->_startColour = {colour.r, colour.g, colour.b, effect->_startColour.a};
        effect->_endColour = {colour.r, colour.g, colour.b, effect->_endColour.a};
    }
}
