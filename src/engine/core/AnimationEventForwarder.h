// Turns the animation event "OnComplete" of a clip into one that code can wait for.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Event.h"

class AnimationEventForwarder : public Component {
    DESCRIBED(AnimationEventForwarder)
public:
    Event<> _OnComplete;
    void OnComplete() { _OnComplete(); }
};
