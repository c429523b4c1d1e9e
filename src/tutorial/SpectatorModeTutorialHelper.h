// Shows to who only watches a battle that he can look about.
#pragma once

#include "persistence/ControllerDataReloader.h"
#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

// A finger drags on the steering pad, now and then, until the player has done so once himself.
class SpectatorModeTutorialHelper : public Component, public iReloadableObj {
    DESCRIBED(SpectatorModeTutorialHelper)
public:
    static constexpr const char* KEY_SPMD = "SpecDone";

    void ReloadData() override;
    void OnCreation() override;
    void EachFrame() override;
    void OnDeactivation() override { Show(false); }

private:
    void OnSteered(Vec2 direction);
    void Show(bool on);

    float _waitTime = 5, _showTime = 10;  // authored: seconds before it shows, and until it goes again

    bool _hasShownTut = false, _isShowing = false;
    float _timer = 0;
    bool _defaultDpadState = true;  // whether the pad dims
};
