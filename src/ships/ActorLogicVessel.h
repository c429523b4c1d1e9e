// What sails, runs aground and fires as ships do: the ships of players and bots, and the ghost ship.
#pragma once

#include <memory>
#include <vector>

#include "actors/ActorLogicProject.h"

class AvoidableBase;
class AvoidableIsland;
class BoatController;
class Cannon;
struct CannonFireRequest;

class ActorLogicVessel : public ActorLogicProject {
    DESCRIBED(ActorLogicVessel)
public:
    static constexpr float MAX_DELAY_INTRA_CANNON_FIRE =
        0.1f;  // seconds between the first gun of a broadside and the last
    static constexpr float ANG_VEL_DAMPING = 10;
    static constexpr float ROLL_AMOUNT = 0.012f, ROLL_ANGLE_MAX = 30;  // degrees

    ActorLogicVessel();
    ~ActorLogicVessel() override;

    // None for ships that other machines steer.
    BoatController* _pController() const { return _controller.get(); }
    virtual void _pController(std::unique_ptr<BoatController> value);

    // ---- how it sails ----

    float _pSpeed() const override { return _voyage.speed; }
    Vec3 _pVelocity() const override { return _pForward() * _voyage.speed; }
    Vec3 _pDirMove() const override { return _pForward(); }
    void StopMovement() { _voyage.speed = 0; }

    // ---- guns ----

    virtual bool _pIsAllowedToFireCannons() const = 0;
    virtual float _pTimeFireCool() const = 0;        // seconds between broadsides
    virtual float _pTimeFireCharge() const = 0;      // seconds in the sights before one
    virtual bool RequestFireCannons();               // a broadside to both sides
    virtual void ShowReloading(float /*loaded*/) {}  // 0 to 1

protected:
    float Sail(float speedWanted);  // metres a second; answers how far it has come
    // The angle is that from its course to where it heads.
    void Turn(float angle);

    // Whoever runs aground sails some way along the ring of points round the island. False: there is none.
    bool BeginWayRound(const AvoidableIsland& island, float seconds);
    // In place of this frame's way ahead, or of a share of it. Outwards: how much it keeps off the coast.
    void SailAlongCoast(const AvoidableIsland& island, float speed, float outwards, float turnSpeed, float share = 1);

    void FindCannons(const std::vector<Ref<Cannon>>& cannons);
    virtual int _pGunsInReserve() const { return 0; }  // each side's last ones, which stay silent
    void UpdateFireRequests();
    virtual void Fire(const CannonFireRequest& due) = 0;

    // What it is in the middle of. Each life begins without any of it.
    struct Voyage {
        float speed = 0;            // metres a second
        float angularVelocity = 0;  // degrees a second
        Ref<AvoidableBase> island;  // it has run aground there
        float timeRoundIsland = 0;  // seconds left of the way round it
        Ref<AvoidableBase> coast;   // that it touches, or did a moment ago
        float shareAlongCoast = 0;  // of its way
        std::vector<CannonFireRequest> fireRequests;
    } _voyage;

    std::vector<Ref<Cannon>> _cannonsPort, _cannonsStarboard;

private:
    std::unique_ptr<BoatController> _controller;
    bool _collCw = false;  // clockwise round the island
    int _collIndex = -1;   // the point of its ring to sail to
};
