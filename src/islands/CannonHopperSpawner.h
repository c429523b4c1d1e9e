// The cannon that fires the player's pirate from his ship onto an island.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class ActorLogicIslandHopper;
class ActorVisualBoat;
class ClipPlayer;
class LandingArea;
class ParticleSystem;
class SpawnCanonController;
class StateMachine;

enum class eSpawnCannonState {
    WHOOSH = 0,  // the camera swoops down to it
    AIMING = 1,  // the player aims; it fires by itself
    NONE = 2
};

// Out of a pool, for one shot. Its animation raises it and holds it up until it has fired. It stands over the ship, whose
// model makes way meanwhile, and keeps level.
class CannonHopperSpawner : public Component {
    DESCRIBED(CannonHopperSpawner)
public:
    static constexpr float AUTO_FIRE_TIME = 1;  // seconds of aiming

    static inline bool _isPlayerUsingSpawner = false;

    // On an object that is still inactive. Without a landing area he comes down at the target.
    void SetUpAndGo(ActorVisualBoat& ship, const Ref<Transform>& target, const Ref<LandingArea>& area,
                    ActorLogicIslandHopper& hopper);
    void FireHopper();

    // ---- by its animation ----

    void OnAnimTrigStart();
    void OnAnimTrigSpawn();
    void OnAnimTrigEnd();

    void OnCreation() override;
    void EachFrame() override;
    void OnDestruction() override;

private:
    bool IsLost() const;
    void GiveUp();
    void FinishLaunch();
    void ReturnToPool();
    void ShowShip(bool shown);
    void Follow();
    void Swoop();
    void Aim();
    void LookAlong();
    Vec3 LandingPlace() const;
    Ref<Transform> _pTransSpawn() const;

    // Authored.
    Ref<Transform> _transSpawn;  // where he leaves the barrel; the own place when none
    Ref<ParticleSystem> _pfxRaise, _pfxFireDefault, _fireFx;
    float _yOffset = 2;                 // metres over the ship's place
    Ref<Transform> _cameraPosition;     // while he aims
    Ref<SceneObject> _transCannonView;  // shown while he aims; the camera looks along it
    Ref<ClipPlayer> _cannonRecoil;
    Ref<SpawnCanonController> _cannonController;

    bool _inUse = false;
    eSpawnCannonState _currentState = eSpawnCannonState::NONE;
    float _timer = 0;  // seconds of aiming
    bool _isRaised = false;
    Ref<StateMachine> _anims;
    Ref<ActorVisualBoat> _boatOwner;
    Ref<Transform> _transIslandTarget;
    Ref<LandingArea> _landingArea;
    Ref<ActorLogicIslandHopper> _islandHopper;
};
