// A ball that rolls down an island, and takes pirates along.
#pragma once

#include <functional>
#include <string>

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class ActorLogicIslandHopper;
class SphereCollider;
class Transform;

class ObstacleBall : public Component {
    DESCRIBED(ObstacleBall)
public:
    static constexpr float MAX_LIFETIME = 30;   // seconds
    static constexpr float MIN_TIME_AUDIO = 1;  // seconds from one thud to the next

    float _pRadius();  // metres

    void EachFrame() override;
    void OnCollisionStarted(const Contact& contact) override;

protected:
    void Push(const Ref<ActorLogicIslandHopper>& hopper, Vec3 from) const;  // up or along, never down

private:
    void PlayImpact();

    // Authored.
    float _forceOnHopperCollision = 5;  // impulse
    std::string _impactAudioGroupName;
    bool _playAudioOnAnyCollision = false;  // or only when it hits a pirate

    float _timerLife = 0, _timerAudio = 0;  // seconds
    Ref<SphereCollider> _collider;
};

// It blows up at whatever it touches first.
class ObstacleBallFire : public ObstacleBall {
    DESCRIBED(ObstacleBallFire)
public:
    void OnCollisionStarted(const Contact& contact) override;

private:
    float _explodeRadius = 2;  // authored: metres
};

// Takes a ball out of a chute, at a speed that is asked in each step. From its end on it rolls by itself.
Routine PushOut(Ref<ObstacleBall> ball, Ref<Transform> from, Ref<Transform> to, std::function<float()> speed);
