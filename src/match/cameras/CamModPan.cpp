#include "match/cameras/CamModPan.h"

#include "actors/ActorLogicProject.h"
#include "engine/data/MathHelper.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Physics.h"
#include "runtime/picture/Light.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(CamModPan, CamModBase, _lookOffsetPanning, _offsetFromTargetPanning, _panSpeed, _positionEaseTimePanning,
         _lookOffsetWinner, _offsetFromWinner, _panSpeedWinner, _approach)

void CamModPan::StartUse() {
    CamModBase::StartUse();
    BeginFromHere(true);
    _isForWinner = false;
    _panOverride = nullptr;
    _targetActor = Target() ? Target()->Object().Get<ActorLogicProject>() : nullptr;
    if (!_targetActor) return;
    LookAt(*_targetActor);
    _posCamDesired = Goal(*_targetActor);
}

void CamModPan::Update() {
    CamModBase::Update();
    if (!_targetActor || !_targetActor->_pIsInUse() || _targetActor->_pIsDead()) return;
    const ActorLogicProject& focus = _panOverride ? *_panOverride : *_targetActor;
    LookAt(focus);
    _posCamDesired = MathHelper::LambdaApproach(ControllerCamera::_pPosCamera(), Goal(focus), _positionEaseTimePanning);
}

// Land that rises behind the masts looks as if it stood on the ship; the nearer, the larger. The camera will go on round
// it, so what comes next counts, too.
static float Clutter(Vec3 mast, Vec3 away) {
    constexpr float Far = 260;  // metres: a tall one shows across the sea
    float clutter = 0;
    for (const float turn : {-14, -7, 0, 7, 14, 20}) {
        const Vec3 way = Quat::About(Vec3::Up(), turn) * away;
        if (const auto land = Physics::Ray(mast, way, Far, GlobalDefines::LAYERMASK_ISLANDS, Triggers::Ignore))
            clutter += 1 - land->distance / Far;
    }
    return clutter;
}

// On the sea's plane; none without a sun.
static Vec3 WayOfLight() {
    const auto sun = std::ranges::find(Light::All(), Light::Kind::SUN, &Light::GetKind);
    const Vec3 light = sun == Light::All().end() ? Vec3() : (*sun)->transform().Forward();
    return Vec3{light.x, 0, light.z}.Normalised();
}

// A wreck burns and smokes, and would hide what is behind it.
static Vec3 WayToWreck(const ActorLogicProject& from) {
    constexpr float Near = 20;  // metres
    for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats()) {
        const Vec3 way = ship->_pPosition() - from._pPosition();
        if (ship->_pIsInUse() && ship->_pIsDead() && way.Length() < Near) return Vec3{way.x, 0, way.z}.Normalised();
    }
    return {};
}

void CamModPan::ShowBestSide() { FindBestSide(false); }
Vec3 CamModPan::ShowWinner(bool isNear) {
    constexpr float Quarter = 42;  // degrees
    _isForWinner = isNear;
    FindBestSide(true);
    const Vec3 way = Quat::About(Vec3::Up(), _panAngle) * -Vec3::Forward();
    return Quat::About(Vec3::Up(), Dot(Cross(Vec3::Up(), way), WayOfLight()) > 0 ? Quarter : -Quarter) * way;
}

void CamModPan::FindBestSide(bool anySide) {
    if (!_targetActor) return;
    constexpr float Quarter = 45, Step = 10;                      // degrees
    constexpr float Shade = 4, Wreck = 4, Hidden = 8, Masts = 2;  // how much each of them spoils a view
    const uint32_t land = uint32_t(GlobalDefines::LAYERMASK_ISLANDS);
    const Vec3 ship = _targetActor->_pCameraTargetPos() + Vec3{0, 2, 0};
    const Vec3 mast = ship + Vec3::Up() * 3;
    const Vec3 light = WayOfLight(), wreck = WayToWreck(*_targetActor);
    float best = -INFINITY, found = _panAngle;
    for (float angle = 0; angle < 360; angle += Step) {
        const Vec3 way = Quat::About(Vec3::Up(), angle) * _offsetFromTargetPanning;
        const Vec3 flat = Vec3{way.x, 0, way.z}.Normalised();
        const float off = (Angle(_targetActor->_pForward(), flat) - Quarter) / 60;
        float worth = (anySide ? 0 : -off * off) - Shade * Dot(light, flat) - Wreck * std::max(Dot(wreck, flat), 0.f);
        // To the ship, past both of its sides and its masts, and where the camera itself stands and goes.
        const Vec3 aside = Cross(Vec3::Up(), flat) * 4;
        for (const Vec3 from : {ship, ship + aside, ship - aside, mast})
            for (const float turn : {0, 25})
                if (Physics::Ray(from, Quat::About(Vec3::Up(), turn) * way.Normalised(), way.Length() + 4, land,
                                 Triggers::Ignore))
                    worth -= Hidden;
        worth -= Masts * Clutter(mast, -flat);
        if (worth > best) best = worth, found = angle;
    }
    _panAngle = found;
    LookAt(*_targetActor);
    _posCamDesired = Goal(*_targetActor);
}

// The offset turns with the pan, not with the ship.
void CamModPan::LookAt(const ActorLogicProject& actor) {
    _panAngle += Time::Delta() * (_isForWinner ? _panSpeedWinner : _panSpeed);
    const float turn = _panAngle - actor._pRotation().Euler().y;
    _posLookAtDesired = actor._pCameraTargetTrans().PointToWorld(
        Quat::About(Vec3::Up(), turn) * (_isForWinner ? _lookOffsetWinner : _lookOffsetPanning));
}

Vec3 CamModPan::Goal(const ActorLogicProject& actor) const {
    const Vec3 offset =
        _isForWinner ? _offsetFromWinner * (1 / (1 + _approach * _timeActive)) : _offsetFromTargetPanning;
    return actor._pCameraTargetPos() + Quat::About(Vec3::Up(), _panAngle) * offset;
}
