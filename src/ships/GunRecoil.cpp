/*
 * Kick puts a gun half a metre back, and EachFrame brings it home until the distance kept for its
 * side is zero. Show alone turns that distance into a position, and passes over a side whose model
 * wasn't found.
 */
#include "ships/GunRecoil.h"

#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

DESCRIBE(GunRecoil, Component)

void GunRecoil::OnCreation() {
    constexpr const char* models[] = {"hull/cannonLeft", "hull/cannonRight"};
    for (size_t side = 0; side < _guns.size(); ++side)
        if (Transform* const model = transform().FindChild(models[side]))
            _guns[side].model = model, _guns[side].place = model->LocalPosition();
}

void GunRecoil::Kick(eBoatSides side) {
    constexpr float Far = 0.5f;
    if (size_t(side) < _guns.size()) _guns[size_t(side)].back = Far;
}

void GunRecoil::EachFrame() {
    constexpr float Returns = 0.9f;  // metres a second
    for (size_t side = 0; side < _guns.size(); ++side) {
        if (_guns[side].back == 0) continue;
        // From 0.5 at 0.9 a second it is home after about 0.56 seconds. MoveTowards ends on
        // exactly 0, on which the test above relies.
        _guns[side].back = MoveTowards(_guns[side].back, 0.f, Returns * Time::Delta());
        Show(side);
    }
}

void GunRecoil::OnDeactivation() {
    for (size_t side = 0; side < _guns.size(); ++side) {
        _guns[side].back = 0;
        Show(side);
    }
}

void GunRecoil::Show(size_t side) {
    const Gun& gun = _guns[side];
    const float inwards = side == size_t(eBoatSides::PORT) ? 1 : -1;
    if (gun.model) gun.model->SetLocalPosition(gun.place + Vec3{gun.back * inwards, 0, 0});
}
