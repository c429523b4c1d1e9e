/*
 * While active it listens to the damage of all actors, and keeps what other boats do to the local
 * player's ship. OnDamage only fills a slot of _hits; AfterEachFrame counts the slots down, and
 * fades, places and turns the arc of the same index.
 */
#include "ui/hud/HUDHitFrom.h"

#include <algorithm>
#include <cmath>

#include "presentation/camera/ControllerCamera.h"
#include "presentation/screens/ScreenHelper.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(HUDHitFrom, Component, _arcs)

void HUDHitFrom::OnActivation() {
    // Slots and arcs are matched by index, so there must be as many of the one as of the other.
    _hits.assign(_arcs.size(), {});
    ActorLogicBase::_OnActorDamageAny.Add(this, &HUDHitFrom::OnDamage);
}
void HUDHitFrom::OnDeactivation() { ActorLogicBase::_OnActorDamageAny.Remove(this, &HUDHitFrom::OnDamage); }

// Who hits again keeps his arc; a new one takes that which has been seen longest.
void HUDHitFrom::OnDamage(float amount, int actor, int damager) {
    const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    if (_hits.empty() || !own || amount <= 0 || actor != own->_pIdActor() || damager == actor ||
        !ActorDataBoat::FindActorLogicBoat(damager))
        return;
    auto hit = std::ranges::find(_hits, damager, &Hit::damager);
    // An unused slot has 0 left, so it is taken before one that still shows.
    if (hit == _hits.end()) hit = std::ranges::min_element(_hits, {}, &Hit::left);
    *hit = {damager, TIME_SHOWN};
}

void HUDHitFrom::AfterEachFrame() {
    const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    const Ref<Camera> camera = ControllerCamera::_pCamera();
    for (size_t i = 0; i < _hits.size(); ++i) {
        Hit& hit = _hits[i];
        const ActorLogicBoat* const other = ActorDataBoat::FindActorLogicBoat(hit.damager);
        // The time drops to 0 as soon as a ship or the camera is gone, so past the check below
        // neither own nor camera is null.
        hit.left = own && own->_pIsAlive() && other && camera ? std::max(hit.left - Time::Delta(), 0.f) : 0;
        const Vec3 way = other && own ? other->_pPosition() - own->_pPosition() : Vec3();  // the view looks north
        // Full for the first half of the time, then fading: with 0.225 of 0.9 seconds left, alpha
        // is 0.5.
        _arcs[i]->SetAlpha(way.Length() > BESIDE ? std::min(2 * hit.left / TIME_SHOWN, 1.f) : 0);
        if (hit.left == 0) continue;
        Transform& arc = _arcs[i]->transform();
        const Vec2 place = ScreenHelper::WorldToUISpace(*camera, own->_pPosition(), *arc.Parent());
        arc.SetLocalPosition({place.x, place.y, 0});
        // North gives 0 degrees, east -90.
        arc.SetLocalEuler({0, 0, std::atan2(-way.x, way.z) / DegreesToRadians});
    }
}
