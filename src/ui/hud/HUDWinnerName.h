// Under the ship that the last view of a battle shows: whose it is, when it is not the player's own.
#pragma once

#include "runtime/interface/CanvasGroup.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/RectangleTransform.h"

class HUDWinnerName : public Component {
    DESCRIBED(HUDWinnerName)
public:
    void OnActivation() override { _group->SetAlpha(0); }
    void AfterEachFrame() override;

private:
    // Authored.
    Ref<CanvasGroup> _group;
    Ref<RectangleTransform> _plate;  // as wide as the name needs
    Ref<Label> _name;
};
