#include "match/cameras/WreckView.h"

#include "progression/GlobalDefines.h"
#include "runtime/core/Ease.h"
#include "runtime/physics/Physics.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"

// The player sees who is named on his card, or, beside another's wreck, himself.
void WreckView::Begin(const Ref<ActorLogicProject>& ship, float distance, float elevation, bool isLast) {
    _ship = ship;
    _least = distance;
    _elevation = elevation;
    _isLast = isLast;
    _time = 0;
    const Ref<ActorLogicBoat> own = ActorDataBoat::FindLocalPlayerBoat();
    _victor = own;
    if (own && own.Get() == ship.Get()) _victor = ActorDataBoat::FindActorLogicBoat(own->_pSunkBy());
    Follow();
    // Metres: with more between them one would see little but water; even on the way there.
    constexpr float Near = 16, Far = 28;
    const Vec3 way = WayToVictor();
    _isVictorNear = _victor && way.Length() <= Near;
    if (!_isVictorNear && (way.Length() > Far || IsLandOn(way))) _victor = nullptr;
    _side = FindFreeSide();
}

// The camera would fly low over it.
bool WreckView::IsLandOn(Vec3 way) const {
    constexpr float Wide = 1;  // metre
    std::array<Ref<Collider>, 1> land;
    return Physics::OverlapCapsule(_place, _place + way, Wide, uint32_t(GlobalDefines::LAYERMASK_ISLANDS),
                                   Triggers::Ignore, land) > 0;
}

// Its model drifts on. Where it has gone under there are still planks to be seen.
void WreckView::Follow() {
    if (!_ship || !_ship->_pIsInUse()) return;
    const auto ship = _ship.As<ActorLogicBoat>();
    const Transform* const hull = ship && ship->_pActorVisBoat() ? ship->_pActorVisBoat()->_pHull() : nullptr;
    const Vec3 place = hull ? hull->Position() : _ship->_pPosition();
    _place = {place.x, 0, place.z};
}

Vec3 WreckView::WayToVictor(float inSeconds) const {
    if (!_victor || !_victor->_pIsInUse() || _victor->_pIsDead()) return {};
    const Vec3 way = _victor->_pPosition() + _victor->_pForward() * (_victor->_pSpeed() * inSeconds) - _place;
    return {way.x, 0, way.z};
}

float WreckView::TurnedToVictor() const {
    constexpr float UntilVictor = 2, Moves = 0.9f;  // seconds: then little of the wreck is left to be seen
    return Eased(Ease::InOutSine, Clamp01((_time - UntilVictor) / Moves));
}

Vec3 WreckView::SeenWayToVictor() const {
    constexpr float Behind = 0.45f;  // seconds by which the camera lags
    return WayToVictor(Behind * TurnedToVictor());
}

// Where there is nobody to go on to, it would soon see nothing but water from there.
float WreckView::_pDrawnBack() const { return _victor ? 0 : TurnedToVictor(); }

// First it looks at the wreck, then it goes with whoever has sunk it: else he would sail out of the picture.
Vec3 WreckView::BetweenThem() const {
    constexpr float Share = 0.45f, Most = 6;  // metres
    const Vec3 way = SeenWayToVictor();
    const float atFirst = _isVictorNear ? std::min(Share * way.Length(), Most) : 0;
    return way.Normalised() * Lerp(atFirst, way.Length(), TurnedToVictor());
}

// First large words lie over the upper part of the picture, then his card over the lower one.
Vec3 WreckView::PastWords(float distance) const {
    constexpr float Words = -0.09f, Card = 0.1f, Masts = 0.03f;  // shares of the distance, towards the camera
    constexpr float UntilCard = 1.2f, Moves = 1;                 // seconds
    const Vec3 back = Quat::About(Vec3::Up(), _side) * -Vec3::Forward();
    const float overCard = Lerp(Card, Masts, _victor ? TurnedToVictor() : 0);
    return back * (distance * Lerp(Words, overCard, Eased(Ease::InOutSine, Clamp01((_time - UntilCard) / Moves))));
}

float WreckView::Distance() const { return DistanceFor(SeenWayToVictor(), _side); }

// Both lie between the words above and the card below.
float WreckView::DistanceFor(Vec3 way, float side) const {
    constexpr float Seen = 14;  // metres
    const float both = _isVictorNear ? std::min(way.Length(), Seen) * (1 - TurnedToVictor()) : 0;
    const Vec3 seen = Quat::About(Vec3::Up(), -side) * way.Normalised() * both;
    return std::max({_least, 10.5f + 1.5f * std::abs(seen.z), 6 + 0.8f * std::abs(seen.x)});
}

// So near to a wreck, a roof, a palm or a ship that sails by would fill half of the picture. It never looks back, except at
// the last one: one would lose one's bearings.
float WreckView::FindFreeSide() const {
    constexpr float Turned = 0.5f, Quarter = 90;  // as bad as so much of a thing in the way
    constexpr float Soon = 1.5f;                  // seconds: by then one looks
    const Vec3 victor = _isVictorNear ? WayToVictor(Soon) : Vec3();
    float found = 0, least = INFINITY;
    for (const float side : {0, 20, -20, 40, -40, 60, -60, 90, -90, 120, -120, 150, -150, 180}) {
        if (!_isLast && std::abs(side) > Quarter) break;
        const float turned = _isLast ? 0 : Turned * std::abs(side) / Quarter;
        const float inTheWay = InTheWay(side, victor) + turned;
        if (inTheWay < least) least = inTheWay, found = side;
    }
    return found;
}

float WreckView::InTheWay(float side, Vec3 victor) const {
    constexpr float Wide = 3.5f, High = 4.5f, Hull = 5;  // metres; above the beaches, past the ship
    constexpr float Long = 9, Masts = 8;  // metres: two ships end to end; so far they hide what is behind
    const Vec3 way = Quat::About(Vec3::Up(), side) * -Vec3::Forward();
    const Vec3 middle = _place + victor * (_isLast ? 0 : 0.5f) + Vec3::Up() * High;
    const float away = _isLast ? _least : DistanceFor(victor, side) * std::cos(_elevation * DegreesToRadians);
    std::array<Ref<Collider>, 8> things;
    float count = float(Physics::OverlapCapsule(middle + way * Hull, middle + way * away, Wide,
                                                uint32_t(GlobalDefines::LAYERMASK_ISLANDS), Triggers::Ignore, things));
    constexpr float Beside = 9, Less = 0.3f;  // metres
    if (Physics::OverlapCapsule(middle, middle + way * away, Beside, uint32_t(GlobalDefines::LAYERMASK_ISLANDS),
                                Triggers::Ignore, things) > 0)
        count += Less;
    for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats()) {
        if (!ship->_pIsInUse() || ship->_pIsDead() || ship == _victor || ship.Get() == _ship.Get()) continue;
        const Vec3 place = ship->_pPosition() - _place;
        const float before = Dot(place, way);
        if (before > 0 && before < Masts && (place - way * before).Length() < Hull) ++count;
    }
    // Side by side they hide each other least, and fit into the picture best. The last wreck lies nearer than who has won.
    constexpr float Behind = 0.4f;
    const float along = Dot(way, victor.Normalised());
    const float hides = victor.Length() > Long ? 0.5f : along > 0 ? 1.6f : 1.2f;
    return count + hides * (_isLast ? 2 * std::max(along + Behind, 0.f) : std::abs(along));
}
