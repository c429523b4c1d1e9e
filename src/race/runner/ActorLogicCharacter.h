// Who runs the race on foot: a body on a ball that rolls over the track and all that moves on it.
#pragma once

#include <optional>

#include "actors/ActorLogicProject.h"
#include "islands/hopper/Footing.h"
#include "runtime/physics/Body.h"

class ActorDataCharacter;
class ActorMessagesCharacter;
class ActorVisualCharacter;
class BrainCharacter;
class CharacterController;
class CharacterFoot;
class Checkpoint;

// His owner's machine moves him by physics; on the others he follows what it tells. He waits at the start until the race
// has run for his delay.
class ActorLogicCharacter : public ActorLogicProject {
    DESCRIBED(ActorLogicCharacter)
public:
    static constexpr float KILL_FLOOR_DIST_FROM_TRACK = 25;  // metres below it: he is lost
    static constexpr const char *TAG = "Character", *LAYER = "IRPlayer";

    Event<ActorLogicCharacter&> _OnCurrentRacePosChanged;

    // ---- his parts ----

    ActorDataCharacter* _pActorDataCharacter() const { return _actorDataCharacter.Get(); }
    ActorVisualCharacter* _pActorVisCharacter() const { return _actorVisCharacter.Get(); }
    ActorMessagesCharacter* _pActorMsgsCharacter() const { return _actorMsgsCharacter.Get(); }
    BrainCharacter* _pBrainCharacter() const { return _brainCharacter.Get(); }
    CharacterController* _pInput() const { return _input.Get(); }
    Body* _pTorsoRigidbody() const { return _torsoRigidbody.Get(); }
    const Footing& _pFooting() const { return _footing; }

    // ---- how he is ----

    bool _pIsTargetable() const override { return true; }
    bool _pIsGrounded() const { return _isGrounded; }
    float _pSpawnDelayCountDown() const { return _spawnDelayCountDown; }  // seconds of the race
    bool _pHasStarted() const { return _spawnDelayCountDown <= 0; }
    bool _pHasFinished() const { return _hasFinished; }
    int _pCurrentRacePos() const { return _currentRacePos; }  // 1: the first; -1: he has none yet
    void _pCurrentRacePos(int place);
    const Ref<Checkpoint>& _pLastCheckpoint() const { return _lastCheckpoint; }
    void _pLastCheckpoint(const Ref<Checkpoint>& checkpoint) { _lastCheckpoint = checkpoint; }
    void _pIsKinematic(bool kinematic);  // moved by code, not by physics
    bool _pFootInUse() const;
    float _pFootSpeed() const;  // metres a second that he wants to run

    // ---- before the race ----

    void BankInitialPosition();  // here he begins again after a fall
    void SetUpForCannonSpawn(float delaySeconds);

    // ---- what happens to him ----

    void OnReachedCheckpoint(const Ref<Checkpoint>& checkpoint) { _pLastCheckpoint(checkpoint); }
    void RespawnAtLastCheckpoint();
    void SetFinished();
    void Spring(float height);  // metres
    void AddForce(Vec3 force, ForceMode mode);
    void Translate(Vec3 delta) { _carried += delta; }  // by what carries him
    void SetVelocity(Vec3 velocity);
    void SetVelocityY(float speed);

    void InitialiseActor() override;
    void OnDeath(bool quiet, int damageType, int killerId) override;
    void TakeDamage(float amount, Vec3 position, Vec3 normal, int damagerActorId, bool quiet, int damageType) override;
    using ActorLogicProject::Teleport;
    void Teleport(Vec3 position, Vec3 forward) override;
    void Teleport(Vec3 position, Quat rotation) override;
    void OnActorHungUpInPool() override;
    void OnNewNetworkOwnerSet(int idNetworkUser) override;

    void OnCreation() override;
    void EachFrame() override;
    void EachPhysicsStep() override;
    void OnDestruction() override;

protected:
    void CreateBrainForActorTypeClass() override;

private:
    void FindCharacterParts();
    void TakeInput();
    void ConfigureFoot(bool forUse);

    void Run();
    void Steer();
    void TurnTo(float yaw);
    void SteerInAir();
    void Jump();
    void StartJump();
    void TakeOff();
    void TellOfJump();
    void Fall();
    void FollowGround();
    bool BeginSteepSlope();
    std::optional<float> HeightOfStepAhead() const;
    void KeepApart();
    void BeCarried();
    void UpdateKillFloor();

    // Authored. The foot lies below him while it is not in use.
    Ref<Body> _torsoRigidbody;
    Ref<CharacterFoot> _foot;
    Ref<CharacterController> _input;

    Ref<BrainCharacter> _brainCharacter;
    Ref<ActorDataCharacter> _actorDataCharacter;
    Ref<ActorVisualCharacter> _actorVisCharacter;
    Ref<ActorMessagesCharacter> _actorMsgsCharacter;

    bool _isGrounded = false, _hasFinished = false;
    int _currentRacePos = -1;
    float _spawnDelayCountDown = 0;
    float _jumpVelocityMin = 0;                      // metres a second
    bool _isJumping = false;                         // the button is still held
    float _timeJumping = 0, _maxJumpUpDuration = 0;  // seconds
    Footing _footing;
    bool _isOnFoot = false;  // he stays on the ground as far as it goes
    float _timeInAir = 0;    // seconds since he took off
    Vec3 _carried;           // metres, since the last physics step
    Vec3 _initialPosition;
    Ref<Checkpoint> _lastCheckpoint;
};
