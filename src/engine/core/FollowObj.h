// Stays at a fixed offset from its target; the rotation is its own.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Transform.h"

class FollowObj : public Component {
    DESCRIBED(FollowObj)
public:
    void BeforeFirstFrame() override;
    void EachFrame() override;

private:
    Ref<Transform> _target;
    Vec3 _offset;                // from here to the target
    bool _isStartOffset = true;  // keeps the offset that it has at its start
};
