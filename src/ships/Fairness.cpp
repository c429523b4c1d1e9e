/*
 * Holds bots back from blows that would be too much for a player at once. MayFire and MayStrike
 * ask how long the victim has been at the helm and what harm is already expected. Whatever goes
 * ahead is entered with the victim, by ExpectBroadside or Announce, so that later questions by
 * other bots count it too.
 */
#include "ships/Fairness.h"

#include "progression/Ability.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/Onslaught.h"
#include "ships/Plight.h"
#include "ships/SeaMatch.h"
#include "ships/pickups/ControllerPowerUps.h"
#include "ships/shots/Cannon.h"

// Whoever comes up from below has to be seen first. Else nobody waits for ever.
bool Fairness::MayFire(ActorLogicBoat& ship, const ActorLogicBase* target, float afloatFor, float& sparesFor) {
    // Players are never held back, and sparesFor stays untouched.
    if (!ship._pAssignedToBotUser() || !ship._pIsAllowedToFireCannons()) return true;
    if (SeaMatch::_pIsTruce() || afloatFor < UNTIL_SEEN || !MayShove(ship, target)) return false;
    // Adds up how long the bot has held its fire. Beyond PATIENCE nobody is spared any more, the
    // broadside goes off and the count returns to zero, which is also the sign that it may fire.
    sparesFor = ExpectBroadside(ship, sparesFor > PATIENCE) ? 0 : sparesFor + Time::Delta();
    return sparesFor == 0;
}

bool Fairness::MayShove(const ActorLogicBoat& ship, const ActorLogicBase* target) {
    // Only shots that push are limited here, and only towards a player who has not been at the
    // helm for long enough.
    if (!ship._pAssignedToBotUser() || !ship._pPowerUps() || ship._pPowerUps()->_pDistKnockBack() <= 0) return true;
    const ActorLogicBoat* const other = target ? ActorDataBoat::FindActorLogicBoat(target->_pIdActor()) : nullptr;
    return !other || other->_pAssignedToBotUser() || other->_pPlight()._pAtHelmFor() >= BEFORE_SHOVE;
}

bool Fairness::ExpectBroadside(const ActorLogicBoat& ship, bool sparesNobody) {
    constexpr float Reach = 30;  // metres
    // Without a visual ship the guns can't be counted, so nothing is held back or entered.
    if (!ship._pActorVisBoat()) return true;
    struct Blow {
        ActorLogicBoat* player;
        float share, delay;
    };
    // First all blows are gathered and judged, and only then entered. A broadside that is held
    // back must leave no expected harm behind.
    std::vector<Blow> blows;
    for (const Ref<ActorLogicBoat>& other : ActorDataBoat::_pListBoats()) {
        const float away = Distance(other->_pPosition(), ship._pPosition());
        if (other->_pAssignedToBotUser() || away > Reach || !other->_pIsInUse() || !other->_pIsAlive() ||
            other->_pAllegiance() == ship._pAllegiance())
            continue;
        const int guns = ship._pActorVisBoat()->GunsOn(*other);
        if (guns == 0) continue;
        // As both sail on, more may hit; and red-hot balls come on top.
        const int redHot = ship.HasAbilityTypeActive(eAbility::LET_LOOSE) ? 2 : 0;
        // Of a broadside list of 10 with 4 guns on the target, min(6, 5) gives 5 balls, and
        // red-hot ones make it 7.
        const int balls = std::min(guns + 2, int(ship._pBroadside().size()) / 2) + redHot;
        const float harm = float(balls) * ship._pActorDataBoat()->_pDamagePerProjectile();
        const float burns = other->_pIsSufferingDotDamage() ? BURNS : 0;
        // Harm is a share of the victim's full health, and the delay is the time the balls need to
        // get there.
        blows.push_back({other.Get(), harm / other->_pHealthMax() + burns, away / Cannon::SPEED_OF_BALLS});
    }
    const auto isSpared = [](const Blow& blow) { return IsSparedFrom(*blow.player, blow.share, blow.delay); };
    // A single player who would get too much holds back the whole broadside, even if others could
    // take it.
    if (!sparesNobody && std::ranges::any_of(blows, isSpared)) return false;
    for (const Blow& blow : blows) blow.player->_pOnslaught().Expect(blow.share, blow.delay);
    return true;
}

bool Fairness::IsSparedFrom(const ActorLogicBoat& victim, float share, double delay) {
    const bool isFirst = SeaMatch::_pGamePlayActive() && SeaMatch::_pGameTime() < FIRST;
    const float most = isFirst ? MOST_AT_FIRST : MOST_AT_ONCE;
    // Counts what is already expected around the moment of impact, not only what has landed. Bots
    // are never spared.
    return !victim._pAssignedToBotUser() && victim._pOnslaught().Around(delay) + share > most;
}

// No good captain strikes at somebody who can't do anything, or has only just been able to again; nor with a heavy trick
// at a player who reels from the last blow.
bool Fairness::MayStrike(const ActorLogicBoat& victim, const Ability& trick) {
    if (SeaMatch::_pIsTruce()) return false;
    const bool isBot = victim._pAssignedToBotUser();
    // Tricks that take the helm are judged only by how long the victim has had it; expected harm
    // plays no part.
    if (trick._pTakesHelm()) return victim._pPlight()._pAtHelmFor() > (isBot ? BEFORE_TRICK_ON_BOT : BEFORE_TRICK);
    // Two separate tests for a player: he must have got over the last shock, and the trick must
    // still fit beside the harm expected when it strikes.
    return isBot ||
           (victim._pOnslaught().Shock() <= REELS_FROM && !IsSparedFrom(victim, HEAVY_TRICK, trick._pTimeToStrike()));
}

void Fairness::Announce(ActorLogicBoat& victim, const Ability& trick) {
    // Follows the same split as MayStrike: a trick that takes the helm is entered in the plight
    // and not counted as harm.
    if (trick._pTakesHelm()) return victim._pPlight().ExpectTrick(TRICK_TRAVELS);
    victim._pOnslaught().Expect(HEAVY_TRICK, trick._pTimeToStrike());
    victim._pOnslaught().Startle(HEAVY_TRICK);
}
