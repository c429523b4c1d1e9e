// The shade over a button of the battle while the player's ship is held, asleep or under water, so that it would do nothing.
#pragma once

#include "runtime/interface/CanvasGroup.h"

class HUDUnavailable : public Component {
    DESCRIBED(HUDUnavailable)
public:
    static constexpr float FADE_DURATION = 0.12f;  // seconds

    void EachFrame() override;

private:
    bool IsShownByFinger() const;

    // Authored.
    Ref<CanvasGroup> _shade;
    bool _isForCannons = false;  // else for what the crew does
};
