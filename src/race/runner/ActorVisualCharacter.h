// How a runner looks, where he is on the track, and where he is seen on machines that don't move him.
#pragma once

#include <optional>

#include "actors/ActorVisualProject.h"
#include "actors/RemoteMotion.h"
#include "actors/SeenPlace.h"
#include "islands/hopper/Splash.h"
#include "race/TrackDataCollector.h"

class ActorDataCharacter;
class ActorLogicCharacter;
class ActorMessagesCharacter;
class HopperModelController;
class KeptInView;
class ParticleSystem;
class StateMachine;

class ActorVisualCharacter : public ActorVisualProject {
    DESCRIBED(ActorVisualCharacter)
public:
    static constexpr float DIST_TO_TELEPORT_SQRD = 100;  // from there a copy jumps to where it should be

    ActorDataCharacter* _pActorDataCharacter() const { return _actorDataCharacter.Get(); }
    ActorLogicCharacter* _pActorLogicCharacter() const { return _actorLogicCharacter.Get(); }
    ActorMessagesCharacter* _pActorMsgsCharacter() const { return _actorMsgsCharacter.Get(); }

    // ---- where he is on the track; without one the answers are neutral ----

    void SetUpTrackData();  // when he is given to somebody
    TrackDataCollector* _pTrackData() { return _trackData ? &*_trackData : nullptr; }
    float _pDistTrackSplineNorm() const;  // how far he is, 0 to 1
    Vec3 _pPosLookAhead() const;          // where the track leads him

    // ---- what other machines tell ----

    void OnJumped();
    // Each synced step, the own machine's, too.
    void AddPositionHistoryDelta(Vec3 place, Vec3 delta);

    void KnowUser();  // whether he is the player's from now on
    Vec3 _pVelocity() const override;

    void InitialiseActorVisual() override;
    void ReturnActor() override;

    void OnCreation() override;
    void EachFrame() override;
    void EachPhysicsStep() override;
    void AfterEachFrame() override;

protected:
    void OnTeleport() override;
    void UpdateInCameraView() override;

private:
    void FindCharacterParts();
    void Glide();
    void TellAnimator();
    void RaiseDust();
    Vec3 Foresee(Vec3 place, Vec3 velocity, float seconds, float ahead);
    float HeightAt(Vec3 goal, Vec3 place, float rise, float seconds, float ahead);

    // Authored; all may be missing.
    Ref<Transform> _transModel;
    Ref<StateMachine> _animator;
    Ref<HopperModelController> _modelController;
    Ref<KeptInView> _keptInView;             // only the player's own: what stands before him thins out
    Ref<ParticleSystem> _pfxDust, _pfxPuff;  // while he runs fast, and when he lands

    Ref<ActorDataCharacter> _actorDataCharacter;
    Ref<ActorLogicCharacter> _actorLogicCharacter;
    Ref<ActorMessagesCharacter> _actorMsgsCharacter;
    std::optional<TrackDataCollector> _trackData;
    std::optional<RemoteMotion> _remoteMotion;
    double _timeTold = 0;                    // when the last news came
    float _yawBefore = 0, _speedBefore = 0;  // as it said
    bool _takesOff = false;                  // and he has jumped since
    bool _wasGrounded = true;
    SeenPlace _seen;
    Splash _splash;
};
