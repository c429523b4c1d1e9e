#include "ships/GunSights.h"

#include "actors/eBoatSides.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/interface/CanvasGroup.h"
#include "runtime/interface/Image.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/shots/Cannon.h"

DESCRIBE(GunSights, Component, _rings, _speed, _range, _hullRadius, _turn, _colour, _colourOfIcy)

// A ship that is only held while somebody explains its guns fires as soon as he has done so.
static bool CanAim(const ActorLogicBoat& ship) {
    const auto has = [&](eBoatFlags flag) { return ship._pActorDataBoat()->CheckFlagBoat(flag); };
    return ship._pIsAllowedToFireCannons() || (has(eBoatFlags::DOCKED_WITH_ISLAND) && !has(eBoatFlags::HOPPER_ACTIVE));
}

std::array<bool, 2> GunSights::Aim(const ActorLogicBoat& ship, float loaded) {
    const std::vector<Ref<Cannon>> guns = ship._pBroadside();
    std::array<bool, 2> isAimed{};
    size_t shown = 0;
    for (const Ref<ActorLogicBoat>& target : ActorDataBoat::_pListBoats()) {
        if (shown == _rings.size() || !CanAim(ship) || !ship._pIsAlive()) break;
        if (!target->_pIsInUse() || !target->_pIsAlive() || !target->_pIsTargetable() ||
            target->_pAllegiance() == ship._pAllegiance())
            continue;
        bool isInSights = false;
        for (const Ref<Cannon>& gun : guns)
            if (WouldHit(ship, *gun, *target)) isInSights = isAimed.at(size_t(gun->_pSide())) = true;
        if (!isInSights) continue;
        CanvasGroup& ring = *_rings[shown++];
        ring.SetAlpha(0.35f + 0.65f * loaded);
        ring.Object().Get<Image>()->SetColour(target->_pFreezesAttackers() ? _colourOfIcy : _colour);
        const Vec3 place = target->_pPosition();
        ring.transform().SetPosition({place.x, transform().Position().y, place.z});
        ring.transform().SetRotation(Quat::About(Vec3::Up(), std::fmod(float(Time::Now()) * _turn, 360.f)) *
                                     Quat::FromEuler({90, 0, 0}));
    }
    for (size_t i = 0; i < _rings.size(); ++i) _rings[i]->Object().SetActive(i < shown);
    return isAimed;
}

bool GunSights::AimsAt(const ActorLogicBoat& ship, const ActorLogicBoat& target) const {
    return ship._pIsAllowedToFireCannons() && std::ranges::any_of(ship._pBroadside(), [&](const Ref<Cannon>& gun) {
               return WouldHit(ship, *gun, target);
           });
}

bool GunSights::WouldHit(const ActorLogicBoat& ship, const Cannon& gun, const ActorLogicBoat& target) const {
    const Transform& muzzle = gun._pMarkerMuzzle();
    const Vec3 ahead = muzzle.Forward();
    const Vec3 course = (Vec3{ahead.x, 0, ahead.z}.Normalised() + Cannon::_pInertia(ship)).Normalised();
    Vec3 way = target._pPosition() - muzzle.Position();
    way += target._pVelocity() * (way.Length() / _speed);  // it sails on meanwhile
    way.y = 0;
    const float along = Dot(way, course);
    return along > 0 && along < _range && way.LengthSqr() - along * along < _hullRadius * _hullRadius;
}

std::array<bool, 2> GunSights::SeesIce(const ActorLogicBoat& ship) const {
    constexpr float HalfWidth = 3, Widens = 0.14f;  // of a lane with half a hull beside it: metres; metres a metre
    std::array<bool, 2> isIcy{};
    if (!ship._pIsAllowedToFireCannons()) return isIcy;
    for (const Ref<ActorLogicBoat>& target : ActorDataBoat::_pListBoats()) {
        if (!target->_pIsInUse() || !target->_pFreezesAttackers() || !target->_pIsTargetable() ||
            target->_pAllegiance() == ship._pAllegiance())
            continue;
        const Vec3 way = target->_pPosition() - ship._pPosition();
        const float across = Dot(way, ship._pRight()), away = std::abs(across);
        if (away < _range && std::abs(Dot(way, ship._pForward())) < HalfWidth + Widens * away)
            isIcy.at(size_t(across < 0 ? eBoatSides::PORT : eBoatSides::STARBOARD)) = true;
    }
    return isIcy;
}
