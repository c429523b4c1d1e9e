/*
 * Lays an arched row of points from one ship to another and shows it with objects from the local
 * pool. Each Update rebuilds the points, lets the grown share rise and places one link object for
 * each segment reached, with a tip at the moving end. With fewer than two points, as when a ship
 * is no longer afloat, the growth starts over and the objects are given back.
 */
#include "ships/links/ShipLink.h"

#include "net/pools/PoolHubLocal.h"
#include "runtime/core/Log.h"
#include "runtime/core/Time.h"
#include "ships/ActorVisualBoat.h"

// ---- the chain ----

ShipLink::ShipLink(ActorVisualBoat* boatOwner, ActorVisualBoat* boatTarget)
    : _boatOwner(boatOwner), _boatTarget(boatTarget) {}
ShipLink::ShipLink(Vec3 posOrigin, ActorVisualBoat* boatTarget) : _boatTarget(boatTarget), _posOrigin(posOrigin) {}

bool ShipLink::IsAfloat(const Ref<ActorVisualBoat>& ship) { return ship && !ship->_pIsDead() && ship->_pIsInUse(); }
bool ShipLink::_pIsValid() const { return IsAfloat(_boatOwner) && IsAfloat(_boatTarget); }
Vec3 ShipLink::_pPosOrigin() const { return _boatOwner ? _boatOwner->_pTargetPos() : _posOrigin; }

void ShipLink::UpdateChain() {
    _killChain.clear();
    if (!_pIsValid()) return;
    const int count = _pNumChainLinks();
    const Vec3 from = _pPosOrigin(), to = _boatTarget->_pTargetPos() + Vec3::Up() * _heightAboveTarget;
    for (int i = 0; i < count; ++i) {
        // Five points get the shares 0, 0.25, 0.5, 0.75 and 1; the sine lifts the middle one by
        // the full height and leaves the ends in place. A single point would divide by zero
        // without the check.
        const float share = count > 1 ? float(i) / float(count - 1) : 0;
        const Vec3 lift = Vec3::Up() * (std::sin(share * Pi) * _pArchHeight());
        _killChain.push_back({Lerp(from, to, share) + lift, Vec3::Up()});
    }
}

// ---- what one sees of it ----

void ShipLinkVisible::Update() {
    UpdateChain();
    _shareGrown = std::min(_shareGrown + Time::Delta() / _pTimeFill(), 1.f);
    UpdateBeamLinks();
}
void ShipLinkVisible::Clear() {
    ShipLink::Clear();
    ReturnBeamToPool();
}

void ShipLinkVisible::UpdateBeamLinks() {
    if (!PoolHubLocal::_pExists()) return;
    if (_killChain.size() < 2) {
        _shareGrown = 0;
        return ReturnBeamToPool();
    }
    PoolHubLocal& pool = *PoolHubLocal::_pInstance();
    if (!_goEndObject) _goEndObject = pool.RequestPooledObject(_pPooledTypeTip(), true);
    if (_goEndObject) _goEndObject->SetActive(true);

    const size_t segments = _killChain.size() - 1;
    // Counted in segments: 4 segments grown to 0.6 give 2.4, so three links are out and the third
    // ends at 0.4 of its segment.
    const float drawn = _shareGrown * float(segments);
    size_t placed = 0;
    for (; placed < segments && float(placed) < drawn; ++placed) {
        // Links from earlier updates are used again; when the pool has none left, the row stays
        // short and the next update asks again.
        if (placed == _links.size()) {
            const Ref<SceneObject> link = pool.RequestPooledObject(_pPooledTypeLink(), true);
            if (!link) {
                Log::Warning("ShipLinkVisible - link object not found in pool");
                break;
            }
            link->SetActive(true);
            _links.push_back(link);
        }
        const Vec3 from = _killChain[placed]._pos, next = _killChain[placed + 1]._pos;
        const Vec3 end = Lerp(from, next, drawn - float(placed));
        if (_links[placed]) {
            Transform& link = _links[placed]->transform();
            link.SetPose(from, Quat::Look(next - from));
            link.SetLocalScale({_pWidth(), _pWidth(), Distance(from, end)});
        }
        if (!_pLinkComplete() && float(placed + 1) >= drawn) PlaceTip(placed, end, end - from);
    }
    if (_pLinkComplete() && _goEndObject) {
        _goEndObject->transform().SetPosition(_killChain.back()._pos);
        _goEndObject->transform().SetForward(_allignTipToTargetOnConnect
                                                 ? _boatTarget->_pForward()
                                                 : (_killChain.back()._pos - _killChain.front()._pos).Normalised());
    }
    Shorten(placed);
}

// It follows the bends by and by.
void ShipLinkVisible::PlaceTip(size_t segment, Vec3 end, Vec3 way) {
    if (!_goEndObject) return;
    Transform& tip = _goEndObject->transform();
    tip.SetPosition(end);
    // On the first segment the tip takes its direction at once; later it turns by at most Pi times
    // the frame's time.
    tip.SetForward(segment == 0 ? way.Normalised() : TurnTowards(tip.Forward(), way.Normalised(), Pi * Time::Delta()));
}

namespace {

void GiveBack(const Ref<SceneObject>& object, ePooledTypeLocal type) {
    if (!object) return;
    // An object the pool doesn't take back is destroyed, so it doesn't stay behind in the scene.
    if (!PoolHubLocal::_pExists() || !PoolHubLocal::_pInstance()->ReturnInstance(object->Id(), type)) Destroy(*object);
}

}  // namespace

void ShipLinkVisible::Shorten(size_t segments) {
    // Taken from the end, so the links that stay still match their segments by index.
    for (; _links.size() > segments; _links.pop_back()) GiveBack(_links.back(), _pPooledTypeLink());
}
void ShipLinkVisible::ReturnBeamToPool() {
    Shorten(0);
    GiveBack(_goEndObject, _pPooledTypeTip());
    // Cleared so that the next update requests a new tip and doesn't move the one given back.
    _goEndObject = nullptr;
}
