// How a runner rolls and jumps; on the machine that owns him.
#include "engine/core/PlaneExtensions.h"
#include "engine/physics/PhysicsHelper.h"
#include "islands/hopper/CharacterController.h"
#include "progression/GameData.h"
#include "progression/RunningMatch.h"
#include "race/runner/ActorDataCharacter.h"
#include "race/runner/ActorLogicCharacter.h"
#include "race/runner/ActorMessagesCharacter.h"
#include "race/runner/ActorVisualCharacter.h"
#include "race/runner/CharacterFoot.h"
#include "runtime/core/Time.h"

using Extensions::Level;

namespace {

constexpr float FastestFall = 22;       // metres a second
constexpr float FastestDown = 9;        // metres a second: down slopes and steps
constexpr float FastestUp = 6;          // and onto steps
constexpr float Thrown = 7;             // metres a second upwards: no slope makes him so fast
constexpr float HighestStep = 0.5f;     // metres
constexpr float TimeToClimb = 0.06f;    // seconds before he is there
constexpr float Room = 0.75f;           // metres between two runners
constexpr float SpeedApart = 2.5f;      // metres a second, when they stand in the same place
constexpr float QuickestTakeOff = 5;    // metres a second by which a jump changes his way
constexpr float TimeToTakeOff = 0.12f;  // seconds in which the ground is still near

}  // namespace

void ActorLogicCharacter::EachPhysicsStep() {
    ActorLogicProject::EachPhysicsStep();
    _footing.Feel(_pPosition());
    const bool moves = _pIsLocalActor() && _pFootInUse();
    _isGrounded = moves ? _foot->CheckGrounded() : _footing._pIsGround();
    if (!moves) return;
    _timeInAir += Time::Delta();
    Fall();
    const bool isPlaying = RunningMatch::_pGamePlayActive();
    if (_input && isPlaying) Run();
    else _foot->_pSpeed(0);
    FollowGround();
    KeepApart();
    BeCarried();
    if (isPlaying) UpdateKillFloor();
}

// ---- running ----

void ActorLogicCharacter::Run() {
    _input->ReadNow();
    Steer();
    if (!_isGrounded && !_isOnFoot) SteerInAir();
    Jump();
}

void ActorLogicCharacter::Steer() {
    const Vec2 stick = _input->_pWorldSpaceJoystick();
    TurnTo(stick.LengthSqr() > 0.01f ? 90 - std::atan2(stick.y, stick.x) * RadiansToDegrees : transform().Yaw());
    const bool runsByItself = GameData::_pInstance() && GameData::_pInstance()->_autoMove && !_input->_pIsAiInput();
    _foot->_pSpeed(_actorDataCharacter->_pSpeedMax() * (runsByItself ? 1 : stick.Length()));
}

// By speed: to place a body pushes it off the ground, in each step.
void ActorLogicCharacter::TurnTo(float yaw) {
    const float most = _actorDataCharacter->_pAngVelDeg() * Time::Delta();
    const float turn = Clamp(DeltaAngle(transform().Yaw(), yaw), -most, most) * DegreesToRadians / Time::Delta();
    _torsoRigidbody->SetAngularVelocity(Vec3::Up() * turn);
    Body& foot = *_foot->_pRigidbody();
    foot.SetAngularVelocity(Extensions::SetY(foot.AngularVelocity(), turn));
}

void ActorLogicCharacter::SteerInAir() {
    const Vec3 velocity = _foot->_pRigidbody()->Velocity();
    const Vec3 wanted = Extensions::XYtoXZ(_input->_pWorldSpaceJoystick()) * _actorDataCharacter->_pSpeedMax();
    const Vec3 level = MoveTowards(Level(velocity), wanted, _actorDataCharacter->_pAcceleration() * Time::Delta());
    SetVelocity(Extensions::SetY(level, velocity.y));
}

// ---- on the ground ----

// Faster than he rises.
void ActorLogicCharacter::Fall() {
    const float speed = _foot->_pRigidbody()->Velocity().y;
    const float weight = speed > 0 ? _actorDataCharacter->_pGravityUp() : _actorDataCharacter->_pGravityDown();
    if (speed > -FastestFall) AddForce(Vec3::Up() * -weight, ForceMode::Acceleration);
}

// He runs over crests, down slopes and over steps as high as his knee, where a ball would fly or bump.
void ActorLogicCharacter::FollowGround() {
    const Vec3 velocity = _foot->_pRigidbody()->Velocity();
    if (_isGrounded && _timeInAir > TimeToTakeOff) _isOnFoot = velocity.y < Thrown;
    if (!_isOnFoot) return;
    const float height = _pPosition().y;
    if (const auto step = HeightOfStepAhead())
        return SetVelocityY(Clamp((*step - height) / TimeToClimb, -FastestDown, FastestUp));
    _isOnFoot = _footing._pIsGround();
    if (!_isOnFoot || BeginSteepSlope()) return;
    const Vec3 normal = _footing._pNormal();
    // On a slope the ball touches beside its lowest point.
    const float above = height - _footing._pHeight() - _foot->_pRadius() * (1 / normal.y - 1);
    const float along = -Dot(Level(velocity), normal) / normal.y;
    if (above > 0.01f) SetVelocityY(std::min(velocity.y, along - std::min(above / Time::Delta(), FastestDown)));
}

// Where it begins a ball would be wedged in: he keeps his speed, and goes up with it.
bool ActorLogicCharacter::BeginSteepSlope() {
    constexpr float Steep = 0.8f;  // the upward part of its normal
    const Vec3 velocity = _foot->_pRigidbody()->Velocity(), way = Level(velocity).Normalised();
    if (_foot->_pSpeed() <= 0 || way == Vec3()) return false;
    Footing ahead;
    ahead.Feel(_pPosition() + way * (_foot->_pRadius() + 0.1f));
    const Vec3 normal = ahead._pNormal();
    if (!ahead._pIsGround() || normal.y > Steep || Dot(normal, way) > 0 || _footing._pNormal().y < Steep) return false;
    SetVelocity((way - Vec3::Up() * (Dot(normal, way) / normal.y)).Normalised() * _foot->_pSpeed());
    return true;
}

// In the world. What rises evenly is no step: the ball rolls up there.
std::optional<float> ActorLogicCharacter::HeightOfStepAhead() const {
    const Vec3 way = Level(_foot->_pRigidbody()->Velocity()), feet = _pPosition();
    if (_foot->_pSpeed() <= 0 || way.LengthSqr() < 0.25f || !_footing._pIsGround()) return {};
    for (const float time : {0.015f, TimeToClimb}) {
        const Vec3 reach = way.Normalised() * _foot->_pRadius() + way * time;
        Footing ahead;
        ahead.Feel(feet + reach);
        if (!ahead._pIsGround()) continue;
        const float slope = -Dot(ahead._pNormal(), Level(reach)) / ahead._pNormal().y;
        const float rise = ahead._pHeight() - _footing._pHeight();
        if (rise > std::max(slope, 0.f) + 0.07f && ahead._pHeight() < feet.y + HighestStep) return ahead._pHeight();
    }
    return {};
}

// Runners make room for each other, and none holds another up.
void ActorLogicCharacter::KeepApart() {
    Vec3 push;
    for (const Ref<ActorLogicCharacter>& other : ActorDataCharacter::_pListCharacters()) {
        if (!other || other == this || !other->_pIsInUse()) continue;
        const Vec3 way = _pPosition() - other->_pPosition();
        const float distance = Level(way).Length();
        if (distance >= Room || std::abs(way.y) > 1) continue;
        const bool isFirst = _pIdActor() < other->_pIdActor();
        const Vec3 aside = distance > 0.01f ? Level(way) / distance : Vec3::Right() * (isFirst ? 1.f : -1.f);
        push += aside * (1 - distance / Room);
    }
    if (push != Vec3()) Translate(push * (SpeedApart * Time::Delta()));
}

// ---- jumping ----

// While the button is held he rises evenly, up to a height; then he flies on as after a tap.
void ActorLogicCharacter::Jump() {
    const bool wantsJump = _input->TakeJumpPress() || _input->_pJumpPressed();
    if (!_isJumping) {
        if ((_isGrounded || _isOnFoot) && wantsJump && _timeInAir > TimeToTakeOff) StartJump();
        return;
    }
    _timeJumping += Time::Delta();
    _isJumping = _input->_pJumpPressed() && _timeJumping <= _maxJumpUpDuration;
    SetVelocityY(_isJumping ? _actorDataCharacter->_pJumpUpSpeed() : _jumpVelocityMin);
}

// He jumps where the stick points, though he still runs another way.
void ActorLogicCharacter::StartJump() {
    const Vec3 wanted = Extensions::XYtoXZ(_input->_pWorldSpaceJoystick()) * _actorDataCharacter->_pSpeedMax();
    const Vec3 level = MoveTowards(Level(_foot->_pRigidbody()->Velocity()), wanted, QuickestTakeOff);
    SetVelocity(Extensions::SetY(level, _actorDataCharacter->_pJumpUpSpeed()));
    _timeJumping = 0;
    _isJumping = true;
    TakeOff();
    TellOfJump();
}

void ActorLogicCharacter::TakeOff() {
    _isOnFoot = false;
    _timeInAir = 0;
}

void ActorLogicCharacter::TellOfJump() {
    if (_actorVisCharacter) _actorVisCharacter->OnJumped();
    if (_actorMsgsCharacter) _actorMsgsCharacter->RegisterSyncableDataChange(int(eSyncDataCharacter::JUMP), true);
}

void ActorLogicCharacter::Spring(float height) {
    if (!_pIsLocalActor()) return;
    const float speed = TovakEngine::Physics::PhysicsHelper::GetInitialVelocityToAchieveTrajectoryHeight(
        height, _actorDataCharacter->_pGravityUp());
    AddForce(Vec3::Up() * speed, ForceMode::VelocityChange);
    TakeOff();
    TellOfJump();
}

// ---- moved by others ----

void ActorLogicCharacter::AddForce(Vec3 force, ForceMode mode) {
    if (_torsoRigidbody) _torsoRigidbody->AddForce(force, mode);
    if (_pFootInUse()) _foot->_pRigidbody()->AddForce(force, mode);
}
// In his next step, together with all else that moves him.
void ActorLogicCharacter::BeCarried() {
    const Vec3 way = std::exchange(_carried, {});
    if (way == Vec3()) return;
    _foot->_pRigidbody()->MoveTo(_foot->_pRigidbody()->Position() + way);
    _torsoRigidbody->MoveTo(_torsoRigidbody->Position() + way);
}
void ActorLogicCharacter::SetVelocity(Vec3 velocity) {
    if (_torsoRigidbody) _torsoRigidbody->SetVelocity(velocity);
    if (_pFootInUse()) _foot->_pRigidbody()->SetVelocity(velocity);
}
void ActorLogicCharacter::SetVelocityY(float speed) {
    if (_torsoRigidbody) SetVelocity(Extensions::SetY(_torsoRigidbody->Velocity(), speed));
}
