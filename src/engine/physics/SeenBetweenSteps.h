// On a model below what moves in physics steps: it is drawn between the last two, or it would tremble.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class SeenBetweenSteps : public Component {
    DESCRIBED(SeenBetweenSteps)
public:
    void OnActivation() override { EachPhysicsStep(); }
    void EachPhysicsStep() override;
    void AfterEachFrame() override;

private:
    Vec3 _place;  // of its parent, before the last step
    Quat _rotation;
};
