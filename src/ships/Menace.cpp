#include "ships/Menace.h"

#include "progression/Ability.h"
#include "progression/GameData.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/captains/BehaveBoatMiscAbilityUse.h"

DESCRIBE(Menace, Component, _ship, _ring, _growth)

Menace::Reach Menace::Threat() const {
    const auto reachOf = [](eAbility type) {
        const Ref<Ability> trick = GameData::_pInstance()->GetAbilityDataByInternalId(type);
        return trick ? trick->_pUniqueData() : 0;
    };
    if (_ship->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::BANANAGEDDON)) return {reachOf(eAbility::BANANAGEDDON), 0};
    const float time = BehaveBoatMiscAbilityUse::TimeUntil(*_ship, eAbility::SIREN_SCREAM);
    if (time > TIME_AHEAD) return {};
    return {reachOf(eAbility::SIREN_SCREAM), 1 - time / TIME_AHEAD};
}

void Menace::EachFrame() {
    const ActorLogicBoat* const player = ActorDataBoat::FindLocalPlayerBoat();
    _left = std::max(_left - Time::Delta(), 0.f);
    if (player && player->_pIsAlive() && _ship->_pIsAlive() && _ship->_pIsInUse() &&
        player->_pAllegiance() != _ship->_pAllegiance()) {
        const Reach threat = Threat();
        Vec3 way = player->_pPosition() - _ship->_pPosition();
        way.y = 0;
        if (threat.radius > 0 && way.Length() < threat.radius + MARGIN) {
            _left = TIME_SHOWN;
            _ring->transform().SetLocalScale(Vec3::One() * (2 * threat.radius));
            _growth->SetLocalScale(Vec3::One() * threat.share);
        }
    }
    const float alpha = MoveTowards(_ring->Alpha(), _left > 0 ? 1 : 0, FADES * Time::Delta());
    _ring->SetAlpha(alpha);
    if (_ring->Object().IsActiveSelf() != alpha > 0) _ring->Object().SetActive(alpha > 0);
}
