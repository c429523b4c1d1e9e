// The ground below somebody on two feet.
#pragma once

#include <optional>

#include "runtime/core/Maths.h"
#include "runtime/core/Referable.h"

class Transform;

// It is felt with several rays, so that nobody falls into a crack or slips off a beam. They begin within the body: all that
// is lower than the collider counts as ground, steps as high as a knee, too. Who stands on it can ask how far it has moved.
class Footing {
public:
    static constexpr float FROM = 0.85f;      // metres above the feet
    static constexpr float REACH = 0.25f;     // metres below them
    static constexpr float STEEPEST = 0.62f;  // the upward part of a normal: about 52 degrees
    static constexpr float WIDTH = 0.19f;     // metres from the middle to the toes

    static constexpr float FASTEST = 0.5f;  // metres in a physics step: what moves farther leaves him behind

    void Feel(Vec3 feet);
    static std::optional<float> GroundBelow(Vec3 feet);  // also far below, down to 6 metres
    // Who glides from one news to the next would fall or run into the ground. He was so high in the frame before.
    static Vec3 OutOfGround(Vec3 feet, float heightBefore);
    void StandOn(float height);  // held there by something that is no ground
    void Forget() { *this = {}; }

    bool _pIsGround() const { return _isGround; }  // there is some within reach
    float _pHeight() const { return _height; }     // where the feet stand
    Vec3 _pNormal() const { return _normal; }
    const Transform* _pGround() const { return _ground.Get(); }  // what they stand on, or none

    // How far the ground has moved since it was felt, at the feet; and how far it has turned, in degrees.
    Vec3 Drift() const;
    float Turn() const;

private:
    bool _isGround = false;
    float _height = 0;
    Vec3 _normal = Vec3::Up();
    Ref<Transform> _ground;
    Vec3 _place, _placeOnGround;  // the same point in the world then, and as the ground sees it
    float _yaw = 0;
};
