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

void Menace::EachFrame() {
    const ActorLogicBoat* const player = ActorDataBoat::FindLocalPlayerBoat();
    _left = player && player->_pIsAlive() ? std::max(_left - Time::Delta(), 0.f) : 0;  // a wreck fears nothing
    if (player && player->_pIsAlive() && _ship->_pIsAlive() && _ship->_pIsInUse() &&
        player->_pAllegiance() != _ship->_pAllegiance()) {
        const Blow threat = Threat();
        // Where they will be to each other then.
        Vec3 way = player->_pPosition() - _ship->_pPosition();
        const Vec3 later = way + (player->_pVelocity() - _ship->_pVelocity()) * threat.time;
        const float away = std::min(Vec2{way.x, way.z}.Length(), Vec2{later.x, later.z}.Length());
        if (threat.radius > 0 && away < threat.radius + MARGIN) {
            _left = TIME_SHOWN;
            _ring->transform().SetLocalScale(Vec3::One() * (2 * threat.radius));
            _share = std::max(_share, 1 - threat.time / TIME_AHEAD);
            _growth->SetLocalScale(Vec3::One() * _share);
            if (away < threat.radius) _OnPlayerInRing(threat.type, threat.time);
        }
    }
    const float alpha = MoveTowards(_ring->Alpha(), _left > 0 ? 1 : 0, FADES * Time::Delta());
    if (alpha == 0) _share = 0;
    _ring->SetAlpha(alpha);
    if (_ring->Object().IsActiveSelf() != alpha > 0) _ring->Object().SetActive(alpha > 0);
}
