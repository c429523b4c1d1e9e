// The barrel that the player aims before his pirate is fired from it.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

// It turns within two arcs, each round a middle. Pitch: below 0 the barrel points upwards.
class SpawnCanonController : public Component {
    DESCRIBED(SpawnCanonController)
public:
    static constexpr float FRAMES_A_SECOND = 60;  // that its speed is meant for; slower machines turn it as fast

    void EnableCanon() { _isEnabled = true; }  // it follows the player's finger
    void DisableCanon() { _isEnabled = false; }
    bool _pIsEnabled() const { return _isEnabled; }

    void Rotate(Vec2 normalisedDirection);  // pitch and yaw, -1 to 1 each: by such a frame's worth
    void ResetCanon();
    Vec3 GetNormalisedRotation() const;  // pitch and yaw as shares of their arcs, 0 to 1

    void EachFrame() override;

private:
    // Authored; degrees.
    Ref<Transform> _transCanon;
    float _rotationSpeed = 1;  // such a frame
    float _defualtPitch = 0, _defualtYaw = 0;
    float _pitchArc = 40, _yawArc = 40;

    bool _isEnabled = false;
};
