#include "ships/Menace.h"

#include "progression/Ability.h"
#include "progression/GameData.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/captains/BehaveBoatMiscAbilityUse.h"

DESCRIBE(Menace, Component, _ship, _ring, _growth)

Menace::Blow Menace::Threat() const {
    const auto blow = [](eAbility type, float time) {
        const Ref<Ability> trick = GameData::_pInstance()->GetAbilityDataByInternalId(type);
        return Blow{type, trick ? trick->_pUniqueData() : 0, time};
    };
    if (_ship->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::BANANAGEDDON)) return blow(eAbility::BANANAGEDDON, 0);
    const float time = BehaveBoatMiscAbilityUse::TimeUntil(*_ship, eAbility::SIREN_SCREAM);
    return time > TIME_AHEAD ? Blow() : blow(eAbility::SIREN_SCREAM, time);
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
    _left = std::max(_left - Time::Delta(), 0.f);
    // A wreck fears nothing, and what has struck is over.
    if (!isAtSea || (threat.radius == 0 && _share > 0.9f)) _left = 0;
    if (threat.radius > 0) {
        // Where they will be to each other then.
        Vec3 way = player->_pPosition() - _ship->_pPosition();
        const Vec3 later = way + (player->_pVelocity() - _ship->_pVelocity()) * threat.time;
        const float away = std::min(Vec2{way.x, way.z}.Length(), Vec2{later.x, later.z}.Length());
        if (away < threat.radius + MARGIN) {
            _left = TIME_SHOWN;
            _ring->transform().SetLocalScale(Vec3::One() * (2 * threat.radius));
            _share = std::max(_share, 1 - threat.time / TIME_AHEAD);
            _growth->SetLocalScale(Vec3::One() * _share);
            danger = (away < threat.radius ? 1 : 0.1f) + _share + 1 - away / (threat.radius + MARGIN);
            if (away < threat.radius) _OnPlayerInRing(threat.type, threat.time);
        }
    }
    const bool isWorst = IsWorst(danger);
    const float wanted = _left == 0 ? 0 : isWorst ? 1 : QUIET;
    const float alpha = MoveTowards(_ring->Alpha(), wanted, FADES * Time::Delta());
    if (alpha == 0) _share = 0;
    _ring->SetAlpha(alpha);
    if (_ring->Object().IsActiveSelf() != alpha > 0) _ring->Object().SetActive(alpha > 0);
}
