// On the button that leads ashore: what the treasure there brings. A mere chest is sold later, and shows as a chest. In a
// fight, and shortly before the storm, the button is there, but doesn't call.
#pragma once

#include "runtime/core/SceneObject.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"

class HUDLandingPrize : public Component {
    DESCRIBED(HUDLandingPrize)
public:
    void OnActivation() override;
    void EachFrame() override;

private:
    static bool LeadsToTreasure();
    static bool IsInvited();
    void Call(bool on) const;

    // Authored.
    Ref<SceneObject> _goChest, _goGold;
    Ref<Label> _txtGold;
    Ref<SceneObject> _goCall;           // words
    Ref<Image> _plate;                  // of the button
    Ref<Sprite> _calling, _notCalling;  // on it
};
