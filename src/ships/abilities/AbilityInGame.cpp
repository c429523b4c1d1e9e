/*
 * Builds a ship's ability from its type and runs the clock of those that are used. A table picks
 * the class, and the catalogue entry supplies the durations. Activate loads the active timer, Tick
 * counts it down, Deactivate swaps it for the cooldown timer, and Tick counts that down in turn.
 * The owner must be set before anything runs, since _pValidToRun gates activation and ticking
 * alike.
 */
#include "ships/abilities/AbilityInGame.h"

#include "progression/Ability.h"
#include "progression/GameData.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/SeaMatch.h"
#include "ships/abilities/Abilities.h"
#include "ships/pickups/ControllerPowerUps.h"

// ---- which there are ----

namespace {

// Gives all classes one function signature, so that the table can hold plain pointers. T must
// derive from AbilityInGame and be constructible from the entry.
template <class T>
std::unique_ptr<AbilityInGame> Make(const Ref<Ability>& data) {
    return std::make_unique<T>(data);
}

struct Kind {
    eAbility type;
    std::unique_ptr<AbilityInGame> (*make)(const Ref<Ability>&);
};
// A type without a row here yields no ability at all, so a new one needs its row.
constexpr Kind KINDS[] = {{eAbility::BATTEN_DOWN, Make<AbilityBattenDown>},
                          {eAbility::HEAVE_HO, Make<AbilityHeaveHo>},
                          {eAbility::LET_LOOSE, Make<AbilityLetLoose>},
                          {eAbility::SHIP_SHAPE, Make<AbilityShipShape>},
                          {eAbility::REINFORCE_HULL, Make<AbilityReinforceHull>},
                          {eAbility::AGAINST_THE_WIND, Make<AbilityPassive>},  // these three are asked for by the ship
                          {eAbility::NO_PREY_NO_PAY, Make<AbilityPassive>},
                          {eAbility::SAIL_HO, Make<AbilityPassive>},
                          {eAbility::DIVE_DIVE_DIVE, Make<AbilityDiveDiveDive>},
                          {eAbility::TELL_TALE, Make<AbilityActive>},  // these two as well, while they are active
                          {eAbility::BANANAGEDDON, Make<AbilityActive>},
                          {eAbility::SOUND_WAVES, Make<AbilityTargeted>},
                          {eAbility::DRAGONS_BREATH, Make<AbilityDragonsBreath>},
                          {eAbility::BLUNDERBUSS, Make<AbilityTargeted>},
                          {eAbility::BAD_MEDICINE, Make<AbilityTargeted>},
                          {eAbility::BURN_EM, Make<AbilityTargeted>},
                          {eAbility::METEOR_SHOWER, Make<AbilityTargeted>},
                          {eAbility::SIREN_SCREAM, Make<AbilitySirenScream>},
                          {eAbility::LIFESTEAL, Make<AbilityLifeSteal>},
                          {eAbility::WEIGH_ANCHOR, Make<AbilityWeighAnchor>},
                          {eAbility::TURRET, Make<AbilityTurret>}};

}  // namespace

std::unique_ptr<AbilityInGame> AbilityInGame::InstantiateAbilityInstanceByType(eAbility type) {
    const auto kind = std::ranges::find(KINDS, type, &Kind::type);
    // Without GameData the ability is still built, but with a null entry: its type is then NONE
    // and _pValidToRun stays false.
    if (kind != std::end(KINDS))
        return kind->make(GameData::_pInstance() ? GameData::_pInstance()->GetAbilityDataByInternalId(type) : nullptr);
    Log::Warning("AbilityInGame - ability type unknown on instantate request: " + ToText(type));
    return nullptr;
}

// ---- all abilities ----

AbilityInGame::AbilityInGame(const Ref<Ability>& data) : _data(data), _type(data ? data->_pType() : eAbility::NONE) {}
AbilityInGame::~AbilityInGame() = default;
void AbilityInGame::_pActorBoatOwner(ActorLogicBoat* value) { _actorBoatOwner = value; }

// The null tests come first because the rest dereferences the ship. A ship simulated on another
// machine fails here too, so Tick keeps its timers at zero.
bool AbilityInGame::_pValidToRun() const {
    const ActorLogicBoat* const ship = _actorBoatOwner.Get();
    return _data && ship && ship->_pIsInUse() && ship->_pIsAlive() && ship->_pIsLocalActor() &&
           !ship->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::DOCKED_WITH_ISLAND) && SeaMatch::_pGamePlayActive();
}

// ---- those that are used ----

AbilityActive::AbilityActive(const Ref<Ability>& data) : AbilityInGame(data) {
    if (!data) return;
    _timeActive = data->_pTimeActive();
    _timeCoolDown = data->_pTimeCoolDown();
}

// _pValidToRun must precede the lock test, as it proves that the owner exists. Being active
// already doesn't prevent activation; the caller has to ask _pIsActive if that matters.
bool AbilityActive::_pCanActivate() const {
    return !_pIsCoolingDown() && _pValidToRun() && !_actorBoatOwner->_pIsLockedInPlace();
}

const ControllerPowerUps* AbilityActive::RankedPowerUps() const {
    const bool isRanked = SeaMatch::_pGameMode() == eGameModes::RANKED_MODE;
    return isRanked && _actorBoatOwner ? _actorBoatOwner->_pPowerUps() : nullptr;
}
float AbilityActive::_pTimeCoolDown() const {
    const ControllerPowerUps* const powerUps = RankedPowerUps();
    return _timeCoolDown * (powerUps ? powerUps->_pAbilityCooldownMultiplier() : 1);
}
// Measured against the catalogue's time, without the ranked multiplier: with 10 s and a multiplier
// of 0.8 it starts at 0.8. The clamp holds a multiplier above 1, or a timer just below zero,
// within 0 to 1.
float AbilityActive::_pTimeCooldownNorm() const {
    return _timeCoolDown > 0 ? Clamp01(_timerCoolDown / _timeCoolDown) : 0;
}

bool AbilityActive::Activate() {
    if (!_pCanActivate()) return false;
    _timerActive = _pTimeActive();
    // An ability with no active time goes straight to its cooldown, and still counts as activated.
    if (_timerActive <= 0) Deactivate();
    return true;
}
void AbilityActive::Deactivate() {
    _timerCoolDown = _pTimeCoolDown();
    _timerActive = 0;
}

void AbilityActive::UpdateActive() {
    // The ship's time scale stretches the wait: at 0.5, a 4 s ability lasts 8 s.
    _timerActive -= Time::Delta() * _actorBoatOwner->_pTimeScale();
    if (!_pValidToRun() || _timerActive <= 0) Deactivate();
}
void AbilityActive::UpdateCoolDown() { _timerCoolDown -= Time::Delta() * _actorBoatOwner->_pTimeScale(); }

void AbilityActive::Tick() {
    if (!_pValidToRun()) {
        // Has to come before the zeroing, which would make _pIsActive false and skip it. The
        // cooldown that Deactivate starts is then wiped as well.
        if (_pIsActive()) Deactivate();  // what it has begun ends
        _timerActive = _timerCoolDown = 0;
        return;
    }
    if (_pIsActive()) UpdateActive();
    else if (_pIsCoolingDown()) UpdateCoolDown();
    const bool canActivate = !_pIsCoolingDown() && !_actorBoatOwner->_pIsLockedInPlace();
    // The exchange stores this frame's state and returns the last one, so the event fires once on
    // the change to ready. Release from a lock counts as such a change; the end of the active time
    // doesn't, unless there is no cooldown.
    if (!std::exchange(_couldActivatePrevFrame, canActivate) && canActivate) _OnCanActivate(*this);
}
