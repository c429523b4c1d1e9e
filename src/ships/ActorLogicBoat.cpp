/*
 * Steps one ship through a frame and answers what it may do at the moment. On the machine that
 * steps the ship, its controller is ticked first, then it acts (guns, abilities, sailing,
 * collisions), and after that the outcome is turned into flags and synced values for the other
 * machines. Elsewhere a living ship gets no further than its power-up timers, and its state is
 * read from the flags of the data part. The timers in _state and those flags belong together: a
 * timer that runs out here takes its flag down.
 */
#include "ships/ActorLogicBoat.h"

#include "actors/MatchDisplay.h"
#include "engine/core/TimePrint.h"
#include "islands/TriggerDockForHop.h"
#include "net/UserData.h"
#include "presentation/screens/TweenScale.h"
#include "progression/Ability.h"
#include "progression/GameData.h"
#include "progression/Ship.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Collider.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/BoatController_Human.h"
#include "ships/SeaMatch.h"
#include "ships/abilities/AbilityInGame.h"
#include "ships/captains/BrainBoat.h"
#include "ships/pickups/ControllerPowerUps.h"
#include "ships/pickups/PickupBoat.h"
#include "ships/shots/Cannon.h"

DESCRIBE(ActorLogicBoat, ActorLogicVessel, _timeToSellChest, _timeBeforeBoundaryPain, _dummyChestPickup)

ActorLogicBoat::ActorLogicBoat() = default;
// Defined here because the header merely declares the classes of power-ups and abilities that its
// unique_ptrs own, and deleting them needs the full definitions.
ActorLogicBoat::~ActorLogicBoat() = default;

void ActorLogicBoat::ShowHealing() {
    if (_actorVisBoat) _actorVisBoat->OnUsedHealthPack();
    if (_actorMsgsBoat) _actorMsgsBoat->RegisterSyncableDataChange(int(eSyncDataBoat::USED_HEALTH_PACK), true);
}

// ---- whose it is, and what it may do ----

bool ActorLogicBoat::_pIsLocalActor() const {
    // The host steps a bot's ship whatever user the data part holds. For the rest, the user in the
    // data part must also be the one in control, so the ship is not local while the two ids
    // differ.
    if (_assignedToBotUser && SeaMatch::_pIsHost()) return true;
    const UserData* const user = _actorDataBoat ? _actorDataBoat->_pUserData() : nullptr;
    return user && user->_pUserId() == _networkIdOfUserControlling && user->_pIsLocalClient();
}

bool ActorLogicBoat::_pIsTargetable() const {
    // Two flags are tested in one go: 1024 for docked and 8192 for diving make 9216, and a ship
    // that has just one of them already gives a value other than 0.
    return !_actorDataBoat->CheckFlagBoat(eBoatFlags::DOCKED_WITH_ISLAND | eBoatFlags::DIVING) &&
           !SeaMatch::_pTreasureIslandRising();
}
bool ActorLogicBoat::_pIsLockedInPlace() const {
    // The freeze is read from its timer, which holds at once; the FROZEN flag follows later in the
    // frame, in UpdateFlags.
    return _state.frozenTimer > 0 ||
           _actorDataBoat->CheckFlagBoat(eBoatFlags::DOCKED_WITH_ISLAND | eBoatFlags::ASLEEP |
                                         eBoatFlags::ROCKING_OUT) ||
           SeaMatch::_pTreasureIslandRising() || SeaMatch::_pBoatsLockedInCurrentRules();
}
// A ball that is still in the air sinks no winner.
bool ActorLogicBoat::_pIsImmuneToDamage() const {
    return !SeaMatch::_pGamePlayActive() || SeaMatch::_pIsDecided() || !_pIsTargetable();
}
bool ActorLogicBoat::_pIsImmuneToWind() const {
    return _pIsInVisibleToRemotes() || HasAbilityTypeActive(eAbility::AGAINST_THE_WIND);
}
bool ActorLogicBoat::_pIsAllowedToFireCannons() const { return !_pIsLockedInPlace() && !_pIsInVisibleToRemotes(); }
// Bananas or fire may go on while the ship is docked or dives, but they don't count as suffering
// until the immunity ends.
bool ActorLogicBoat::_pIsSufferingDotDamage() const {
    return (_state.numberBananageddons > 0 || _actorDataBoat->CheckFlagBoat(eBoatFlags::BURNING_DOT)) &&
           !_pIsImmuneToDamage();
}
bool ActorLogicBoat::_pIsInVisibleToRemotes() const { return _actorDataBoat->CheckFlagBoat(eBoatFlags::DIVING); }

void ActorLogicBoat::_pController(std::unique_ptr<BoatController> value) {
    ActorLogicVessel::_pController(std::move(value));
    // The argument is empty after the move, so the new controller is asked for through the getter.
    // Without a controller the cast gives null and the marker goes off.
    const bool isHand = dynamic_cast<BoatController_Human*>(_pController());
    _actorDataBoat->SetFlagBoat(eBoatFlags::SHOW_DIRECTION_MARKER, isHand);
}

void ActorLogicBoat::ShrinkForIsland() {
    if (!_tweenIslandScale) return;
    _tweenIslandScale->SetEnabled(false);  // it begins anew
    _tweenIslandScale->SetEnabled(true);
    _tweenIslandScale->Play();
}

// ---- hooks ----

void ActorLogicBoat::OnCreation() {
    ActorLogicProject::OnCreation();
    _actorVisBoat = Object().Get<ActorVisualBoat>();
    // The data part must exist, since the methods here use it without a test; the visuals and the
    // tween may be missing.
    _actorDataBoat = Object().Get<ActorDataBoat>();
    _actorMsgsBoat = Object().Get<ActorMessagesBoat>();
    _tweenIslandScale = Object().Get<TweenScale>();
    if (_actorVisBoat) FindCannons(_actorVisBoat->_pCannons());
}

void ActorLogicBoat::EachFrame() {
    ActorLogicProject::EachFrame();
    if (!_pIsAlive()) return;
    if (_powerUps) _powerUps->UpdateTimers();
    if (!_pIsLocalActor()) return;

    // Comes before all that acts, so that what the controller wants now counts in this same frame.
    if (_pController()) _pController()->Tick();
    if (_state.frozenTimer > 0) _state.frozenTimer -= Time::Delta() * _timeScale;
    _state.numberBananageddons = _actorDataBoat->AreWeInRangeOfABananageddon(_state.actorIdBananas);
    UpdateCaptureZone();

    UpdateFireRequests();
    UpdateAbilities();
    UpdateMovement();
    UpdateCollisions();
    UpdateBoundary();
    UpdateDotDamage();

    // Must follow UpdateAbilities and the rest of the steps, or the other machines would be told
    // the state of the frame before.
    UpdateFlags();
    UpdateStatusTimers();
    UpdateSyncedValues();
    UpdateCarriedFlag();
}

void ActorLogicBoat::AfterEachFrame() {
    ActorLogicProject::AfterEachFrame();
    const Vec3 position = _pPosition();
    // Keeps the ship at sea level whatever moved it in the frame, on all machines and also when it
    // is dead. The place is written just when the height is off.
    if (position.y != 0) _pPosition({position.x, 0, position.z});
}

// ---- what each frame does beside sailing and fighting ----

void ActorLogicBoat::UpdateCaptureZone() {
    // Reading the mark clears it, so BoatInCaptureZone has to be called anew for each frame that
    // shall count. Outside the zone the timer pauses and keeps its value.
    if (!std::exchange(_scoreingInZone, false)) return;
    _zoneTimer -= Time::Delta();
    if (_zoneTimer > 0) return;
    // The timer starts at 1, so the first points come after one second in the zone and the next
    // ones every 5: seven seconds inside give points at 1 and at 6, which makes 4.
    _zoneTimer = 5;
    AddCaptureScore(2);
}

void ActorLogicBoat::AddCaptureScore(int points) {
    if (_actorMsgsBoat && _pIsLocalActor()) _actorMsgsBoat->_pCaptureSync(_actorMsgsBoat->_pCaptureSync() + points);
}

void ActorLogicBoat::UpdateFlags() {
    static constexpr std::pair<eBoatFlags, eAbility> ABILITIES[] = {
        {eBoatFlags::HULL_REINFORCED, eAbility::REINFORCE_HULL},  {eBoatFlags::PASSIVE_HEALING, eAbility::SHIP_SHAPE},
        {eBoatFlags::IMMUNE_TO_WIND, eAbility::AGAINST_THE_WIND}, {eBoatFlags::SPEED_BOOST, eAbility::HEAVE_HO},
        {eBoatFlags::FAST_LOCK_ON, eAbility::NO_PREY_NO_PAY},     {eBoatFlags::DIVING, eAbility::DIVE_DIVE_DIVE},
        {eBoatFlags::TELLING_TALL_TALE, eAbility::TELL_TALE},     {eBoatFlags::BANANAGEDDON, eAbility::BANANAGEDDON}};
    ActorDataBoat& data = *_actorDataBoat;
    // Reckoned anew each frame from the abilities, so setting one of these flags elsewhere lasts
    // no longer than until here. Flags such as DOCKED_WITH_ISLAND or IS_ZOMBIE are left alone.
    for (const auto& [flag, ability] : ABILITIES) data.SetFlagBoat(flag, HasAbilityTypeActive(ability));
    data.SetFlagBoat(eBoatFlags::HAS_INPUT_DIRECTION, _pController() && _pController()->_pHasActiveInput());
    data.SetFlagBoat(eBoatFlags::ASLEEP, data.AreWeInRangeOfATallTale());
    data.SetFlagBoat(eBoatFlags::DAMAGED, _pHealthNormalised() <= HEALTH_FOR_DAMAGE_FLAG);
    data.SetFlagBoat(eBoatFlags::FROZEN, _state.frozenTimer > 0);
}

void ActorLogicBoat::UpdateStatusTimers() {
    // The pairs hold references, so the countdown below changes the timers in _state itself, even
    // though the pairs are const.
    const std::pair<float&, eBoatFlags> states[] = {{_state.timerRockout, eBoatFlags::ROCKING_OUT},
                                                    {_state.timerMedicine, eBoatFlags::TAKEN_MEDICINE},
                                                    {_state.timerBurnDot, eBoatFlags::BURNING_DOT}};
    for (const auto& [timer, flag] : states) {
        // A timer at rest is skipped, so its flag is cleared once, in the frame in which it runs
        // out: 0.01 left less a frame of 0.016 gives -0.006, the flag goes, and the next frame
        // passes it by.
        if (timer <= 0) continue;
        timer -= Time::Delta() * _timeScale;
        if (timer <= 0) _actorDataBoat->SetFlagBoat(flag, false);
    }
}

void ActorLogicBoat::UpdateSyncedValues() {
    SyncMotion();
    // These change seldom: the one message that tells it may be lost, and others come later.
    if (_actorMsgsBoat) {
        using enum eSyncDataBoat;
        for (const eSyncDataBoat type : {SKULL_TIME, COINS, FLAGS_CAPTURED, CAPTURE_SYNC, CHESTS})
            _actorMsgsBoat->RegisterSyncableDataChange(int(type), false);
        // Too often, and it would undo for a moment what another machine has just done to the ship.
        constexpr double Apart = 1.5;  // seconds
        // True in the frame that crosses a multiple of 1.5 seconds: from 2.99 to 3.01 the whole
        // part of the quotient goes from 1 to 2. A long frame that crosses several still tells it
        // once.
        if (int64_t(Time::Now() / Apart) != int64_t((Time::Now() - Time::Delta()) / Apart))
            _actorMsgsBoat->RegisterSyncableDataChange(int(HEALTH), false);
        if (_powerUps && _powerUps->_pHasAnyPowerUps())
            _actorMsgsBoat->RegisterSyncableDataChange(int(POWERUPS), false);
    }
    if (_cannonBallBirths.empty()) return;
    // The list must stay filled here, because the shots in it are needed when the message is made.
    if (_pIsNetworkedActor())
        return _actorMsgsBoat->RegisterSyncableDataChange(int(eSyncDataBoat::CANNON_BALL_BIRTH), true);
    // Without a network no message will fire the guns, so it is done here at once and the list is
    // emptied by hand.
    if (_actorVisBoat) _actorVisBoat->HandleCannonBirthData(_cannonBallBirths);
    _cannonBallBirths.clear();
}

void ActorLogicBoat::UpdateCarriedFlag() {
    if (!_hasFlag) {
        // Each new carrying starts at full speed and from zero seconds; the synced skull time is
        // not reset and adds up over all of them.
        _skullSpeedModifier = 1;
        _skullSpeedTime = 0;
        return;
    }
    if (_actorMsgsBoat) {
        _actorMsgsBoat->_pSkullTimeSync(_actorMsgsBoat->_pSkullTimeSync() + Time::Delta());
        if (_pIsPlayer())
            MatchDisplay::Get()->_pHuntScore(PrintMinutesAndSeconds(RoundHalfEven(_actorMsgsBoat->_pSkullTimeSync())));
    }
    const SeaRules* const rules = SeaMatch::_pRules();
    _skullSpeedTime += Time::Delta();
    _skullSpeedModifier = rules ? rules->SpeedOfCarrier(_skullSpeedTime) : 1;
}
