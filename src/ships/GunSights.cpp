#include "ships/GunSights.h"

#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/interface/CanvasGroup.h"
#include "runtime/interface/Image.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/shots/Cannon.h"

DESCRIBE(GunSights, Component, _rings, _speed, _range, _hullRadius, _turn, _colour, _colourOfIcy)

std::array<bool, 2> GunSights::Aim(const ActorLogicBoat& ship, float loaded) {
    const std::vector<Ref<Cannon>> guns = ship._pBroadside();
    std::array<bool, 2> isAimed{};
    size_t shown = 0;
    for (const Ref<ActorLogicBoat>& target : ActorDataBoat::_pListBoats()) {
        if (shown == _rings.size() || !ship._pIsAllowedToFireCannons() || !ship._pIsAlive()) break;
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

int GunSights::GunsOn(const ActorLogicBoat& ship, const ActorLogicBoat& target) const {
    if (!ship._pIsAllowedToFireCannons()) return 0;
    return int(std::ranges::count_if(ship._pBroadside(),
                                     [&](const Ref<Cannon>& gun) { return WouldHit(ship, *gun, target); }));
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
