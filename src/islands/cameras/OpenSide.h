// Swings the camera round a pirate to a side from which no rock hides him, and keeps it there while that is so.
#pragma once

#include <array>

#include "runtime/core/Maths.h"

class OpenSide {
public:
    void Begin() { _time = -1; }
    Vec3 Swing(Vec3 head, Vec3 eye);  // from where it would look; returns from where it does

private:
    static constexpr int SIDES = 24;
    static constexpr float STEP = 360.f / SIDES;

    static std::array<bool, SIDES> Look(Vec3 head, Vec3 way);
    float Goal(const std::array<bool, SIDES>& isOpen, float wanted) const;

    float _side = 0, _speed = 0;  // degrees, a second
    double _time = -1;            // of the last frame
};
