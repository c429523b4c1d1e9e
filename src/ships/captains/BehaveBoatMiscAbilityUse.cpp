#include "ships/captains/BehaveBoatMiscAbilityUse.h"

#include "progression/Ability.h"
#include "progression/GameData.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/SeaMatch.h"
#include "ships/abilities/AbilityInGame.h"

namespace {

bool TakesHelm(eAbility type) {
    return type == eAbility::SOUND_WAVES || type == eAbility::WEIGH_ANCHOR || type == eAbility::TELL_TALE;
}

constexpr float HeavyBlow = 0.3f;  // of a hull

// Seconds until it strikes.
double DelayOf(eAbility type) {
    switch (type) {
        case eAbility::BLUNDERBUSS: return 1.4;
        case eAbility::METEOR_SHOWER: return 2.8;
        default: return 0;
    }
}

// Of tricks that take the helm from others, or much of their health: whom they would strike now.
std::vector<Ref<ActorLogicBoat>> FindVictims(const ActorLogicBoat& ship, const Ability& ability) {
    std::vector<Ref<ActorLogicBoat>> victims;
    switch (ability._pType()) {
        using enum eAbility;
        case SOUND_WAVES:
        case WEIGH_ANCHOR:
        case BLUNDERBUSS:
        case BURN_EM:
        case METEOR_SHOWER: {
            const ActorLogicBase* const target = ship._pBrainBoat()->_pTargetInfo()._actorTarget.Get();
            if (ActorLogicBoat* const victim =
                    target ? ActorDataBoat::FindActorLogicBoat(target->_pIdActor()) : nullptr)
                victims.emplace_back(victim);
            break;
        }
        case TELL_TALE:
        case SIREN_SCREAM:
        case BANANAGEDDON:
            for (const ActorBoatInRange& near : ActorDataBoat::GetAllBoatsWithinRange(
                     ship._pPosition(), ability._pUniqueData(), true, {ship._pIdActor()}))
                if (near._actorLogicBoat->_pAllegiance() != ship._pAllegiance())
                    victims.push_back(near._actorLogicBoat);
            break;
        default: break;
    }
    return victims;
}

}  // namespace

void BehaveBoatMiscAbilityUse::OnUpdate() {
    if (HasJustBeenHeld()) return;
    if (!SeaMatch::_pGamePlayActive() || !_pHasTarget() || _actorBoatOwner->_pIsLockedInPlace() ||
        !_actorBoatOwner->_pIsAllowedToFireCannons() || GameData::_pInstance()->_noAttack)
        return;
    for (const auto& ability : _actorBoatOwner->_pAbilitiesActive())
        if (ability->_pCanActivate() && !ability->_pIsActive() && ability->_pData() && Pays(*ability->_pData()) &&
            IsFair(*ability->_pData()) && ability->Activate())
            for (const Ref<ActorLogicBoat>& victim : FindVictims(*_actorBoatOwner, *ability->_pData())) {
                // Or two captains would strike at once.
                if (TakesHelm(ability->_pType())) victim->ExpectTrick(2);  // seconds
                else victim->ExpectBlow(HeavyBlow, DelayOf(ability->_pType()));
            }
}

// No good captain strikes at somebody who can't do anything, or has only just been able to again; nor with a heavy trick
// at a player who reels from the last blow.
bool BehaveBoatMiscAbilityUse::IsFair(const Ability& ability) const {
    constexpr double Fair = 5, FairToPlayers = 10;  // seconds
    const bool takesHelm = TakesHelm(ability._pType());
    return std::ranges::all_of(FindVictims(*_actorBoatOwner, ability), [&](const Ref<ActorLogicBoat>& victim) {
        const bool isBot = victim->_pAssignedToBotUser();
        return takesHelm
                   ? victim->_pAtHelmFor() > (isBot ? Fair : FairToPlayers)
                   : isBot || (!victim->_pIsReeling() && !victim->IsSparedFrom(HeavyBlow, DelayOf(ability._pType())));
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

bool BehaveBoatMiscAbilityUse::Pays(const Ability& ability) const {
    const float health = _actorBoatOwner->_pHealthNormalised();
    if (ability._pType() == eAbility::LIFESTEAL && health >= 0.8f) return false;
    if (ability._pType() == eAbility::WEIGH_ANCHOR && health <= 0.5f) return false;
    return _pTargetInfo()->_distToTarget <= RangeOf(ability);
}

float BehaveBoatMiscAbilityUse::TimeUntil(const ActorLogicBoat& ship, eAbility type) {
    const auto* const trick = dynamic_cast<const AbilityActive*>(ship.GetAbilityTypeInstance(type));
    if (!trick || !trick->_pData() || trick->_pIsActive() || !ship._pAssignedToBotUser() || !ship._pBrainBoat() ||
        !ship._pBrainBoat()->_pHasTargetValid() || ship._pIsLockedInPlace() || !ship._pIsAllowedToFireCannons())
        return INFINITY;
    const TargetInfo& target = ship._pBrainBoat()->_pTargetInfo();
    const float way = target._distToTarget - RangeOf(*trick->_pData());
    // Ships that circle each other come nearer at any time.
    constexpr float SpeedAtLeast = 2;  // metres a second
    const float speed = Dot(ship._pVelocity() - target._actorTarget->_pVelocity(), target._dirToTarget);
    const float timeOfWay = std::max(way, 0.f) / std::max(speed, SpeedAtLeast);
    return std::max(timeOfWay, trick->_pTimeLeftCoolingDown());
}

bool BehaveBoatMiscAbilityUse::HasFoeInReach(const ActorLogicBoat& ship, const Ability& ability) {
    constexpr float InTheThick = 12;  // metres: what has no range of its own helps in a fight
    const float range = RangeOf(ability);
    const auto near = ActorDataBoat::GetAllBoatsWithinRange(ship._pPosition(), range < 0 ? InTheThick : range, true,
                                                            {ship._pIdActor()});
    return std::ranges::any_of(near, [&](const ActorBoatInRange& other) {
        const ActorLogicBoat* const foe = other._actorLogicBoat.Get();
        return foe && foe->_pIsInUse() && foe->_pIsAlive() && !foe->_pIsInVisibleToRemotes() &&
               foe->_pAllegiance() != ship._pAllegiance();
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
