#include "ships/captains/BehaveBoatMiscAbilityUse.h"

#include "progression/Ability.h"
#include "progression/GameData.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/Fairness.h"
#include "ships/SeaMatch.h"
#include "ships/abilities/AbilityInGame.h"

namespace {

// Whom it would strike now.
std::vector<Ref<ActorLogicBoat>> FindVictims(const ActorLogicBoat& ship, const Ability& ability) {
    std::vector<Ref<ActorLogicBoat>> victims;
    if (ability._pVictims() == Ability::eVictims::TARGET) {
        const ActorLogicBase* const target = ship._pBrainBoat()->_pTargetInfo()._actorTarget.Get();
        if (ActorLogicBoat* const victim = target ? ActorDataBoat::FindActorLogicBoat(target->_pIdActor()) : nullptr)
            victims.emplace_back(victim);
    } else if (ability._pVictims() == Ability::eVictims::ALL_AROUND) {
        for (const ActorBoatInRange& near :
             ActorDataBoat::GetAllBoatsWithinRange(ship._pPosition(), ability._pUniqueData(), true, {ship._pIdActor()}))
            if (near._actorLogicBoat->_pAllegiance() != ship._pAllegiance()) victims.push_back(near._actorLogicBoat);
    }
    return victims;
}

}  // namespace

void BehaveBoatMiscAbilityUse::InitialiseData() {
    BehaveBoat::InitialiseData();
    _breath.reset();
}

void BehaveBoatMiscAbilityUse::OnUpdate() {
    if (HasJustBeenHeld() || !SeaMatch::_pGamePlayActive() || _actorBoatOwner->_pIsLockedInPlace() ||
        !_actorBoatOwner->_pIsAllowedToFireCannons() || GameData::_pInstance()->_noAttack)
        return _breath.reset();
    for (const auto& ability : _actorBoatOwner->_pAbilitiesActive()) {
        if (ability->_pIsActive() || !ability->_pData()) continue;
        if (ability->_pType() == eAbility::SIREN_SCREAM) Scream(*ability);
        else if (ability->_pCanActivate() && WantsTo(*ability->_pData())) Use(*ability);
    }
}

bool BehaveBoatMiscAbilityUse::WantsTo(const Ability& ability) const {
    return _pHasTarget() && Pays(ability) && IsFair(ability);
}

void BehaveBoatMiscAbilityUse::Use(AbilityActive& ability) const {
    if (ability.Activate()) Announce(*ability._pData());
}

// The breath is drawn while the last bit of his rest passes, if he has any left.
void BehaveBoatMiscAbilityUse::Scream(AbilityActive& ability) {
    if (!_breath) {
        const float timeOfBreath = ability._pData()->_pTimeToStrike();
        if (ability._pTimeLeftCoolingDown() > timeOfBreath || !WantsTo(*ability._pData())) return;
        _breath = timeOfBreath;
        return Announce(*ability._pData());
    }
    _breath = std::max(*_breath - Time::Delta(), 0.f);
    if (_breath == 0 && ability.Activate()) _breath.reset();
}

void BehaveBoatMiscAbilityUse::Announce(const Ability& ability) const {
    for (const Ref<ActorLogicBoat>& victim : FindVictims(*_actorBoatOwner, ability))
        Fairness::Announce(*victim, ability);
}

bool BehaveBoatMiscAbilityUse::IsFair(const Ability& ability) const {
    return std::ranges::all_of(FindVictims(*_actorBoatOwner, ability), [&](const Ref<ActorLogicBoat>& victim) {
        return Fairness::MayStrike(*victim, ability);
    });
}

// While an island rises all ships lie still and get their tricks back: not all captains strike in the same moment then.
bool BehaveBoatMiscAbilityUse::HasJustBeenHeld() {
    constexpr float AtOnce = 0.5f, AtLast = 6;  // seconds
    if (SeaMatch::_pTreasureIslandRising()) {
        if (_timeToThink <= 0) _timeToThink = Random::Float(AtOnce, AtLast);
        return true;
    }
    if (_timeToThink > 0) _timeToThink -= Time::Delta();
    return _timeToThink > 0;
}

bool BehaveBoatMiscAbilityUse::NeedsIt(const ActorLogicBoat& ship, const Ability& ability) {
    const float health = ship._pHealthNormalised();
    if (ability._pType() == eAbility::LIFESTEAL) return health < 0.8f;
    return ability._pType() != eAbility::WEIGH_ANCHOR || health > 0.5f;
}

bool BehaveBoatMiscAbilityUse::Pays(const Ability& ability) const {
    return NeedsIt(*_actorBoatOwner, ability) && _pTargetInfo()->_distToTarget <= RangeOf(ability);
}

bool BehaveBoatMiscAbilityUse::Helps(const ActorLogicBoat& ship, const Ability& ability) {
    constexpr float InTheThick = 12;  // metres: what has no range of its own helps in a fight
    if (!NeedsIt(ship, ability)) return false;
    const float range = RangeOf(ability);
    const auto near = ActorDataBoat::GetAllBoatsWithinRange(ship._pPosition(), range < 0 ? InTheThick : range, true,
                                                            {ship._pIdActor()});
    // Whoever would freeze him for it had better be left alone.
    const bool isBlow =
        range >= 0 && ability._pType() != eAbility::DIVE_DIVE_DIVE && ability._pType() != eAbility::TURRET;
    return std::ranges::any_of(near, [&](const ActorBoatInRange& other) {
        const ActorLogicBoat* const foe = other._actorLogicBoat.Get();
        return foe && foe->_pIsInUse() && foe->_pIsAlive() && !foe->_pIsInVisibleToRemotes() &&
               foe->_pAllegiance() != ship._pAllegiance() && !(isBlow && foe->Freezes(ship));
    });
}

float BehaveBoatMiscAbilityUse::RangeOf(const Ability& ability) {
    switch (ability._pType()) {
        using enum eAbility;
        case DIVE_DIVE_DIVE:
        case TURRET: return RANGE_ATTACK;
        case TELL_TALE:
        case BLUNDERBUSS:
        case BANANAGEDDON: return ability._pUniqueData() * 0.5f;
        case SOUND_WAVES:
        case BAD_MEDICINE:
        case BURN_EM:
        case SIREN_SCREAM:
        case METEOR_SHOWER:
        case LIFESTEAL:
        case WEIGH_ANCHOR: return ability._pUniqueData() * 0.75f;
        default: return -1;
    }
}
