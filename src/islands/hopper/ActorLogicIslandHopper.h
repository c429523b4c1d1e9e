// The pirate whom a ship fires onto an island: he runs, jumps and fights there, and comes back aboard.
#pragma once

#include "actors/ActorLogicProject.h"
#include "islands/hopper/Footing.h"

class ActorDataIslandHopper;
class ActorVisualBoat;
class ActorVisualIslandHopper;
class BrainHopper;
class CharacterController;
class Checkpoint;
class ControllerIslandHop;
class PickupBase;

// Authored below his ship, which switches him off until he goes ashore. The machine that owns the ship moves him; on the
// others he follows what the ship tells.
//
// His collider begins above his knees: Footing carries him over all that is lower.
class ActorLogicIslandHopper : public ActorLogicProject {
    DESCRIBED(ActorLogicIslandHopper)
public:
    static constexpr float MIN_TIME_BETWEEN_MELEE = 2;  // seconds, by key
    static constexpr const char *TAG = "IslandHopper", *LAYER = "IRPlayer";
    static constexpr float SPEED_MULTIPLIER_SLOW = 0.45f, SPEED_MULTIPLIER_GROUND = 1, SPEED_MULTIPLIER_AIR = 1;
    static constexpr float TIME_JUMP_DEBUMP = 0.1f;                      // seconds from one jump to the next
    static constexpr float KILLFLOOR_SAFETY_Y = -5;                      // from there on he has fallen off the island
    static constexpr float FORCE_CONTACT = 20, FORCE_CONTACT_SMALL = 5;  // off walls, in the air; metres a second²

    // ---- his parts and his ship ----

    ActorDataIslandHopper* _pActorDataIslandHopper() const { return _actorDataIslandHopper.Get(); }
    ActorVisualIslandHopper* _pActorVisIslandHopper() const { return _actorVisIslandHopper.Get(); }
    ActorVisualBoat* _pActorBoatOwner() const { return _actorBoatOwner.Get(); }
    void _pActorBoatOwner(const Ref<ActorVisualBoat>& ship);
    BrainHopper* _pBrainHopper() const { return _brainHopper.Get(); }  // none: he has no mind of his own
    CharacterController* _pInput() const { return _input.Get(); }      // none aboard, and on other machines

    // ---- how he is ----

    bool _pIsTargetable() const override { return true; }
    bool _pShouldUpdateLogic() const override { return _pIsLocalActor(); }
    bool _pIsLocalActor() const override;
    bool _pIsPlayer() const override;
    using ActorLogicProject::_pIsPlayer;
    int _pNetworkIdOfUserInControl() const override;
    using ActorLogicProject::_pNetworkIdOfUserInControl;
    bool _pIsGrounded() const;
    bool _pCanJump() const;
    float _pJumpDuration() const { return _jumpDuration; }  // seconds
    bool _pIsKinematic() const;
    void _pIsKinematic(bool kinematic);  // moved by code, not by physics
    bool _pHasChest() const;
    bool _pShouldMoveSlow() const;
    bool _pIsCelebrating() const;
    bool _pIsImmuneToDamage() const override { return _pIsCelebrating(); }
    float _pSpeedActual() const { return _speedActual; }  // metres a second over the ground
    bool _pIsStanding() const { return _isStanding; }
    Vec3 _pCarried() const { return _carried; }  // by the ground, in this physics step

    const Ref<PickupBase>& _pPickupChest() const { return _pickupChest; }  // that he carries
    void _pPickupChest(const Ref<PickupBase>& chest);
    void LoseChest();
    const Ref<ControllerIslandHop>& _pControllerIsland() const { return _currentIsland; }
    void _pControllerIsland(const Ref<ControllerIslandHop>& island);
    const Ref<Checkpoint>& _pLastCheckpoint() const { return _lastCheckpoint; }
    void _pLastCheckpoint(const Ref<Checkpoint>& checkpoint);
    std::string _pWpMapNameId() const;  // under which name islands have maps for him

    // ---- what he does ----

    // Ashore: with a place to be fired from he flies, else he is there.
    void DeployHopper(const Ref<Transform>& transFire, Vec3 posStart);
    void RecallToShip(bool alive);  // alive: with his chest, else it is back on its island
    void ReturnToSpawn();           // to the last checkpoint, or where he landed
    void OnLandOnIsland(Vec3 landingPos);
    void OnMeleeHit(Vec3 posOrigin);
    // In deep water or sand: he begins anew or is aboard again. The player sees it covered; false: the cover of his last
    // fall still leaves.
    bool OnLost();
    void StartJump();
    void OnJumpPressed();
    void SetOnIceParameters(bool onIce);
    void OnReachedCheckpoint(const Ref<Checkpoint>& checkpoint) { _pLastCheckpoint(checkpoint); }

    void InitialiseActor() override;
    void OnDeath(bool quiet, int damageType, int killerId) override;
    using ActorLogicProject::Teleport;
    // A metre above that place.
    void Teleport(Vec3 position, Vec3 forward) override;
    void Teleport(Vec3 position, Quat rotation) override;
    void StopAllMovement() override;

    // Who shows the player's pirate takes the camera only while nothing else has it.
    static bool _pIsCameraFree();

    void OnCreation() override;
    void EachFrame() override;
    void EachPhysicsStep() override;
    void OnCollisionStayed(const Contact& contact) override;

protected:
    void CreateBrainForActorTypeClass() override;
    void FindReferenceVelocityAndSpeed() override;

private:
    void FindHopperParts();
    void TakeInput();
    void DropInput();
    void DropChest();
    void BeginAnew();

    void Steer();
    void Slide(Vec2 stick);
    void Jump();
    bool _pIsRising() const;  // pushed harder than he weighs
    void Walk();
    void MindGround(const Footing& footing, Vec3 place);
    void HelpOutOfClefts(Footing& footing, Vec3& place);
    void StandOn(const Footing& ground, Vec3& place, Vec3& velocity);
    Vec3 AlongWalls(Vec3 step) const;
    void UpdateGlobalKillFloor();

    Ref<BrainHopper> _brainHopper;
    Ref<CharacterController> _input;
    Ref<ActorDataIslandHopper> _actorDataIslandHopper;
    Ref<ActorVisualIslandHopper> _actorVisIslandHopper;
    Ref<ActorVisualBoat> _actorBoatOwner;

    bool _hasSunken = false;  // his fall has been seen to
    float _speedActual = 0, _speedDesired = 0;
    float _playerMeleeCoolDown = 0, _jumpDeBump = 0, _jumpDuration = 0;  // seconds
    float _timeOffGround = 0;                                            // seconds
    float _timeHeld = 0;      // seconds of these: something that is no ground keeps him from falling
    float _heightBefore = 0;  // in the last physics step
    Vec3 _lastGround;         // where he stood last
    bool _isStanding = false;
    Vec3 _carried;
    std::vector<Vec3> _walls;  // that he touched in the last step: their normals, level

    Ref<PickupBase> _pickupChest;
    Ref<ControllerIslandHop> _currentIsland;
    Vec3 _islandSpawnPosition;
    Quat _islandSpawnRotation;
    Ref<Checkpoint> _lastCheckpoint;
};
