// Base of components that play clips.
#pragma once

#include "runtime/core/Component.h"

// Moves on in each frame, after the frame hooks.
class Animated : public Component {
    DESCRIBED(Animated)
public:
    void OnActivation() override;
    void OnDeactivation() override;
    void UseRealTime() { _isInRealTime = true; }  // it goes on while the game's time stands still

protected:
    virtual void Advance(float /*seconds*/) {}
    static bool IsThrough();  // with this frame: what begins now moves on in the next one

private:
    static void AdvanceAll();
    bool _isInRealTime = false;
    static const int _entered;
};
