/*
 * Computes where the camera goes around a pirate ashore: three ways to follow him, and one to
 * watch his dance. StartUse finds the actor on the target and frames him, and Update then sets a
 * desired position and look-at point. The first camera eases both itself; the other two share a
 * base that reads where he is drawn, holds the distance within a ring and smooths the height.
 * SetOffsets writes static values that the following cameras add when they build their goals.
 */
#include "islands/cameras/CamModIslandHop.h"

#include "engine/core/PlaneExtensions.h"
#include "engine/data/MathHelper.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "islands/hopper/ActorVisualIslandHopper.h"
#include "islands/hopper/CharacterController_Human.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/GameData.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Collider.h"
#include "runtime/physics/Physics.h"
#include "runtime/picture/Camera.h"
#include "ui/hud/ScreenIslandHop.h"

DESCRIBE(CamModIsalndHop, CamModBase, _speedRotateMax, _xzOffset, _yOffset, _timeEaseLookAt, _timeEasePos)
DESCRIBE(CamModIslandHop2, CamModBase, _distFromHopper, _distFromHopperMax, _distFromLookMax, _heightFromHopper)
DESCRIBE(CamModIslandHop3, CamModBase, _forwardAngle, _lookAtHeight, _distRadiusMin, _distRadiusMax, _distFromLookMax,
         _heightFromHopper, _speedRotateMax, _speedPosMaxStationaryOverride)
DESCRIBE(CamModPirateCelebrate, CamModBase, _offsetFromTarget, _heightFromTarget)

using Extensions::Level;

namespace {

template <class Actor>
Ref<Actor> ActorOn(const Ref<Transform>& target) {
    // Null without a target, and also when its object has no such actor.
    return target ? target->Object().Get<Actor>() : nullptr;
}

}  // namespace

eCameraMods IslandCameras::Following() {
    // Without game data the choice falls on V2, so this can be asked before an instance exists.
    const bool isFirst = GameData::_pInstance() && GameData::_pInstance()->_useIslandCameraV2;
    return isFirst ? eCameraMods::ISLAND_HOPPER_FOLLOW_V1 : eCameraMods::ISLAND_HOPPER_FOLLOW_V2;
}

bool IslandCameras::IsPlayersPirate(const Collider& other) {
    const auto* const pirate = other.Object().Get<ActorLogicIslandHopper>();
    return pirate && pirate->_pIsPlayer();
}

void IslandCameras::SetOffsets(float back, float up) {
    // Static and set on all three, so the offsets hold whichever camera is in use and outlast a
    // change between them, until they are reset.
    CamModIsalndHop::_offsetDeltaXZ = CamModIslandHop2::_distDelta = CamModIslandHop3::_distDelta = back;
    CamModIsalndHop::_offsetDeltaY = CamModIslandHop2::_heightDelta = CamModIslandHop3::_heightDelta = up;
}

// ---- the first: it swings ----

void CamModIsalndHop::StartUse() {
    CamModBase::StartUse();
    BeginFromHere(false);
    _targetActor = ActorOn<ActorLogicIslandHopper>(Target());
    Update();
}

void CamModIsalndHop::Update() {
    CamModBase::Update();
    if (!_targetActor) return;
    const Vec3 before = ControllerCamera::_pPosCamera(), target = _targetActor->_pTargetPos();
    const Vec3 behind = -_targetActor->_pDirMove().Normalised();
    Vec3 bearing = Level(before - target).Normalised();
    // While he has no direction of movement the bearing stays. The turn grows with his speed: at
    // 90 degrees a second, half speed and a frame of 1/60 second it is 0.75 degrees.
    if (behind != bearing && behind != Vec3())
        bearing = TurnTowards(bearing, behind,
                              _speedRotateMax * DegreesToRadians * Time::Delta() * _targetActor->_pSpeedNormalised())
                      .Normalised();
    const Vec3 goal = target + bearing * (_xzOffset + _offsetDeltaXZ) + Vec3::Up() * (_yOffset + _offsetDeltaY);
    _posCamDesired = MathHelper::LambdaApproach(before, goal, _timeEasePos);
    _posLookAtDesired =
        MathHelper::LambdaApproach(ControllerCamera::_pPosLookAt(), _targetActor->_pLookOriginPos(), _timeEaseLookAt);
}

// ---- the ring ----

void CamModIslandRing::TakeTarget() {
    _targetActor = ActorOn<ActorLogicIslandHopper>(Target());
    // A time long past makes the first weight in KeepClear practically 1, so the height starts at
    // its goal and not at what an earlier use left.
    _placedAt = -1000;
}

Vec3 CamModIslandRing::Seen() const {
    const ActorVisualIslandHopper* const visual = _targetActor->_pActorVisIslandHopper();
    const Vec3 place = visual ? visual->_pPositionSeen() : _targetActor->_pPosition();
    return {place.x, std::max(place.y, 0.f), place.z};  // it does not follow him under water
}
Vec3 CamModIslandRing::Forward() const {
    const ActorVisualIslandHopper* const visual = _targetActor->_pActorVisIslandHopper();
    return visual && visual->_pTransModel() ? visual->_pTransModel()->Forward() : _targetActor->_pForward();
}

// Changes only the distance over the ground, not bearing or height. In a ring of 4 to 7 m, a
// camera at 9 m comes in to 7 and one at 3 goes out to 4. Straight above him there is no bearing,
// so it goes behind his model.
Vec3 CamModIslandRing::InRing(Vec3 pos) const {
    if (!_targetActor) return pos;
    const Vec3 middle = Seen(), way = Level(pos - middle);
    const float distance = way.Length(), kept = Clamp(distance, Least(), Most());
    // Exact comparison works here, because clamping returns a distance within the ring unchanged.
    if (distance == kept) return pos;
    const Vec3 direction = distance > 0 ? way / distance : -Level(Forward()).Normalised();
    return Vec3{middle.x, pos.y, middle.z} + direction * kept;
}

// Its travel lags behind him as he climbs, so that it would see floors from below. It doesn't hop along with each jump.
Vec3 CamModIslandRing::KeepClear(Vec3 pos) {
    constexpr float Usual = 3.4f, Lowest = 2.4f, Highest = 5, Rate = 5;  // metres over his feet; a second
    if (!_targetActor) return pos;
    const Vec3 place = Seen();
    if (const Ref<Camera> camera = ControllerCamera::_pCamera()) camera->KeepInSight(place);
    const float seconds = float(Time::Now() - std::exchange(_placedAt, Time::Now()));
    // The weight follows the time since the last call, so the frame rate hardly matters: 1/60
    // second closes about 8 percent of the gap.
    _height = Lerp(_height, std::max(pos.y, place.y + Usual), 1 - std::exp(-Rate * seconds));
    // The clamped height is what is kept, so the next call eases from within the bounds. A sudden
    // fall or climb thus moves the eye at once as far as the bounds demand.
    pos.y = _height = Clamp(_height, place.y + Lowest, place.y + Highest);
    return pos;
}

Vec3 CamModIslandRing::ValidateFinalLookAtPos(Vec3 pos) const {
    // Limits how far the look-at point may trail the desired one: with a limit of 2 m, a point 5 m
    // off is brought to 2 m from it, on the same side.
    return _posLookAtDesired + MoveTowards(Vec3(), pos - _posLookAtDesired, LookAtMost());
}

// ---- the second: behind his back ----

void CamModIslandHop2::StartUse() {
    CamModBase::StartUse();
    BeginFromHere(false);
    TakeTarget();
    SnapToTargets();
}
void CamModIslandHop2::SnapToTargets() {
    if (!_targetActor) return;
    _posLookAtDesired = Seen();
    _posCamDesired =
        Seen() - Forward() * (_distFromHopper + _distDelta) + Vec3::Up() * (_heightFromHopper + _heightDelta);
}
void CamModIslandHop2::Update() {
    CamModBase::Update();
    SnapToTargets();
    // The offset can carry the goal out of the ring: 4 m and an offset of 5 make 9, which comes
    // back to 7.
    _posCamDesired = InRing(_posCamDesired);
}

// ---- the third: it keeps its bearing ----

std::optional<float> CamModIslandHop3::_pSpeedPosMaxOverride() const {
    // The lower limit or none: the stationary speed applies only while he isn't being steered.
    return _hasInput ? std::nullopt : std::optional(_speedPosMaxStationaryOverride);
}

static std::optional<float> WhileTurned(float value) {
    // Overrides only in a frame with a drag; otherwise the value is left unset.
    return ScreenIslandHop::_deltaX != 0 ? std::optional(value) : std::nullopt;
}
std::optional<float> CamModIslandHop3::_pDistForMaxSpeedOverride() const { return WhileTurned(1); }  // metres
std::optional<float> CamModIslandHop3::_pAccelPosSpeedOverride() const { return WhileTurned(40); }  // metres a second²

Vec3 CamModIslandHop3::RotatePointAroundPivot(Vec3 point, Vec3 pivot, Vec3 angles) {
    return pivot + Quat::FromEuler(angles) * (point - pivot);
}

void CamModIslandHop3::StartUse() {
    CamModBase::StartUse();
    BeginFromHere(false);
    TakeTarget();
    SnapToTargets();
    // Sound is heard from the pirate's place, not from the camera's.
    if (_targetActor) SoundFacade::MakeAudioListenerTrackTransform(_targetActor->transform());
}

void CamModIslandHop3::SnapToTargets() {
    if (!_targetActor) return;
    _posLookAtDesired = Seen() + Vec3::Up() * _lookAtHeight;
    _posCamDesired =
        Seen() - Forward() * (_distRadiusMin + _distDelta) + Vec3::Up() * (_heightFromHopper + _heightDelta);
}

void CamModIslandHop3::Update() {
    CamModBase::Update();
    const Ref<CharacterController_Human>& stick = CharacterController_Human::_pInstance();
    // Without a stick the whole update is skipped, so the pose and _hasInput stay as they were.
    if (!stick) return;
    _hasInput = stick->_pIsDragging();
    if (!_targetActor) return;
    const Vec3 place = Seen(), forward = Forward();
    Vec3 bearing = Level(place - ControllerCamera::_pPosCamera()).Normalised();
    // The bearing points from the camera to him, so 1 means that he runs straight away from it and
    // -1 straight towards it. At 60 degrees the limit is -0.5: only when he comes within 60
    // degrees of straight at the camera does it keep its bearing, else it would swing round him as
    // he approaches.
    if (_hasInput && Dot(forward, bearing) > -std::cos(_forwardAngle * DegreesToRadians)) bearing = forward;

    Vec3 camera = place - bearing * (_distRadiusMin + _distDelta);
    // A drag of 0.5 turns it by 45 degrees in this frame; a full one would be 90 and is cut to 60.
    // While nobody steers, the bearing is read back from the camera's real place, so turns add up
    // from frame to frame.
    if (const float drag = ScreenIslandHop::_deltaX; drag != 0)
        camera = RotatePointAroundPivot(camera, place, {0, Clamp(_speedRotateMax * drag, -60, 60), 0});
    camera.y = place.y + _heightFromHopper + _heightDelta;
    _posCamDesired = InRing(camera);
    _posLookAtDesired = place + Vec3::Up() * _lookAtHeight;
}

// ---- the dance ----

void CamModPirateCelebrate::StartUse() {
    CamModBase::StartUse();
    ControllerCamera::FadeOut(false, true);
    _targetActor = ActorOn<ActorLogicProject>(Target());
    if (!_targetActor) return;
    const Ref<Camera> camera = ControllerCamera::_pCamera();
    // Starts from where the picture is really taken, if there is a camera; the controller's own
    // position is the fallback.
    const Vec3 eye = camera ? camera->transform().Position() : ControllerCamera::_pPosCamera();
    // Taken once: Frame reuses it, so the camera doesn't circle when he spins.
    _dirFlat = Level(eye - _targetActor->_pPosition()).Normalised();
    Frame();
}
void CamModPirateCelebrate::Frame() {
    _posLookAtDesired = _targetActor->_pTargetPos();
    _posCamDesired = _posLookAtDesired + _dirFlat * _offsetFromTarget + Vec3::Up() * _heightFromTarget;
}
void CamModPirateCelebrate::Update() {
    CamModBase::Update();
    // When he is out of use or dead, the last framing stays.
    if (_targetActor && _targetActor->_pIsInUse() && _targetActor->_pIsAlive()) Frame();
}
// It keeps its bearing: what stands before him thins out.
Vec3 CamModPirateCelebrate::KeepClear(Vec3 pos) {
    if (const Ref<Camera> camera = ControllerCamera::_pCamera(); camera && _targetActor)
        camera->KeepInSight(_targetActor->_pPosition());
    return pos;
}
