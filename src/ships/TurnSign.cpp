#include "ships/TurnSign.h"

#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/interface/CanvasGroup.h"
#include "runtime/picture/Camera.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(TurnSign, Component, _arrow, _patience, _calm)

// Who lies dead ahead is as near to both sides: then it stays with the first.
int TurnSign::Choose(const std::array<float, 2>& untilGunsBear) const {
    constexpr float Clearly = 0.3f, Steady = 0.5f;  // seconds; a helm put over and back leads nowhere
    const float sooner = untilGunsBear[0] - untilGunsBear[1];
    return _side != 0 && (std::abs(sooner) < Clearly || _steadyFor < Steady) ? _side : sooner > 0 ? 1 : -1;
}

// A ship that sails away from the camera hides the water before its bow.
static float HiddenBefore(Vec3 course) {
    constexpr float Most = 3.2f;  // metres
    const Ref<Camera> camera = ControllerCamera::_pCamera();
    if (!camera) return 0;
    const Vec3 view = camera->transform().Forward();
    return Most * Clamp01(Dot(course, Vec3{view.x, 0, view.z}.Normalised()));
}

void TurnSign::Show(const ActorLogicBoat& ship, const std::optional<std::array<float, 2>>& untilGunsBear,
                    bool gunsBear) {
    constexpr float Quick = 6, Calms = 1.2f, Stays = 0.8f;  // shares a second; seconds
    _missedFor = untilGunsBear ? 0 : _missedFor + Time::Delta();
    if (gunsBear) _wantedFor = 0;  // whoever turned on would lose his shot again
    _wantedFor = untilGunsBear || (_wantedFor > 0 && _missedFor < Stays) ? _wantedFor + Time::Delta() : 0;
    int side = 0;
    if (_wantedFor > _patience) side = untilGunsBear ? Choose(*untilGunsBear) : _side;
    _steadyFor += Time::Delta();
    if (_light <= 0 && std::exchange(_side, side) != side) _steadyFor = 0;
    const float calm = Clamp01((_wantedFor - _patience) / Calms - 0.5f);
    _light = MoveTowards(_light, side != 0 && side == _side ? Lerp(1, _calm, calm) : 0, Quick * Time::Delta());
    if (!ship._pIsAlive()) _light = _wantedFor = 0;  // time almost stands still then
    if (_arrow->Object().IsActiveSelf() != _light > 0) _arrow->Object().SetActive(_light > 0);
    if (_light <= 0) return;
    _arrow->SetAlpha(_light);
    const Quat course = Quat::About(Vec3::Up(), ship.transform().Yaw());  // the ship heels, the water doesn't
    const Vec3 place = ship._pPosition() + course * Vec3::Forward() * HiddenBefore(course * Vec3::Forward());
    _arrow->transform().SetPosition({place.x, transform().Position().y, place.z});
    _arrow->transform().SetRotation(course * Quat::FromEuler({90, 0, 0}));
    _arrow->transform().SetLocalScale({float(_side), 1, 1});
}
