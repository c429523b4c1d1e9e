/*
 * Writes a stat's name and value where there are labels for them, and spreads the value over the
 * pips.
 */
#include "ui/frontend/StatDisplay.h"

#include "presentation/localisation/LocalisationHelper.h"
#include "progression/eStat.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(StatDisplay, Component, _txtName, _txtValue, _gosPips)

void StatDisplay::SetUp(eStat stat, float value) {
    if (_txtName) _txtName->SetText(LocalisationHelper::GetLocalisedStatString(stat));
    if (_txtValue) _txtValue->SetText(Format("{0:n1}", value));
    for (size_t i = 0; i < _gosPips.size(); ++i) {
        // With 2.4 and four pips the fills are 1, 1, 0.4 and 0, and the fourth is hidden.
        const float fill = Clamp01(value - float(i));
        _gosPips[i]->Object().SetActive(fill > 0);
        _gosPips[i]->SetFill(fill);
    }
}
