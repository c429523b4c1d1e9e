/*
 * Turns a cannon with the player's drag, holding pitch and yaw each within an arc around its
 * default. EachFrame reads the input, and Rotate adds it and applies the limits.
 */
#include "islands/SpawnCanonController.h"

#include "runtime/core/Time.h"
#include "runtime/core/Transform.h"
#include "ui/hud/ScreenSpawnCannon.h"

DESCRIBE(SpawnCanonController, Component, _transCanon, _rotationSpeed, _defualtPitch, _defualtYaw, _pitchArc, _yawArc)

// Angles run from 0 to 360; the arc may lie on both sides of 0.
static float KeepInArc(float angle, float middle, float arc) {
    // With middle 0 and arc 60, an angle of 350 is a difference of -10 and stays; 300 is -60 and
    // is held at -30.
    return middle + Clamp(DeltaAngle(middle, angle), -arc / 2, arc / 2);
}

void SpawnCanonController::Rotate(Vec2 normalisedDirection) {
    if (!_transCanon) return;
    const Vec3 angles = _transCanon->LocalEuler();
    const Vec2 turn = normalisedDirection * _rotationSpeed;
    _transCanon->SetLocalEuler({KeepInArc(angles.x + turn.x, _defualtPitch, _pitchArc),
                                KeepInArc(angles.y + turn.y, _defualtYaw, _yawArc), angles.z});
}

void SpawnCanonController::ResetCanon() {
    if (_transCanon) _transCanon->SetEuler({_defualtPitch, _defualtYaw, _transCanon->Roll()});
}

Vec3 SpawnCanonController::GetNormalisedRotation() const {
    if (!_transCanon) return {0.5f, 0.5f, 0};
    const Vec3 angles = _transCanon->LocalEuler();
    const auto share = [](float angle, float middle, float arc) {
        // With an arc of 60, 15 degrees past the middle gives 0.75.
        return arc > 0 ? Clamp01(DeltaAngle(middle, angle) / arc + 0.5f) : 0.5f;
    };
    return {share(angles.x, _defualtPitch, _pitchArc), share(angles.y, _defualtYaw, _yawArc), 0};
}

void SpawnCanonController::EachFrame() {
    if (!_isEnabled || !ScreenSpawnCannon::_pInstance()) return;
    // Compared with a squared length, so drags shorter than about 0.32 are ignored.
    constexpr float LeastSqrd = 0.1f;
    const Vec2 drag = ScreenSpawnCannon::_pInstance()->_pSimpleInput()._pNormMovementInput();
    // Scaled by the frame's time, so the cannon turns equally fast at different frame rates.
    if (drag.LengthSqr() > LeastSqrd) Rotate(Vec2{-drag.y, drag.x} * (Time::Delta() * FRAMES_A_SECOND));
}
