/*
 * Warns the local player with a ring round a hostile ship that has a trick under way. Each frame
 * FindThreat names the trick, Warn sizes the ring and rates the danger, and IsWorst compares it
 * with the one ship that all share in _worst. The ring of that one fades to full strength, the
 * others to QUIET.
 */
#include "ships/Menace.h"

#include "progression/Ability.h"
#include "progression/GameData.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/captains/BrainBoat.h"

DESCRIBE(Menace, Component, _ship, _ring, _growth)

std::optional<Menace::Threat> Menace::FindThreat() const {
    const ActorLogicBoat* const player = ActorDataBoat::FindLocalPlayerBoat();
    // LeastDistanceToPlayer relies on this test: it uses the player without asking again.
    if (!player || !player->_pIsAlive() || !_ship->_pIsAlive() || !_ship->_pIsInUse() ||
        player->_pAllegiance() == _ship->_pAllegiance())
        return {};
    const auto threat = [](eAbility type, float time) -> std::optional<Threat> {
        const Ref<Ability> trick = GameData::_pInstance()->GetAbilityDataByInternalId(type);
        if (!trick) return {};
        // With 1 second left of 4 the share is 0.75; at 0 it is 1, without a division.
        return Threat{type, trick->_pUniqueData(), time, time > 0 ? 1 - time / trick->_pTimeToStrike() : 1};
    };
    if (_ship->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::BANANAGEDDON)) return threat(eAbility::BANANAGEDDON, 0);
    const auto time = _ship->_pBrainBoat() ? _ship->_pBrainBoat()->_pUntilScream() : std::nullopt;
    return time ? threat(eAbility::SIREN_SCREAM, *time) : std::nullopt;
}

// Now, or when it strikes.
float Menace::LeastDistanceToPlayer(float time) const {
    const ActorLogicBoat& player = *ActorDataBoat::FindLocalPlayerBoat();
    const Vec3 now = player._pPosition() - _ship->_pPosition();
    const Vec3 then = now + (player._pVelocity() - _ship->_pVelocity()) * time;
    return std::min(Vec2{now.x, now.z}.Length(), Vec2{then.x, then.z}.Length());
}

float Menace::Warn(const Threat& threat) {
    const float away = LeastDistanceToPlayer(threat.time);
    const bool isAwaited = _left > 0 && threat.time > 0;  // who has got out of the ring still sees it strike
    if (away >= threat.radius + MARGIN && !isAwaited) return 0;
    _left = TIME_SHOWN;
    _ring->transform().SetLocalScale(Vec3::One() * (2 * threat.radius));
    _growth->SetLocalScale(Vec3::One() * threat.share);
    // In the margin the danger is a mere 0.1. Inside, a share of 0.75 at half the radius gives 2 +
    // 0.75 - 0.5 = 2.25.
    if (away >= threat.radius) return 0.1f;
    _OnPlayerInRing(threat.trick, threat.time);
    return 2 + threat.share - away / threat.radius;
}

// The others make way at once, but not for what is hardly worse.
bool Menace::IsWorst(float danger) {
    constexpr float Much = 0.2f;
    _danger = danger;
    // Its own danger is stored first, so that the worst ship gives up its place when it drops to
    // 0. Against 2.25, another needs more than 2.45.
    if (!_worst || _worst->_danger == 0 || danger > _worst->_danger + Much) _worst = danger > 0 ? this : nullptr;
    return _worst == this;
}

void Menace::EachFrame() {
    const std::optional<Threat> threat = FindThreat();
    // Counted down before Warn, which may fill it up again.
    _left = threat ? std::max(_left - Time::Delta(), 0.f) : 0;
    const bool isWorst = IsWorst(threat ? Warn(*threat) : 0);
    const float wanted = _left == 0 ? 0 : isWorst ? 1 : QUIET;
    const float alpha = MoveTowards(_ring->Alpha(), wanted, FADES * Time::Delta());
    _ring->SetAlpha(alpha);
    if (_ring->Object().IsActiveSelf() != alpha > 0) _ring->Object().SetActive(alpha > 0);
}

// The ship heels in its turns; the water doesn't.
void Menace::AfterEachFrame() {
    if (_ring->Object().IsActiveSelf()) transform().SetRotation(Quat());
}
