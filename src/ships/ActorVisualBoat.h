// What one sees and hears of a ship, on every machine: model, wake, damage, abilities at work, sinking.
#pragma once

#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "actors/ActorVisualProject.h"
#include "actors/RemoteMotion.h"
#include "progression/Ship.h"
#include "runtime/core/Event.h"
#include "ships/DivingModel.h"

class ActorDataBoat;
class ActorLogicBoat;
class ActorLogicIslandHopper;
class ActorMessagesBoat;
class AudioSource;
class BoatSinker;
class Cannon;
class Cloth;
class Collider;
class ConeFire;
class ControllerDamageIndicators;
class Crew;
class LandingArea;
class GunRecoil;
class HitFlash;
class Outline;
class ParticleSystem;
class ShipLinkConkerPowerUp;
class ShipLinkLifeSteal;
class ShipLinkWeighAnchor;
class Trail;
class Wobbler;
enum class eBoatFlags;
struct CannonBallBirth;

// It lives by the ship's synced flags. Ships of other machines sail on by themselves between two messages. All parts but
// the model and the cones may be missing from a template.
class ActorVisualBoat : public ActorVisualProject {
    DESCRIBED(ActorVisualBoat)
public:
    static constexpr float DIST_TO_TELEPORT_SQRD = 256;  // from there a ship of another machine jumps
    static constexpr float SPEED_SCALE_SLEEPHAT = 4;     // a second
    static constexpr float DIST_BEHIND_SPAWN_TURRET = 3.5f;
    static constexpr float TIME_BETWEEN_COLLISION_AUDIO_MIN = 3;  // seconds
    static constexpr float TIME_BETWEEN_GUSTS = 0.9f;             // of the storm, which hurts all the time
    static constexpr Vec3 SCALE_SLEEPY_HAT{1.7f, 2.1f, 2}, SCALE_ANCHOR{1, 1, 1};

    static inline Event<int, int> _OnAnyBoatChestNumberChange;  // the ship's actor, its chests
    Event<int> _OnBoatChestNumberChange, _OnPlayerBoatChestNumberChange;
    Event<bool> _OnHasFlagChanged, _OnHasSkullChanged, _OnHasCurseChanged, _OnSetCrownVisibilityChanged;

    ActorVisualBoat();
    ~ActorVisualBoat() override;

    // ---- its parts ----

    ActorLogicBoat* _pActorLogicBoat() const { return _actorLogicBoat.Get(); }
    ActorDataBoat* _pActorDataBoat() const { return _actorDataBoat.Get(); }
    ActorMessagesBoat* _pActorMsgsBoat() const { return _actorMsgsBoat.Get(); }
    ActorLogicIslandHopper* _pActorHopper() const { return _actorIslandHopper.Get(); }  // may be none
    const std::vector<Ref<Cannon>>& _pCannons() const { return _cannons; }              // may have gaps
    BoatSinker* _pBoatSinker() const { return _boatSinker.Get(); }
    const Ref<Ship::Skin>& _pCurrentSkin() const { return _currentSkin; }

    // ---- how it is ----

    int _pNetworkIdOfUserInControl() const;
    Vec2 _pForward2D() const;  // x and z
    bool _pIsSinking() const;
    bool _pIsSunk() const;  // and nothing is left to see of it
    bool _pHopperIsActive() const;
    bool _pHasFlag() const { return _hasFlag.is; }
    bool _pHasSkull() const { return _hasSkull.is; }
    bool _pHasCurse() const { return _hasCurse.is; }

    // How far the guns of each side are loaded, 0 to 1. Port: of the whole broadside.
    float _pFireConeFillPort() const { return _port.fill; }
    void _pFireConeFillPort(float fill) { _port.fill = fill; }
    void _pFireConeFillStarboard(float fill) { _starboard.fill = fill; }
    void _pFireConeFillBow(float fill) { _bow.fill = fill; }
    bool _pDidPlayerCannonsRecharge() const { return _didPlayerCannonsRecharge; }  // for the frame in which they did
    void _pDidPlayerCannonsRecharge(bool value) { _didPlayerCannonsRecharge = value; }

    // ---- how it looks ----

    void ApplySkin(int skinIdx);
    void ApplyCrewSails(const Ref<Crew>& crewFront, const Ref<Crew>& crewRear);
    // White round the player's ship, or in its team's colour.
    void ToggleOutline(bool enabled, Colour colour = {});
    Colour _pColours() const { return _colours.value_or(Colour()); }  // whose it is to the player; his own: white
    void OnNewNetworkOwnerSet();
    void SetLocalModelState(bool shown, bool isFiringCannon);  // the player's own ship only
    void SetCrownVisibility(bool visible) { _OnSetCrownVisibilityChanged(visible); }
    void OnTurnedToZombie();

    // Each synced step of the ship. Other machines go on from there.
    void AddPositionHistoryDelta(Vec3 delta);

    // ---- what happens to it ----

    void InitialiseActorVisual() override;
    void TakeDamage(float amount, Vec3 position, Vec3 normal, int damageType, int damagerId) override;
    void SimulateCannonHit();
    void OnCollision();
    void BumpInto(ActorVisualBoat& other);  // the player's ship
    void OnDeath(bool quiet, int damageType, int killerId) override;
    void SinkShip();
    void OnShipSunk();
    void OnRespawn();
    void ReturnActor() override;
    void ClearAllFx();
    void OnHandedOver();  // to another machine: the same, but its player goes on hearing the sea
    void OnBankedChest();
    void OnUsedHealthPack();

    // ---- the pirate who goes ashore ----

    void SendOutIslandHopper();
    void OnHopperCannonSpawnRequest(const Ref<LandingArea>& landingArea, const Ref<Transform>& islandTarget);
    void RecallIslandHopper(bool alive);  // alive: with his chest

    // ---- shots and abilities; targets are told by their actor's id ----

    void HandleCannonBirthData(const std::vector<CannonBallBirth>& births);
    void FireCannon(int index, int type, bool audio);
    void OnEngagedDragonsBreath();
    void OnSirenScream();
    void OnSplinterShotRequest(int idActorTarget);
    void OnAbilityCannonShotRequest(int idActorTarget, eAbility abilityType);
    void OnAbilityBlunderBussFire(int idActorTarget);
    void OnMetorCallRequest(int idActorTarget);
    void OnLifeStealTargetChange(int idActorTarget);  // -1: it ends
    void OnWeighAnchorTargetSet(int idActorTarget);
    void SpawnTurret(bool spawn);
    // What a ship had that this one has sunk: its power-ups' levels, "0|2|…", fly over from there.
    void OnPowerUpConkerGain(Vec3 posOrigin, const std::string& levelData);
    void Jolt(float share);  // hull and sails
    void ClearLinks();       // to other ships

    void OnCreation() override;
    void EachFrame() override;
    void OnDestruction() override;

protected:
    void OnTeleport() override;

private:
    struct FireCone {
        float fill = 0, was = 0;
    };
    struct Marker {
        bool is = false, was = false;
    };
    enum Loop { LOOP_AMBIENCE, LOOP_DIVE, LOOP_SLEEP, LOOP_ROCKOUT, NUM_LOOPS };

    // ActorVisualBoat.cpp
    bool IsHiddenFromOthers() const;
    bool Has(eBoatFlags flag) const;  // while it is afloat in a match
    void UpdateLooks();
    void UpdateVisibility();
    void UpdateFireCones();
    void UpdateFireCone(FireCone& cone, ConeFire* shown, ParticleSystem* burst);
    void UpdateModeMarkers();
    void ShowColours();
    void UpdateFlags();
    void StartAmbience();
    void ReturnHudMarker();
    void ShowLine(std::optional<Colour> colour);
    void ClearTrail();

    // _States
    void UpdateLoopingEffects();
    void UpdateDive();
    void UpdateSleep();
    void UpdateRockOut();
    void UpdateFrozen();
    void UpdateTint();
    void UpdateAnchor();
    void UpdateShove();
    void DyeSails();
    void StartLoop(Loop loop, const std::string& soundGroup, const Ref<Transform>& follow);
    void StopLoop(Loop loop);
    void FollowWithLoops();
    static void Play(const Ref<ParticleSystem>& effect);
    static void Switch(const Ref<ParticleSystem>& effect, bool on);
    static void PlaySound(const std::string& soundGroup, Vec3 place);
    void PlaySoundIfInView(const std::string& soundGroup) const;  // at the ship

    // _Prediction
    void UpdatePrediction();
    void TurnTowardsPrediction(float seconds);

    // _Fate
    void SufferGust();
    void ShowAfloat();
    void UpdateHopperOfOthers();
    void UpdateShopOfOthers();

    // _Abilities
    ActorVisualBoat* FindTarget(int idActorTarget) const;  // none: it can't be aimed at any more
    void UpdateLinks();

    // Authored.
    std::vector<Ref<Cannon>> _cannons;
    Ref<ActorLogicIslandHopper> _actorIslandHopper;
    Ref<Trail> _trail;
    std::vector<Ref<Cloth>> _flags;
    float _flagWindSpeedModifier = 1;
    Colour _coloursOfFoes{0.898f, 0.282f, 0.302f};  // on their flags
    Ref<ParticleSystem> _pfxDamage, _pfxThruster;
    Ref<ConeFire> _coneFirePort, _coneFireStarboard, _coneFireBow;
    Ref<ParticleSystem> _pfxFastAimPort, _pfxFastAimStartboard, _pfxFastAimBow;
    Ref<ParticleSystem> _pfxDiveStartEnd, _pfxDiveLoop, _pfxSleepStartEnd, _pfxSleepLoop, _pfxAsleep;
    Ref<ParticleSystem> _pfxRocking, _pfxDragonBreath, _pfxSirenScream, _pfxPoisonedLoop, _pfxBurnEmLoop,
        _pfxMeteorImpact, _pfxRammed, _pfxBananageddon, _pfxFrozen, _pfxCursed;
    Ref<SceneObject> _goSleepyHat, _goIce, _goAnchor;
    Ref<SceneObject> _goModel;
    Ref<SceneObject> _goIslandShipMarkerBeam;
    float _remoteRotationDampening = 1;
    Ref<BoatSinker> _boatSinker;
    Ref<Transform> _markerDamage;
    Ref<Outline> _vfxOutline;
    Ref<HitFlash> _hitFlash;

    Ref<ActorDataBoat> _actorDataBoat;
    Ref<ActorLogicBoat> _actorLogicBoat;
    Ref<ActorMessagesBoat> _actorMsgsBoat;
    Ref<Wobbler> _wobbler;
    Ref<GunRecoil> _gunRecoil;
    Ref<Ship::Skin> _currentSkin;
    std::unique_ptr<ControllerDamageIndicators> _damageNumbers;

    FireCone _port, _starboard, _bow;
    bool _didPlayerCannonsRecharge = false;
    DivingModel _divingModel;
    Quat _turnLocalModelStart;
    std::array<Ref<AudioSource>, NUM_LOOPS> _loops;
    Marker _hasFlag, _hasSkull, _hasCurse;
    Marker _diving, _tellingTale, _sleeping, _rocking, _frozen;
    bool _isAfloat = true;           // here: flags may come before or after the word of its death
    bool _isFiringCannon = false;    // its pirate: then the model is hidden
    float _timerCollisionAudio = 0;  // seconds until the next thud
    float _timerGust = 0;            // seconds until the storm is felt again
    float _timerSpray = 0;           // and until the sea splashes before a hull that is shoved away

    RemoteMotion _remoteMotion{*this, DIST_TO_TELEPORT_SQRD, MovementHistory(4, 1.5f, 10)};
    float _estimateAngVelocity = 0;                                    // degrees a second
    float _previousAngleDiffFromTarget = 0, _angleDiffFromTarget = 0;  // degrees

    std::unique_ptr<ShipLinkLifeSteal> _shipLinkLifeSteal;
    std::unique_ptr<ShipLinkWeighAnchor> _shipLinkWeighAnchor;
    std::vector<std::unique_ptr<ShipLinkConkerPowerUp>> _shipLinksPowerUp;

    std::array<Ref<Collider>, 16> _collisions;
    float _chestShopTimer = 0;  // seconds beside a shop, with chests
    std::optional<Colour> _ownLine;
    std::optional<Colour> _colours;  // that its flags have got in place of their own
};
