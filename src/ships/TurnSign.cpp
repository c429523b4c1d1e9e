#include "ships/TurnSign.h"

#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/interface/CanvasGroup.h"
#include "runtime/picture/Camera.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(TurnSign, Component, _arrow, _patience, _calm, _heeded)

float TurnSign::TurnsOf(const ActorLogicBoat& ship) {
    constexpr float Steered = 70;                              // degrees off the bow
    const float speed = ship._pActorDataBoat()->_pSpeedMax();  // whoever steers gets under way
    return Steered * ship._pActorDataBoat()->_pAngVelDeg() * speed / ActorLogicBoat::ANG_VEL_DAMPING;
}

// Who lies dead ahead is as near to both sides: then it stays with the first.
int TurnSign::FindSooner(const std::array<float, 2>& untilGunsBear) const {
    constexpr float Clearly = 0.3f;  // seconds
    const float sooner = untilGunsBear[0] - untilGunsBear[1];
    return _sooner != 0 && std::abs(sooner) < Clearly ? _sooner : sooner > 0 ? 1 : -1;
}

// A helm put over and back leads nowhere: the other side has to be better for a while, and none is shown meanwhile.
int TurnSign::Choose(const std::array<float, 2>& untilGunsBear) {
    constexpr float Steady = 0.5f, UntilOther = 0.8f, Forgotten = 3;  // seconds
    const int sooner = FindSooner(untilGunsBear);
    _soonerFor = std::exchange(_sooner, sooner) == sooner ? _soonerFor + Time::Delta() : 0;
    if (_side == 0 || sooner == _side || _unseenFor > Forgotten) return sooner;
    if (_light > 0 && _seenFor < Steady) return _side;
    return _soonerFor > UntilOther ? sooner : 0;
}

// A ship that sails away from the camera hides the water before its bow.
static float HiddenBefore(Vec3 course) {
    constexpr float Most = 3.2f;  // metres
    const Ref<Camera> camera = ControllerCamera::_pCamera();
    if (!camera) return 0;
    const Vec3 view = camera->transform().Forward();
    return Most * Clamp01(Dot(course, Vec3{view.x, 0, view.z}.Normalised()));
}

void TurnSign::Insist() {
    _wantedFor = std::max(_wantedFor, _patience);
    _swell = 0.35f;
}

void TurnSign::Show(const ActorLogicBoat& ship, const std::optional<std::array<float, 2>>& untilGunsBear,
                    bool gunsBear) {
    constexpr float Quick = 6, Calms = 1.2f, Stays = 0.8f;  // shares a second; seconds
    _missedFor = untilGunsBear ? 0 : _missedFor + Time::Delta();
    if (gunsBear) _wantedFor = 0;  // whoever turned on would lose his shot again
    _wantedFor = untilGunsBear || (_wantedFor > 0 && _missedFor < Stays) ? _wantedFor + Time::Delta() : 0;
    int side = 0;
    if (_wantedFor > _patience) side = untilGunsBear ? Choose(*untilGunsBear) : _side;
    if (_light <= 0 && side != 0) _side = side;
    if (untilGunsBear && side != 0) SetCourse(ship, untilGunsBear->at(side > 0));
    _seenFor = _light > 0 ? _seenFor + Time::Delta() : 0;
    _unseenFor = _light > 0 ? 0 : _unseenFor + Time::Delta();
    const float calm = Clamp01((_wantedFor - _patience) / Calms - 0.5f);
    _light = MoveTowards(_light, side != 0 && side == _side ? Lerp(1, _calm, calm) : 0, Quick * Time::Delta());
    if (!ship._pIsAlive()) _light = _wantedFor = 0;  // time almost stands still then
    if (_arrow->Object().IsActiveSelf() != _light > 0) _arrow->Object().SetActive(_light > 0);
    _swell = MoveTowards(_swell, 0, 0.7f * Time::Delta());
    if (_light > 0) ShowArrow(ship);
}

// Beyond the heading at which guns bear: a ship turns the more slowly the less it is steered off its course. The place stays
// while the ship comes about, so that a thumb can rest there.
void TurnSign::SetCourse(const ActorLogicBoat& ship, float untilGunsBear) {
    constexpr float Beyond = 60, Most = 125;  // degrees; more would be the other way round soon
    constexpr float Follows = 150;            // degrees a second
    const float off = std::min(untilGunsBear * TurnsOf(ship) + Beyond, Most);
    const float course = ship.transform().Yaw() + off * float(_side);
    _course = _light > 0 ? MoveTowardsAngle(_course, course, Follows * Time::Delta()) : course;
}

void TurnSign::ShowArrow(const ActorLogicBoat& ship) {
    constexpr float There = 35, Quick = 3;  // degrees; shares a second
    const Vec2 steered = ship._pCourse();
    const bool isHeeded =
        steered != Vec2() && std::abs(DeltaAngle(std::atan2(steered.x, steered.y) / DegreesToRadians, _course)) < There;
    _arrowLight = MoveTowards(_arrowLight, isHeeded && _swell == 0 ? _heeded : 1, Quick * Time::Delta());
    _arrow->SetAlpha(_light * _arrowLight);
    const Quat course = Quat::About(Vec3::Up(), ship.transform().Yaw());  // the ship heels, the water doesn't
    const Vec3 place = ship._pPosition() + course * Vec3::Forward() * HiddenBefore(course * Vec3::Forward());
    _arrow->transform().SetPosition({place.x, transform().Position().y, place.z});
    _arrow->transform().SetRotation(course * Quat::FromEuler({90, 0, 0}));
    _arrow->transform().SetLocalScale(Vec3{float(_side), 1, 1} * (1 + _swell));
}
