#include "ships/shots/GunDeck.h"

#include <cmath>

#include "actors/eBoatSides.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/GunRecoil.h"
#include "ships/shots/Cannon.h"

DESCRIBE(GunDeck, Component, _most, _spread, _swing, _alike)

void GunDeck::OnCreation() {
    _ship = Object().GetAbove<ActorLogicBoat>();
    _barrels = _ship ? _ship->Object().GetBelow<GunRecoil>(true) : nullptr;
    _abeam = transform().LocalEuler().y;
}

float GunDeck::Bearing(Vec3 way, float heading) const {
    return DeltaAngle(_abeam + heading, std::atan2(way.x, way.z) / DegreesToRadians);
}

// To where he will be when a ball has come there.
static Vec3 Lead(Vec3 way, Vec3 velocity) { return way + velocity * (way.Length() / Cannon::SPEED_OF_BALLS); }

// Only so far that he lies among their balls. Those ahead or astern they wait for.
float GunDeck::TrainingFor(Vec3 way, Vec3 velocity, float heading) const {
    const float bearing = Bearing(Lead(way, velocity), heading);
    return std::abs(bearing) > WAITS ? 0 : Clamp(MoveTowards(bearing, 0.f, _spread), -_most, _most);
}

// Whoever is nearest of those they reach; they stay with one until somebody else is clearly easier to hit. Nobody wants to
// be frozen.
Ref<ActorLogicBoat> GunDeck::Choose() const {
    constexpr float Reach = 28, Steady = 6, PerDegree = 0.3f;  // metres
    const float heading = _ship->transform().Yaw();
    Ref<ActorLogicBoat> best;
    float least = INFINITY;
    for (const Ref<ActorLogicBoat>& other : ActorDataBoat::_pListBoats()) {
        const Vec3 way = other->_pPosition() - _ship->_pPosition();
        if (way.LengthSqr() > Reach * Reach || !_ship->IsFoe(*other) || other->Freezes(*_ship)) continue;
        const float bearing = std::abs(Bearing(Lead(way, other->_pVelocity()), heading));
        if (bearing > WAITS) continue;
        const float beyond = std::max(bearing - _most - _spread, 0.f);
        const float cost = way.Length() + PerDegree * beyond - (other == _target ? Steady : 0);
        if (cost < least) least = cost, best = other;
    }
    return best;
}

void GunDeck::Train() {
    constexpr float Between = 0.2f, Eases = 6;  // seconds; a second
    _nextLook -= Time::Delta();
    if (_nextLook <= 0 || (_target && !_ship->IsFoe(*_target))) {
        _nextLook = Between;
        _target = Choose();
    }
    const float wanted = _target ? TrainingFor(_target->_pPosition() - _ship->_pPosition(), _target->_pVelocity(),
                                               _ship->transform().Yaw())
                                 : 0;
    const float fastest = _swing * Time::Delta();
    _training += Clamp((wanted - _training) * Clamp01(Eases * Time::Delta()), -fastest, fastest);
}

// They are laid a little astern, by as much as the ship's way carries their balls ahead, and so fire where they are
// trained at any speed. Captains who are bots always reckon with full speed, and miss more when they are slow.
void GunDeck::EachFrame() {
    if (!_ship || !_ship->_pIsInUse()) return;
    const float before = _training;
    Train();
    const float way = _ship->_pAssignedToBotUser() ? Cannon::MOST_INERTIA : Cannon::_pInertia(*_ship).Length();
    const float astern = std::asin(way * std::cos(_training * DegreesToRadians)) / DegreesToRadians;
    const bool isPort = DeltaAngle(0, _abeam) < 0;
    transform().SetLocalEuler({0, _abeam + _training + (isPort ? -astern : astern), 0});
    if (_training == before) return;
    for (const Ref<Transform>& each : _alike) each->SetLocalEuler({0, _abeam + _training, 0});
    if (_barrels) _barrels->Train(isPort ? eBoatSides::PORT : eBoatSides::STARBOARD, _training);
}
