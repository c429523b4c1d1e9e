/*
 * Tilts and sinks a floor under the hoppers that stand on it. Each physics step adds up their
 * level offsets from the middle, makes a wanted lean of the sum, and moves lean and depth towards
 * their goals at limited speeds. The pose is then built anew from the place and rotation kept at
 * creation, so errors don't pile up.
 */
#include "islands/TippingFloor.h"

#include "engine/core/PlaneExtensions.h"
#include "islands/hopper/ActorDataIslandHopper.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "runtime/core/Time.h"

DESCRIBE(TippingFloor, Component, _radius, _lean, _mostLean, _speed, _depth, _secondsToDepth)

void TippingFloor::OnCreation() {
    _place = transform().LocalPosition();
    _rotation = transform().LocalRotation();
}

void TippingFloor::EachPhysicsStep() {
    Vec3 load;
    bool isLoaded = false;
    for (const auto& hopper : ActorDataIslandHopper::_pListIslandHoppers()) {
        if (!hopper || !hopper->_pIsInUse()) continue;
        const Vec3 offset = hopper->_pPosition() - transform().Position();
        if (Extensions::Level(offset).Length() > _radius || std::abs(offset.y) > 1) continue;
        load += Extensions::Level(offset);
        isLoaded = true;
    }
    // Hoppers on opposite sides cancel out. At 9 degrees a metre, one who stands 1.5 m out wants
    // 13.5 degrees; at 1.9 m it would be 17.1, so the cap of 16 holds.
    Vec3 wanted = load * _lean;
    if (wanted.Length() > _mostLean) wanted = wanted.Normalised() * _mostLean;
    _leans = MoveTowards(_leans, wanted, _speed * Time::Delta());
    _sunk = MoveTowards(_sunk, isLoaded ? _depth : 0, _depth / _secondsToDepth * Time::Delta());
    const Vec3 up = Vec3::Up() + _leans.Normalised() * std::tan(_leans.Length() * DegreesToRadians);
    transform().SetLocalPosition(_place - Vec3::Up() * _sunk);
    transform().SetRotation(Quat::FromTo(Vec3::Up(), up.Normalised()) *
                            (Object().Parent() ? Object().Parent()->transform().Rotation() : Quat()) * _rotation);
}
