/*
 * Goes through the ship's active abilities while it has a target and may fire, and starts those
 * that pay. Several can start in the same frame.
 */
#include "ships/captains/BehaveBoatMiscAbilityUse.h"

#include "progression/Ability.h"
#include "progression/GameData.h"
#include "ships/ActorLogicBoat.h"
#include "ships/SeaMatch.h"
#include "ships/abilities/AbilityInGame.h"

void BehaveBoatMiscAbilityUse::OnUpdate() {
    if (!SeaMatch::_pGamePlayActive() || !_pHasTarget() || !_actorBoatOwner->_pIsAllowedToFireCannons() ||
        GameData::_pInstance()->_noAttack)
        return;
    // The entry is tested before Pays dereferences it.
    for (const auto& ability : _actorBoatOwner->_pAbilitiesActive())
        if (ability->_pData() && !ability->_pIsActive() && Pays(*ability->_pData()) && ability->_pCanActivate())
            ability->Activate();
}

// Lifesteal waits until health is below 0.8, and weighing anchor needs more than 0.5; after that
// distance decides.
bool BehaveBoatMiscAbilityUse::Pays(const Ability& ability) const {
    const float health = _actorBoatOwner->_pHealthNormalised();
    if (ability._pType() == eAbility::LIFESTEAL && health >= 0.8f) return false;
    if (ability._pType() == eAbility::WEIGH_ANCHOR && health <= 0.5f) return false;
    return _pTargetInfo()->_distToTarget <= RangeOf(ability);
}

// Abilities use a share of their own reach: with unique data of 40, BLUNDERBUSS starts within 20
// and BURN_EM within 30. The default of -1 is below any distance, so such an ability is never
// used.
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
