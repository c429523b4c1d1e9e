// Lets an object jump up in size and settle again.
#pragma once

#include "engine/core/Easing.h"
#include "runtime/core/Component.h"
#include "runtime/core/Event.h"

class ScalePopper : public Component {
    DESCRIBED(ScalePopper)
public:
    using Action = Callback<void()>;

    // Once, with a component that goes when it is over.
    static void Pop(SceneObject& obj, float popScale, float popTime, float unpopTime, Easing::EaseType popEasing,
                    Easing::EaseType unpopEasing, const Action& onEndPop = nullptr);
    // From the beginning if it pops already; those who wait are told at the end of the last.
    void TriggerPop(const Action& onEnd = nullptr);
    void UpdatePop(float dt);

    void OnCreation() override;
    void EachFrame() override;

private:
    float PopFactor();

    float _popScale = 2;                                           // authored: at the peak
    float _popTime = 0, _unpopTime = 0.2f;                         // authored: seconds up to it, and back
    Easing::EaseType _popEasing = Easing::EaseType::EaseInSine;    // authored
    Easing::EaseType _unpopEasing = Easing::EaseType::EaseInSine;  // authored

    Vec3 _baseScale = Vec3::One();
    float _popClock = 0;
    bool _isPopping = false;
    Event<> _onNextPopEnd;
};
