// Shows the way to the place that the rules send the player's ship to.
#pragma once

#include "runtime/interface/Image.h"
#include "ui/hud/HUDPointer.h"

class HUDGoalPointer : public HUDPointer {
    DESCRIBED(HUDGoalPointer)
public:
    void EachFrame() override;

private:
    // Authored.
    Ref<Image> _imgIcon, _imgBadge;
};
