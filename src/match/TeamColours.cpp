/*
 * Looks up a team's colour and lays it on the renderers, interface graphics and particle systems
 * below an object.
 */
#include "match/TeamColours.h"

#include "progression/GameData.h"
#include "progression/eTeamId.h"
#include "runtime/core/SceneObject.h"
#include "runtime/interface/Graphic.h"
#include "runtime/picture/ParticleSystem.h"
#include "runtime/picture/Renderer.h"

// Any negative number counts as no team and is answered without touching the game data.
Colour TeamColour(int team) { return team < 0 ? Colour() : GameData::_pInstance()->GetTeamData(eTeamId(team))._color; }

void WearTeamColour(const SceneObject& object, int team) {
    const Colour colour = TeamColour(team);
    // Takes only red, green and blue from the team: a picture with alpha 0.3 keeps its 0.3.
    const auto dyed = [&](Colour before) { return Colour{colour.r, colour.g, colour.b, before.a}; };
    MaterialValues dye;
    dye.SetColour(Material::Id("_Main"), colour);
    for (Renderer* const renderer : object.GetAllBelow<Renderer>(true)) renderer->SetOverride(dye);
    for (Graphic* const picture : object.GetAllBelow<Graphic>(true)) picture->SetColour(dyed(picture->GetColour()));
    for (ParticleSystem* const particles : object.GetAllBelow<ParticleSystem>(true)) {
        particles->_startColour = dyed(particles->_startColour);
        particles->_endColour = dyed(particles->_endColour);
    }
}
