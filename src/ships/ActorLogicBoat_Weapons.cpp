// Guns, abilities and power-ups.
#include "net/UserData.h"
#include "presentation/audio/HapticManager.h"
#include "progression/GameData.h"
#include "runtime/core/Random.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/abilities/AbilityInGame.h"
#include "ships/pickups/ControllerPowerUps.h"
#include "ships/pickups/PickupBoat.h"
#include "ships/shots/Cannon.h"

// ---- guns ----

float ActorLogicBoat::_pTimeFireCool() const { return _actorDataBoat ? _actorDataBoat->_pTimeFireCool() : 0; }
float ActorLogicBoat::_pTimeFireCharge() const { return _actorDataBoat ? _actorDataBoat->_pTimeFireCharge() : 0; }

bool ActorLogicBoat::RequestFireCannons() {
    // Just the buzz for the player's finger; the base class queues the shots.
    if (_pIsPlayer()) HapticManager::DoHaptic(eHapticType::MEDIUM_IMPACT);
    return ActorLogicVessel::RequestFireCannons();
}
int ActorLogicBoat::_pGunsInReserve() const {
    // RequestFireCannons leaves this many guns silent at the end of each side. If LEVEL_MAX were
    // 3, a ship with 1 additional cannon would hold back 2, so of 5 guns a side the first 3 fire.
    return ControllerPowerUps::LEVEL_MAX - (_powerUps ? _powerUps->_pAdditionalCannons() : 0);
}
// No ball is made here: gun and kind are noted down for whoever empties the list.
void ActorLogicBoat::Fire(const CannonFireRequest& due) {
    _cannonBallBirths.push_back({due._indexCannon, int(due._type)});
}
void ActorLogicBoat::ShowReloading(float loaded) {
    if (!_actorVisBoat) return;
    _actorVisBoat->_pFireConeFillPort(loaded);
    _actorVisBoat->_pFireConeFillStarboard(loaded);
}

void ActorLogicBoat::FireRandomHeaveHoCannon(eBoatSides side) {
    // Here the switch stops the player's ship too, unlike in RequestFireCannons.
    if (GameData::_pInstance()->_noAttack) return;
    if (side != eBoatSides::PORT && side != eBoatSides::STARBOARD)
        return Log::Warning("ActorLogicBoat - boat side unsupported - " + ToText(side), this);
    const std::vector<Ref<Cannon>>& cannons = side == eBoatSides::PORT ? _cannonsPort : _cannonsStarboard;
    if (cannons.empty()) return;
    // The choice is among all guns of the side, those in reserve included. With a delay of 0 the
    // shot goes off at the next UpdateFireRequests; an empty reference gives none.
    if (const Ref<Cannon>& cannon = cannons[size_t(Random::Int(0, int(cannons.size())))])
        _voyage.fireRequests.push_back({0, cannon->_pIndexOnShip(), eCannonBallType::FIREBALL});
}

// ---- abilities ----

namespace {

template <class Abilities>
AbilityInGame* Find(const Abilities& abilities, eAbility type) {
    for (const auto& ability : abilities)
        if (ability->_pType() == type) return ability.get();
    return nullptr;
}

}  // namespace

AbilityInGame* ActorLogicBoat::GetAbilityTypeInstance(eAbility type) const {
    // One bit for each type answers most quickly when there is none: type 5 is bit 5, value 32.
    // AddAbility shifts a 1u, so type numbers must stay below 32.
    if (!(_abilityTypes >> int(type) & 1)) return nullptr;
    if (AbilityInGame* const passive = Find(_abilitiesPassive, type)) return passive;
    if (AbilityInGame* const active = Find(_abilitiesActive, type)) return active;
    return Find(_abilitiesBoosts, type);
}

bool ActorLogicBoat::HasAbilityTypeActive(eAbility type) const {
    const AbilityInGame* const ability = GetAbilityTypeInstance(type);
    if (!ability || !_pIsInUse() || !_pIsAlive()) return false;
    // The cast holds because AddAbility puts whatever is not passive among the actives. A passive
    // one counts as active as long as the ship lives and is in use.
    return ability->_pIsPassive() || static_cast<const AbilityActive*>(ability)->_pIsActive();
}

// Of two that grant the same ability the first counts.
void ActorLogicBoat::InstantiateAbilitiesFromLoadout(const UserData& user) {
    _abilitiesPassive.clear();
    _abilitiesActive.clear();
    _abilitiesBoosts.clear();
    // Lists and bits must be emptied together: the loop below asks GetAbilityTypeInstance, which
    // would go by old bits.
    _abilityTypes = 0;
    for (const auto& [slot, member] : user._pLoadout())
        if (member && member->_pAbility() < eAbility::NONE && !GetAbilityTypeInstance(member->_pAbility()))
            AddAbility(member->_pAbility(), _abilitiesActive);
    // These are added without asking for doubles, so a ship can have the crew's and its own of one
    // type.
    for (const eAbility boost : {eAbility::HEAVE_HO, eAbility::LET_LOOSE, eAbility::BATTEN_DOWN})
        AddAbility(boost, _abilitiesBoosts);
}

void ActorLogicBoat::AddAbility(eAbility type, Actives& actives) {
    std::unique_ptr<AbilityInGame> ability = AbilityInGame::InstantiateAbilityInstanceByType(type);
    if (!ability) return;
    AbilityInGame& added = *ability;
    // A passive ability goes to the passive list whichever list was passed. The reference stays
    // good after release, since the object itself does not move.
    if (added._pIsPassive()) _abilitiesPassive.emplace_back(static_cast<AbilityPassive*>(ability.release()));
    else actives.emplace_back(static_cast<AbilityActive*>(ability.release()));
    added._pActorBoatOwner(this);
    _abilityTypes |= 1u << int(added._pType());
}

void ActorLogicBoat::UpdateAbilities() {
    for (const auto& ability : _abilitiesPassive) ability->Tick();
    for (const auto& ability : _abilitiesActive) ability->Tick();
    for (const auto& ability : _abilitiesBoosts) ability->Tick();
}

void ActorLogicBoat::PickedUpBoost(eBoostType type) {
    // The order must follow the values of eBoostType, which serve as index: 0 is BATTEN_DOWN. A
    // value beyond the table is ignored.
    static constexpr eAbility BOOSTS[] = {eAbility::BATTEN_DOWN, eAbility::HEAVE_HO, eAbility::LET_LOOSE};
    if (size_t(type) >= std::size(BOOSTS)) return;
    // One that a member of the crew has goes before the ship's own.
    AbilityInGame* const ability = GetAbilityTypeInstance(BOOSTS[size_t(type)]);
    // A passive one cannot be activated, and the cast would be wrong for it.
    if (ability && !ability->_pIsPassive()) static_cast<AbilityActive*>(ability)->Activate();
}

bool ActorLogicBoat::RegisterPowerUp(ePowerUp type, bool collected) {
    if (!_powerUps || !_powerUps->RegisterPowerUp(type, collected)) return false;
    // Sent after the power-up is registered, so that the data include it, and by the ship's own
    // machine alone. One that was refused has returned above and sends nothing.
    if (_actorMsgsBoat && _pIsLocalActor()) _actorMsgsBoat->_pPowerUpSync(_powerUps->LocalDataForRemotes());
    return true;
}
