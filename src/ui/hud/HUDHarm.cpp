/*
 * Looks a harm up in the catalogue, shows its icon, and centres plate and name together as one
 * row.
 */
#include "ui/hud/HUDHarm.h"

#include "progression/Harm.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(HUDHarm, Component, _picture, _plate, _name)

void HUDHarm::Tell(eHarm type) {
    const Harm& harm = HarmCatalogue::Of(type);
    Object().SetActive(bool(harm._icon));
    if (!harm._icon) return;
    _picture->SetSprite(harm._icon);
    if (!_name || !_plate) return;
    constexpr float Gap = 14;  // units
    const std::string name = harm._pNameLocalised();
    _name->SetText(name);
    // A plate 100 wide with a text of 60 goes to -37 and the name to 57. An empty name cancels the
    // gap, so the plate stands at 0.
    const float picture = _plate->Size().x + Gap, text = name.empty() ? -Gap : _name->TextSize().x;
    _plate->SetLocalPosition({-(text + Gap) / 2, 0, 0});
    _name->transform().SetLocalPosition({picture / 2, 0, 0});
}
