// Lets a creature swim round and round, from point to point. Its clip makes it dart now and then.
#pragma once

#include <vector>

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class SharkPath : public Component {
    DESCRIBED(SharkPath)
public:
    void GetNewTarget();
    void ChangeSpeed(bool speedUp);  // a dart, or its end

    float _pAnimationSpeedScale() const { return _animationSpeedScale; }
    void _pAnimationSpeedScale(float value) { _animationSpeedScale = value; }

    void BeforeFirstFrame() override;
    void EachFrame() override;

private:
    static constexpr float RANGE_ARRIVAL = 5, BURST = 10, ANGLE_ARRIVAL = 0.5f;

    void Turn();
    void SlowDown();

    // Authored.
    std::vector<Ref<Transform>> movePoints;  // at least two; it turns as they do
    Ref<SceneObject> animal;
    float speed = 0, rotationSpeed = 0;  // metres and degrees a second

    float defaultSpeed = 0;
    size_t currentIndex = 0;  // of the point after the one it heads for
    Vec3 newPosition;
    Quat newRotation, nextRot;  // that it turns to, and after that
    bool turning = false, slowdown = false;
    float _animationSpeedScale = 1;
};
