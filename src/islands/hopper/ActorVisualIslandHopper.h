// How a pirate ashore looks and sounds, and where he is seen on machines that don't move him.
#pragma once

#include "actors/ActorVisualProject.h"
#include "actors/RemoteMotion.h"
#include "actors/SeenPlace.h"
#include "islands/hopper/Footing.h"
#include "islands/hopper/Splash.h"

class ActorDataIslandHopper;
class ActorLogicIslandHopper;
class ActorVisualBoat;
class ControllerIslandHopPrize;
class HopperModelController;
class HopperOverHeadMarker;
class MovementSystemHopper;
class ParticleSystem;

class ActorVisualIslandHopper : public ActorVisualProject {
    DESCRIBED(ActorVisualIslandHopper)
public:
    static constexpr float DIST_TO_TELEPORT_SQRD = 6.25f;  // from there a copy jumps to where it should be
    static constexpr float SPEED_MODEL_SINK = 0.5f, SPEED_MODEL_RAISE = 5;  // metres a second, in quicksand and out
    static constexpr Vec3 POS_LOCAL_SUNK{0, -3, 0};
    static constexpr float TIME_TAKE_OFF = 0.3f;  // seconds

    ActorDataIslandHopper* _pActorDataIslandHopper() const { return _actorDataIslandHopper.Get(); }
    ActorLogicIslandHopper* _pActorLogicIslandHopper() const { return _actorLogicIslandHopper.Get(); }
    ActorVisualBoat* _pActorBoatOwner() const;
    MovementSystemHopper* _pMoveSysHopper() const;
    const Ref<Transform>& _pTransModel() const { return _transModel; }

    bool _pIsLocalActor() const override;
    bool _pIsGrounded() const { return _footing._pIsGround() && _timerTakeOff <= 0; }
    Footing& _pFooting() { return _footing; }
    bool _pHasChest() const;
    bool _pIsCelebrating() const;
    bool _isFlying() const;  // out of the cannon
    Vec3 _pDirMove() const override;
    float _pSpeed() const override;
    Vec3 _pDirOrient() const { return _dirOrient; }
    // Where he is drawn: between two physics steps, and carried by the ground. Cameras look there.
    Vec3 _pPositionSeen() const;

    // What other machines are told comes here, too.
    void OnJumped();
    bool OnMelee();  // false: he is busy
    void OnDeploy(const Ref<Transform>& transFire, Vec3 posStart);
    void OnLandOnIsland();
    void OnWinTreasurePile(const Ref<ControllerIslandHopPrize>& prize);
    void OnReturnToSpawnPoint() { _hasSunken = false; }
    void RandomiseHopper();
    void UpdateName();
    // Each synced step. Other machines go on from there.
    void AddPositionHistoryDelta(Vec3 delta);

    void InitialiseActorVisual() override;
    void ReturnActor() override;
    void OnDeath(bool, int, int) override {}

    void OnCreation() override;
    void EachFrame() override;
    void EachPhysicsStep() override;
    void AfterEachFrame() override;

protected:
    void OnTeleport() override;

private:
    void FindHopperParts();
    void UpdateOrientation();
    void UpdateQuicksand();
    void UpdateChest();
    void PlaceModel();
    void Glide();
    void PlaySound(const char* group, float delay = 0);

    // Authored; all but the first may be missing.
    Ref<Transform> _transModel;
    Ref<SceneObject> _chestScaler;
    Ref<ParticleSystem> _pfxTreasureCollect;
    Ref<HopperOverHeadMarker> _marker;
    Ref<HopperModelController> _modelController;

    Ref<ActorDataIslandHopper> _actorDataIslandHopper;
    Ref<ActorLogicIslandHopper> _actorLogicIslandHopper;
    Footing _footing;
    bool _hasSunken = false;
    Splash _splash;
    Vec3 _sunk;  // how far the model has gone down, or to where it is on its way back
    float _timerMelee = 0;
    float _timerTakeOff = 0;  // seconds; of a copy: he has jumped, but his next place is not known yet
    Vec3 _dirMove, _dirOrient = Vec3::Forward();

    std::unique_ptr<RemoteMotion> _remoteMotion;
    SeenPlace _seen;
};
