// A whirl that draws ships in; in its eye they are safe from it. Its clip's end ends it.
#pragma once

#include "runtime/core/Component.h"

class ActorLogicBoat;
class AnimationEventForwarder;

class Env_Tornado : public Component {
    DESCRIBED(Env_Tornado)
public:
    void TryApplyForceToBoat(const Ref<ActorLogicBoat>& ship);
    void TornadoAnim_OnComplete();
    float _pAoeRadiusMin() const { return _aoeRadiusMin; }
    float _pAoeRadiusMax() const { return _aoeRadiusMax; }

    void OnCreation() override;
    void EachFrame() override;

private:
    // Authored.
    float _aoeRadiusMin = 0, _aoeRadiusMax = 0;  // of the eye, and of the whirl
    float _pullVelocity = 0;                     // metres a second for each metre from the middle, at the eye's edge
    Ref<AnimationEventForwarder> _tornadoAnimEventForwarder;
};
