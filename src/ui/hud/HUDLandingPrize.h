// On the button that leads ashore: what the treasure there brings. A mere chest is sold later, and shows as a chest.
#pragma once

#include "runtime/core/SceneObject.h"
#include "runtime/interface/Label.h"

class HUDLandingPrize : public Component {
    DESCRIBED(HUDLandingPrize)
public:
    void OnActivation() override;

private:
    static bool LeadsToTreasure();

    // Authored.
    Ref<SceneObject> _goChest, _goGold;
    Ref<Label> _txtGold;
};
