// Shots of abilities and turrets. Every machine flies its own copy; what they do is done on the machine of the target.
#pragma once

#include "net/pools/ePooledTypeLocal.h"
#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"
#include "ships/shots/Cannon.h"

class ActorVisualBoat;
class AudioSource;
class Trail;

// What both kinds share.
class NetworkCannonBallBase : public Component {
    DESCRIBED(NetworkCannonBallBase)
public:
    static constexpr float SPEED_MOVE = 12.1f,
                           CLAMPED_HEIGHT = 0.8f;  // metres a second; where it is aimed at, above the sea

    eCannonBallType _pType() const { return _type; }
    virtual void StopAndReturn(bool hit, Vec3 pos, bool quiet);

protected:
    void Launch(Vec3 start, Vec3 finish, eCannonBallType type, ActorVisualBoat* owner, bool hasTrail);
    virtual ePooledTypeLocal PoolType() const = 0;

    // Authored: how each type looks.
    Ref<Trail> _trail;
    Ref<SceneObject> _goFireTrail, _goDiscoBall, _goGermBall, _goFireDotBall, _goMeteorBall, _goBirdBall;

    Ref<ActorVisualBoat> _boatOwner;
    eCannonBallType _type = eCannonBallType::NORMAL;
};

// Flies straight on, and is stopped by whoever fired it.
class NetworkCannonBall : public NetworkCannonBallBase {
    DESCRIBED(NetworkCannonBall)
public:
    void SetUpAndGo(Vec3 startPos, Vec3 finishPos, eCannonBallType type, ActorVisualBoat* ownerBoat);

    void EachFrame() override;

protected:
    ePooledTypeLocal PoolType() const override { return ePooledTypeLocal::NETWORK_CANNONBALL; }
};

// Follows its target until it arrives.
class NetworkCannonBallSeeker : public NetworkCannonBallBase {
    DESCRIBED(NetworkCannonBallSeeker)
public:
    static constexpr float RANGE_ARRIVAL = 1;  // metres on each axis

    // The amount is damage, or seconds for what lasts.
    void SetUpAndTrack(Vec3 startPos, eCannonBallType type, int damageType, float damageAmount, ActorVisualBoat* owner,
                       ActorVisualBoat* target);
    void StopAndReturn(bool hit, Vec3 pos, bool quiet) override;
    float _pSpeedMove() const;  // metres a second

    void EachFrame() override;

protected:
    ePooledTypeLocal PoolType() const override { return ePooledTypeLocal::NETWORK_CANNONBALL_SEEKER; }

private:
    void Arrive();

    Ref<ActorVisualBoat> _boatTarget;
    int _damageType = 0;
    float _damageAmount = 0;
    Ref<AudioSource> _audioTravelling;
};
