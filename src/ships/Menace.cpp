#include "ships/Menace.h"

#include "progression/Ability.h"
#include "progression/GameData.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/captains/BehaveBoatMiscAbilityUse.h"
#include "ships/captains/BrainBoat.h"

DESCRIBE(Menace, Component, _ship, _ring, _growth)

Menace::Blow Menace::Threat() const {
    const auto reach = [](eAbility type) {
        const Ref<Ability> trick = GameData::_pInstance()->GetAbilityDataByInternalId(type);
        return trick ? trick->_pUniqueData() : 0;
    };
    if (_ship->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::BANANAGEDDON))
        return {eAbility::BANANAGEDDON, reach(eAbility::BANANAGEDDON)};
    const auto time = _ship->_pBrainBoat() ? _ship->_pBrainBoat()->_pUntilScream() : std::nullopt;
    if (!time) return {};
    return {eAbility::SIREN_SCREAM, reach(eAbility::SIREN_SCREAM), *time,
            1 - *time / BehaveBoatMiscAbilityUse::TIME_OF_BREATH};
}

// The others make way at once, but not for what is hardly worse.
bool Menace::IsWorst(float danger) {
    constexpr float Much = 0.2f;
    _danger = danger;
    if (!_worst || _worst->_danger == 0 || danger > _worst->_danger + Much) _worst = danger > 0 ? this : nullptr;
    return _worst == this;
}

void Menace::EachFrame() {
    const ActorLogicBoat* const player = ActorDataBoat::FindLocalPlayerBoat();
    const bool isAtSea = player && player->_pIsAlive() && _ship->_pIsAlive() && _ship->_pIsInUse() &&
                         player->_pAllegiance() != _ship->_pAllegiance();
    const Blow threat = isAtSea ? Threat() : Blow();
    float danger = 0;
    // What has struck is over, and a wreck fears nothing.
    _left = threat.radius > 0 ? std::max(_left - Time::Delta(), 0.f) : 0;
    if (threat.radius > 0) {
        // Where they will be to each other then.
        const Vec3 way = player->_pPosition() - _ship->_pPosition();
        const Vec3 later = way + (player->_pVelocity() - _ship->_pVelocity()) * threat.time;
        const float away = std::min(Vec2{way.x, way.z}.Length(), Vec2{later.x, later.z}.Length());
        // Who has got out of it sees it strike.
        const bool isAwaited = _left > 0 && threat.time > 0;
        if (away < threat.radius + MARGIN || isAwaited) {
            _left = TIME_SHOWN;
            _ring->transform().SetLocalScale(Vec3::One() * (2 * threat.radius));
            _growth->SetLocalScale(Vec3::One() * threat.share);
            danger = away < threat.radius ? 2 + threat.share - away / threat.radius : 0.1f;
            if (away < threat.radius) _OnPlayerInRing(threat.type, threat.time);
        }
    }
    const bool isWorst = IsWorst(danger);
    const float wanted = _left == 0 ? 0 : isWorst ? 1 : QUIET;
    const float alpha = MoveTowards(_ring->Alpha(), wanted, FADES * Time::Delta());
    _ring->SetAlpha(alpha);
    if (_ring->Object().IsActiveSelf() != alpha > 0) _ring->Object().SetActive(alpha > 0);
}

// The ship heels in its turns; the water doesn't.
void Menace::AfterEachFrame() {
    if (_ring->Object().IsActiveSelf()) transform().SetRotation(Quat());
}
