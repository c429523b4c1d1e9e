/*
 * Turns a runner's place on the track into a joystick direction and a jump button, frame by frame.
 * EachFrame shifts his lane, and every TIME_LOOK seconds has Goal pick a point and Decide bend the
 * way to it: round edges first, then walls, then what strikes. NoticeStuck comes last and may
 * overrule the result. Between two looks _way stays as it is, while the jump timer and the
 * correction for moving ground go on each frame.
 */
#include "race/runner/CharacterController_Race.h"

#include "engine/core/PlaneExtensions.h"
#include "progression/RunningMatch.h"
#include "race/FinishLine.h"
#include "race/TrackPath.h"
#include "race/runner/ActorDataCharacter.h"
#include "race/runner/ActorLogicCharacter.h"
#include "race/runner/ActorVisualCharacter.h"
#include "runtime/core/Random.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

using Extensions::Level;

DESCRIBE(CharacterController_Race, CharacterController)

void CharacterController_Race::OnCreation() {
    _runner = Object().Get<ActorLogicCharacter>();
    _timeToLook = Random::Float(0, 0.1f);  // not all in the same frame
}

// Null as long as the runner or his visual part is missing. EachFrame asks this first, so the
// methods it calls use the track without a test of their own.
TrackDataCollector* CharacterController_Race::Track() const {
    return _runner && _runner->_pActorVisCharacter() ? _runner->_pActorVisCharacter()->_pTrackData() : nullptr;
}

void CharacterController_Race::EachFrame() {
    // Releases both inputs. The timers stand still here too, so a pause in the game doesn't count
    // as being stuck.
    if (!Track() || !_runner->_pFootInUse() || !_pIsEnabled() || !RunningMatch::_pGamePlayActive()) {
        _pWorldSpaceJoystick({});
        _pJumpPressed(false);
        return;
    }
    _timeJump -= Time::Delta();
    KeepLane();
    if ((_timeToLook -= Time::Delta()) <= 0) {
        _timeToLook = TIME_LOOK;
        _way = Decide(Level(Goal() - _runner->_pPosition()).Normalised());
        // After Decide, because it turns the new _way aside or sees from an empty one that he
        // waits.
        NoticeStuck();
    }
    // Against what carries him, such as a log that turns under his feet.
    const Vec3 carried = Level(_runner->_pFooting().Drift()) / Time::PhysicsStep();
    // The joystick means speed over what he stands on. If a log carries him 2 m/s to the right, he
    // steers 2 m/s to the left on top of his run and so keeps his line. While he waits nothing is
    // taken off, and he is carried along.
    const Vec3 run = _way == Vec3() ? Vec3() : _way * Speed() - carried;
    _pWorldSpaceJoystick(Extensions::XZtoXY(run) / _runner->_pActorDataCharacter()->_pSpeedMax());
    // The timer runs on below zero, and NoticeStuck reads from that how long ago the button was
    // let go.
    _pJumpPressed(_timeJump > 0);
}

// ---- where to ----

float CharacterController_Race::Speed() const { return _runner->_pActorDataCharacter()->_pSpeedMax(); }

void CharacterController_Race::KeepLane() {
    constexpr float Widest = 2.2f, SpeedAside = 1.5f;  // metres; metres a second
    // The wish jumps, the lane follows slowly: from one side to the other, 4.4 m at 1.5 m/s, takes
    // about 3 seconds.
    if ((_timeToLane -= Time::Delta()) <= 0) {
        _timeToLane = Random::Float(3, 8);
        _laneWanted = Random::Float(-Widest, Widest);
    }
    _lane = MoveTowards(_lane, _laneWanted, SpeedAside * Time::Delta());
}

// In his lane as far as there is ground; at the end to a place of his own on the line.
Vec3 CharacterController_Race::Goal() {
    const TrackDataCollector& track = *Track();
    const WayPoint* const ahead = track._pWayPointLookAhead();
    const bool isAtEnd = ahead && ahead->IsLastWpOnPath() && !ahead->_pHasBranches();
    // The place on the line is asked for once and kept, so that his goal doesn't change with every
    // look. It is dropped when he is no longer at the end, for instance after being put back.
    if (!isAtEnd) _finish.reset();
    else if (!_finish && FinishLine::_pExists()) _finish = FinishLine::_pInstance()->GetPathFindingDestination();
    if (_finish) return *_finish;
    const Vec3 middle = track._pPosLookAhead(), right = Cross(Vec3::Up(), track._pDirLookAhead()).Normalised();
    const float height = Footing::GroundBelow(middle).value_or(middle.y);
    // Tries the full lane, then half of it, then the middle. Ground is felt 1.3 times as far out,
    // to leave room beside him: a lane of 2 m needs ground at 2.6 m, half of it at 1.3 m. A step
    // of 0.35 m or more against the middle counts as no ground.
    for (const float share : {1.f, 0.5f}) {
        const Vec3 aside = right * (_lane * share);
        const auto ground = Footing::GroundBelow(middle + aside * 1.3f);
        if (ground && std::abs(*ground - height) < 0.35f) return middle + aside;
    }
    return middle;
}

// ---- what to do ----

namespace {

constexpr float LongHold = 0.3f, Tap = 0.05f;  // seconds on the jump button

Vec3 Turned(Vec3 way, float degrees) { return Quat::About(Vec3::Up(), degrees) * way; }

}  // namespace

// The longer time wins, so that a tap can't cut short a long hold that is under way.
void CharacterController_Race::JumpFor(float seconds) { _timeJump = std::max(_timeJump, seconds); }

Vec3 CharacterController_Race::Decide(Vec3 way) {
    // In the air he heads straight for the goal; edges and walls are looked at again once he has
    // landed.
    if (!_runner->_pIsGrounded()) return way;
    const Vec3 toMiddle = Track()->_pPosTrackSpline() - _runner->_pPosition(), right = Cross(Vec3::Up(), way);
    // Within 0.8 m of the middle the old side stays, or he would waver between left and right from
    // look to look.
    if (toMiddle.Length() > 0.8f) _side = Dot(toMiddle, right) > 0 ? 1 : -1;
    const Lookout lookout(_runner->_pPosition(), _runner->_pFooting()._pGround());
    if (const auto other = PassEdge(lookout, way)) return *other;
    if (const auto other = PassWall(lookout, way)) return *other;
    return PassStrikers(lookout, way);
}

// Where the track itself goes on he only has to keep to it.
std::optional<Vec3> CharacterController_Race::PassEdge(const Lookout& lookout, Vec3 way) {
    // The faster he is, the earlier he looks: at 6 m/s 0.72 m ahead.
    const float edge = 0.3f + Speed() * 0.07f;
    if (lookout.Ground(way, edge)) return {};
    const Vec3 middle = Track()->_pPosTrackSpline(), along = Track()->_pDirTrackSpline();
    // Feels along the middle of the track, not along his way, to tell a hole in the track from a
    // mere step off its side.
    const bool isGap =
        !Footing::GroundBelow(middle + along * edge) || !Footing::GroundBelow(middle + along * (edge + 1));
    const auto gap = isGap ? lookout.Gap(way, edge) : std::nullopt;
    // Either he has strayed, or there is nowhere to land: he turns to a point on the middle, 1.5 m
    // farther on.
    if (!gap) return Level(middle + along * 1.5f - _runner->_pPosition()).Normalised();
    JumpFor(*gap > 2.4f ? LongHold : Tap);
    return way;
}

std::optional<Vec3> CharacterController_Race::PassWall(const Lookout& lookout, Vec3 way) {
    constexpr float HighestJump = 1.9f;
    const auto wall = lookout.WallAhead(way, 0.4f + Speed() * 0.25f);
    if (!wall) return {};
    if (wall->height < HighestJump) {
        // A higher wall needs an earlier start: at 6 m/s he jumps at a wall of 1 m from 1.16 m
        // away.
        if (wall->distance < 0.5f + Speed() * wall->height * 0.11f) JumpFor(wall->height > 1 ? LongHold : Tap);
        // The way stays, so Decide still asks PassStrikers about it.
        return {};
    }
    // Small turns come first, each on the preferred side before the other. With _side at -1 the
    // order is -30, 30, -60 and so on.
    for (const float turn : {30.f, -30.f, 60.f, -60.f, 90.f, -90.f}) {
        const Vec3 aside = Turned(way, turn * _side);
        if (!lookout.WallAhead(aside, 2) && lookout.Ground(aside, 1)) return aside;
    }
    // With no way round he runs on against the wall, until NoticeStuck acts.
    return {};
}

// Past it on one side, over it, or when it is gone.
Vec3 CharacterController_Race::PassStrikers(const Lookout& lookout, Vec3 way) {
    if (!lookout.Strike(way * Speed())) {
        // Patience returns as fast as it was spent, one TIME_LOOK for each clear look.
        _timeWaiting = std::max(_timeWaiting - TIME_LOOK, 0.f);
        return way;
    }
    for (const float turn : {22.f, -22.f, 40.f, -40.f}) {
        const Vec3 aside = Turned(way, turn * _side);
        if (lookout.Ground(aside, 1) && lookout.Ground(aside, 2) && !lookout.Strike(aside * Speed())) return aside;
    }
    if (!lookout.Strike(way * Speed(), _runner->_pActorDataCharacter()->_pJumpUpSpeed())) {
        JumpFor(Tap);
        return way;
    }
    // After about 39 looks spent waiting, 2.3 seconds at 0.06 each, he goes on although he may be
    // hit.
    if (_timeWaiting > MOST_PATIENCE) return way;
    _timeWaiting += TIME_LOOK;
    // An empty way means standing still, which is chosen only if nothing strikes him where he is.
    // Otherwise he steps back, or runs on if it is no better behind him.
    if (!lookout.Strike({})) return {};
    return lookout.Strike(-way * Speed()) || !lookout.Ground(-way, 1) ? way : -way;
}

// ---- stuck ----

void CharacterController_Race::NoticeStuck() {
    constexpr float GotOn = 0.7f;  // metres along the track
    const float place = _runner->_pActorVisCharacter()->_pTrackData()->_pDistTrackSpline();
    if (std::abs(place - _placeStuck) > GotOn) {
        _placeStuck = place;
        _timeStuck = 0;
        return;
    }
    _timeStuck += TIME_LOOK;
    // Waiting counts towards _timeStuck, but nothing is done about it until he wants to move
    // again.
    if (_way == Vec3()) return;  // he waits
    if (_timeStuck > TIME_STUCK_LOST) {
        _timeStuck = 0;
        return _runner->RespawnAtLastCheckpoint();
    }
    if (_timeStuck > TIME_STUCK_ASIDE) _way = Turned(_way, 75 * _side);
    // At least 0.3 seconds must lie between two presses. The side changes after the turn above has
    // used it, so the next attempt goes the other way unless Decide picks a side anew.
    if (_timeStuck > TIME_STUCK_JUMP && _timeJump < -0.3f) {
        JumpFor(LongHold);
        _side = -_side;
    }
}
