// A ship at work: it sails, turns, fires, runs aground, sinks and comes back.
#pragma once

#include <array>
#include <memory>
#include <string>

#include "progression/eAbility.h"
#include "ships/ActorLogicVessel.h"

class AbilityActive;
class AbilityInGame;
class AbilityPassive;
class ActorDataBoat;
class ActorMessagesBoat;
class ActorVisualBoat;
class BrainBoat;
class ControllerIslandShop;
class ControllerPowerUps;
class PickupBase;
class PickupBoatChest;
class SeaCtfFlagObj;
class Ship;
class TriggerDockForHop;
class TweenScale;
class UserData;
enum class eBoatFlags;
enum class eBoatSides;
enum class eBoostType;
enum class ePowerUp;
struct CannonBallBirth;
struct Reward;

// The machine of its player steps it, a bot's ship that of the host. On the others it only answers from what is synced.
class ActorLogicBoat : public ActorLogicVessel {
    DESCRIBED(ActorLogicBoat)
public:
    static constexpr float HEALTH_FOR_DAMAGE_FLAG = 0.3f;  // share
    static constexpr float WIND_MULTIPLIER_MIN = 0.8f, WIND_MULTIPLIER_MAX = 1.5f;
    static constexpr float SPEED_KNOCKBACK = 15, SPEED_BOOST = 10;                      // metres a second
    static constexpr float TIME_COLLISION_RESOLIVE = 0.5f, TIME_DOT_DAMAGE_MSG = 1.5f;  // seconds
    static constexpr const char* GO_NAME_MARKER_ATTACK_PARENT = "MarkersAttack";

    // Its abilities in the order in which the loadout has them.
    using Passives = std::vector<std::unique_ptr<AbilityPassive>>;
    using Actives = std::vector<std::unique_ptr<AbilityActive>>;

    ActorLogicBoat();
    ~ActorLogicBoat() override;

    // ---- its parts ----

    ActorDataBoat* _pActorDataBoat() const { return _actorDataBoat.Get(); }
    ActorVisualBoat* _pActorVisBoat() const { return _actorVisBoat.Get(); }
    ActorMessagesBoat* _pActorMsgsBoat() const { return _actorMsgsBoat.Get(); }
    BrainBoat* _pBrainBoat() const { return _brainBoat.Get(); }
    ControllerPowerUps* _pPowerUps() const { return _powerUps.get(); }
    Ship* _pShipData() const { return _shipData.Get(); }
    void _pShipData(const Ref<Ship>& value) { _shipData = value; }

    using ActorLogicVessel::_pController;
    void _pController(std::unique_ptr<BoatController> value) override;

    // ---- whose it is, and what it may do ----

    bool _pAssignedToBotUser() const { return _assignedToBotUser; }
    bool _pIsLocalActor() const override;
    bool _pIsTargetable() const override;
    bool _pIsLockedInPlace() const override;
    bool _pIsImmuneToDamage() const override;
    bool _pIsImmuneToWind() const;
    bool _pIsAllowedToFireCannons() const override;
    bool _pIsSufferingDotDamage() const;
    bool _pIsInVisibleToRemotes() const;

    // ---- how it sails ----

    void ApplyBoost() { _voyage.speed = SPEED_BOOST; }

    // Where it is thrown, whatever its captain wants; zero: nowhere. Takes the place on the sea.
    Vec3 _pKnockbackPos() const { return _state.knockbackPos; }
    void _pKnockbackPos(Vec3 value) { _state.knockbackPos = {value.x, 0, value.z}; }
    float _pIceStormSpeedMultiplier() const { return _iceStormSpeedMultiplier; }
    void _pIceStormSpeedMultiplier(float value) { _iceStormSpeedMultiplier = value; }

    bool _pHasIslandCollision() const { return bool(_voyage.coast); }                      // or had it a moment ago
    TriggerDockForHop* _pHoppableIslandTrig() const { return _hoppableIslandTrig.Get(); }  // the last dock it touched
    void ShrinkForIsland();

    // ---- guns ----

    float _pTimeFireCool() const override;
    float _pTimeFireCharge() const override;
    bool RequestFireCannons() override;
    void ShowReloading(float loaded) override;
    void FireRandomHeaveHoCannon(eBoatSides side);  // one red-hot ball
    // Shots that are due: the guns fire when the other machines are told, and the list is empty then.
    std::vector<CannonBallBirth>& _pCannonBallBirths() { return _cannonBallBirths; }

    // ---- abilities and power-ups ----

    const Passives& _pAbilitiesPassive() const { return _abilitiesPassive; }
    void InstantiateAbilitiesFromLoadout(const UserData& user);
    const Actives& _pAbilitiesActive() const { return _abilitiesActive; }
    const Actives& _pAbilitiesBoosts() const { return _abilitiesBoosts; }  // those of every ship
    bool HasAbilityTypeActive(eAbility type) const;
    AbilityInGame* GetAbilityTypeInstance(eAbility type) const;  // or none
    void PickedUpBoost(eBoostType type);
    bool RegisterPowerUp(ePowerUp type, bool collected);  // false: refused

    // ---- chests in the hold ----

    int _pNumChests() const;
    int _pNumChestsLost() const;                                   // when it was sunk last
    float _pTimeToSellChests() const { return _timeToSellChest; }  // seconds, for each
    void BankChest(PickupBase& chest);
    void LoseChest(const PickupBase& chest);  // it lies elsewhere now; the pirate ashore may have had it
    void PickupDummyChests(int quantity);     // worth nothing
    std::vector<Reward> CashInChest();        // the one on top
    std::vector<Reward> CashInChests();
    void ReturnChest();  // to where it was found
    void ReturnChests();
    void DropChests();                        // into the sea
    static void GiveBack(PickupBase& chest);  // to its island, on all machines; what has none goes to the pool

    // ---- what the match wants ----

    bool _pHasFlag() const { return _hasFlag; }
    SeaCtfFlagObj* _pOpponentFlag() const { return _opponentFlag.Get(); }
    void _pOpponentFlag(const Ref<SeaCtfFlagObj>& value) { _opponentFlag = value; }
    void TakeFlag(const Ref<SeaCtfFlagObj>& flag);  // or the skull
    void ReleaseFlag(bool playSound);
    void TurnToZombie();
    void BoatInCaptureZone() { _scoreingInZone = true; }  // each frame
    void AddCaptureScore(int points);                     // where the ship is at home

    // ---- life and death ----

    using ActorLogicProject::_pHealth;
    void _pHealth(float value) override;
    void TakeDamage(float amount, Vec3 position, Vec3 normal, int damagerActorId, bool quiet, int damageType) override;
    void ShowHealing();  // on all machines
    void OnFrozenByPowerUp();
    void OnDeath(bool quiet, int damageType, int killerId) override;
    void RespawnActor() override;
    void OnRespawn();  // at its place of start, at once
    void TeleportToSpawn();
    using ActorLogicProject::Teleport;
    void Teleport(Vec3 position, Vec3 forward) override;
    void Teleport(Vec3 position, Quat rotation) override;

    void InitialiseActor() override;
    void OnNewNetworkOwnerSet(int idNetworkUser) override;
    void OnActorHungUpInPool() override;
    void OnTakenOver();  // by this machine, from a host that was lost

    void OnCreation() override;
    void EachFrame() override;
    void AfterEachFrame() override;

protected:
    void CreateBrainForActorTypeClass() override;
    void CreateAttackMarkers() override;
    void DisposeOfActorObject() override;

private:
    // ActorLogicBoat.cpp
    void UpdateCaptureZone();
    void UpdateFlags();
    void UpdateStatusTimers();
    void UpdateSyncedValues();
    void UpdateCarriedFlag();

    // _Movement
    void UpdateMovement();
    bool IsThrown();
    float WindMultiplier() const;
    void SyncMotion();

    // _Collisions
    void UpdateCollisions();
    void PushApart(ActorLogicBoat& other);
    bool TouchTrigger(SceneObject& trigger);
    void SellAt(ControllerIslandShop& shop);
    Routine ShowRewards(std::vector<Reward> rewards);
    void TouchIsland();
    void SailRoundIsland();
    void UpdateBoundary();
    static bool DoesBoundaryHurt();
    void SufferOutside();
    void HoldWithin(float radius);

    // _Weapons
    int _pGunsInReserve() const override;  // for power-ups
    void Fire(const CannonFireRequest& due) override;
    void AddAbility(eAbility type, Actives& actives);
    void UpdateAbilities();

    // _Chests
    void OnChestsBanked();
    void OnChestsGone();
    std::vector<Reward> RewardFor(int chests, int multiplier) const;
    void Drop(PickupBase& chest, Vec3 place);
    Vec3 PlaceForChest() const;
    static bool CheckPositionForLandCollision(Vec3 position, float offsetHeight);

    // _Life
    void OnHitBy(ActorLogicBoat& damager, bool isBlow);
    void Suffer(eBoatFlags state, float& timer, float seconds);
    int DotDamager() const;
    void UpdateDotDamage();
    void EndWhatLasts();

    // Authored.
    float _timeToSellChest = 1, _timeBeforeBoundaryPain = 2;  // seconds
    Ref<PickupBoatChest> _dummyChestPickup;                   // none: the ship takes no chests that are worth nothing

    Ref<ActorDataBoat> _actorDataBoat;
    Ref<ActorVisualBoat> _actorVisBoat;
    Ref<ActorMessagesBoat> _actorMsgsBoat;
    Ref<BrainBoat> _brainBoat;
    Ref<Ship> _shipData;
    Ref<TweenScale> _tweenIslandScale;
    std::unique_ptr<ControllerPowerUps> _powerUps;
    bool _assignedToBotUser = false;

    float _iceStormSpeedMultiplier = 1;

    // What happens to it at the moment. It ends with each life.
    struct State {
        Vec3 knockbackPos;
        float frozenTimer = 0, timerRockout = 0, timerMedicine = 0, timerBurnDot = 0;  // seconds left
        float timerDotDamage = 0;  // seconds since the last damage by fire and bananas
        int numberBananageddons = 0, actorIdBananas = -1, actorIdDotDamageCredit = -1;
        float chestShopTimer = 0, timeOutsideBoundary = 0;  // seconds
    } _state;

    std::array<Ref<Collider>, 5> _collisions;
    Ref<TriggerDockForHop> _hoppableIslandTrig;

    std::vector<CannonBallBirth> _cannonBallBirths;
    Passives _abilitiesPassive;
    Actives _abilitiesActive, _abilitiesBoosts;
    uint32_t _abilityTypes = 0;  // of all these, a bit for each

    std::vector<Ref<PickupBase>> _chests;  // on its owner's machine only
    int _numChestsLost = 0;                // there, too
    Ref<SeaCtfFlagObj> _opponentFlag;
    bool _hasFlag = false;
    float _skullSpeedModifier = 1, _skullSpeedTime = 0;
    bool _scoreingInZone = false;
    float _zoneTimer = 1;
};
