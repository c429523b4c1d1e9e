#include "ships/shots/CannonSpawnerBlunderbess.h"

#include "progression/Ability.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/ParticleSystem.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"

DESCRIBE(CannonSpawnerBlunderbess, AbilitySpawner, _reach, _shot, _colourOwn, _colourEnemy, _colourOfOthers,
         OnAnimTrigBlunderFuse, OnAnimTrigBlunderDamage)

void CannonSpawnerBlunderbess::SetUpAndGo(const Ref<ActorVisualBoat>& boatOwner, const Ref<ActorVisualBoat>& boatTarget,
                                          const Ref<SceneObject>& goRoot) {
    _goRoot = goRoot;
    Begin(goRoot ? boatOwner : nullptr, boatTarget, eAbility::BLUNDERBUSS, nullptr);
}

void CannonSpawnerBlunderbess::OnAnimTrigStart() {
    if (Goes()) PlaySound("GAME_ABILITY_CANNON_SPAWNER");
}
void CannonSpawnerBlunderbess::OnAnimTrigBlunderFuse() {
    if (Goes()) PlaySound("GAME_ABILITY_BLUNDERBUSS");
}

void CannonSpawnerBlunderbess::EachFrame() {
    AbilitySpawner::EachFrame();
    const bool warns = _pInUse() && !_hasFired && ThreatensPlayer();
    if (_shot && _pInUse() && !_hasFired) {
        const bool isOwn = _boatOwner && _boatOwner->_pIsPlayer();
        _shot->_startColour = _shot->_endColour = isOwn ? _colourOwn : warns ? _colourEnemy : _colourOfOthers;
    }
    if (!_reach) return;
    if (_reach->IsActiveSelf() != warns) _reach->SetActive(warns);
    if (warns) _reach->transform().SetLocalScale(Vec3::One() * (2 * _abilityData->_pUniqueData()));
}

bool CannonSpawnerBlunderbess::ThreatensPlayer() const {
    constexpr float Margin = 2;  // metres
    const ActorLogicBoat* const player = ActorDataBoat::FindLocalPlayerBoat();
    if (!player || !player->_pIsAlive() || !_boatOwner || !_abilityData ||
        player->_pAllegiance() == _boatOwner->_pAllegiance())
        return false;
    const Vec3 way = player->_pPosition() - _boatOwner->_pPosition();
    return way.Length() < _abilityData->_pUniqueData() + Margin && Dot(way, transform().Forward()) > 0;
}
