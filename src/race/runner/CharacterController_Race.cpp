#include "race/runner/CharacterController_Race.h"

#include "engine/core/PlaneExtensions.h"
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
    _pace = Random::Float(0.85f, 0.97f);
    _timeToLook = Random::Float(0, 0.1f);  // not all in the same frame
    _placeStuck = transform().Position();
}

TrackDataCollector* CharacterController_Race::Track() const {
    return _runner && _runner->_pActorVisCharacter() ? _runner->_pActorVisCharacter()->_pTrackData() : nullptr;
}

void CharacterController_Race::EachFrame() {
    if (!Track() || !_pIsEnabled() || !_runner->_pFootInUse() || _runner->_pIsTumbling()) {
        _pWorldSpaceJoystick({});
        _pJumpPressed(false);
        return;
    }
    _timeToLane -= Time::Delta();
    _timeDreaming -= Time::Delta();
    _timeJump -= Time::Delta();
    if (_timeToLane <= 0) ChooseLane();
    const Vec3 way = Level(Goal() - _runner->_pPosition()).Normalised();
    if ((_timeToLook -= Time::Delta()) <= 0) {
        _timeToLook = TIME_LOOK;
        _way = Decide(way);
        NoticeStuck();
    }
    _pWorldSpaceJoystick(Extensions::XZtoXY(_way) * _pace);
    _pJumpPressed(_timeJump > 0);
}

// ---- where to ----

void CharacterController_Race::ChooseLane() {
    _timeToLane = Random::Float(3, 8);
    if (Random::Float() < 0.12f) _timeDreaming = 1.5f;
    if (TrackDataCollector* const track = Track()) track->SetLookAheadOffset(Random::Float(-0.7f, 0.7f), false);
}

Vec3 CharacterController_Race::Goal() {
    const WayPoint* const ahead = Track()->_pWayPointLookAhead();
    const bool isAtEnd = ahead && ahead->IsLastWpOnPath() && !ahead->_pHasBranches();
    if (!isAtEnd) _finish.reset();
    else if (!_finish && FinishLine::_pExists()) _finish = FinishLine::_pInstance()->GetPathFindingDestination();
    return _finish.value_or(Track()->_pPosLookAhead());
}

// ---- what to do ----

void CharacterController_Race::JumpFor(float seconds) { _timeJump = std::max(_timeJump, seconds); }

Vec3 CharacterController_Race::Decide(Vec3 way) {
    if (!_runner->_pIsGrounded()) return way;
    const float speed = _runner->_pActorDataCharacter()->_pSpeedMax() * _pace;
    const Lookout lookout(_runner->_pPosition(), _runner->_pFooting()._pGround());
    constexpr float LongHold = 0.3f, Tap = 0.05f;
    const float edge = 0.3f + speed * 0.07f;
    if (!lookout.Ground(way, edge)) {
        const auto gap = lookout.Gap(way, edge);
        if (!gap)
            return Level(Track()->_pPosTrackSpline() + Track()->_pDirTrackSpline() * 2 - _runner->_pPosition())
                .Normalised();
        JumpFor(*gap > 2.4f ? LongHold : Tap);
        return way;
    }
    if (const auto wall = lookout.WallAhead(way, 0.4f + speed * 0.25f)) {
        if (wall->height < 1.9f) {
            if (wall->distance < 0.5f + speed * wall->height * 0.11f) JumpFor(wall->height > 1 ? LongHold : Tap);
        } else {
            for (const float turn : {30.f, -30.f, 60.f, -60.f, 90.f, -90.f}) {
                const Vec3 aside = Quat::About(Vec3::Up(), turn * _side) * way;
                if (!lookout.WallAhead(aside, 2) && lookout.Ground(aside, 1)) return aside;
            }
        }
    }
    return _timeDreaming > 0 ? way : PassStrikers(lookout, way);
}

Vec3 CharacterController_Race::PassStrikers(const Lookout& lookout, Vec3 way) {
    const float speed = _runner->_pActorDataCharacter()->_pSpeedMax() * _pace;
    if (!lookout.Strike(way * speed)) {
        _timeWaiting = std::max(_timeWaiting - TIME_LOOK, 0.f);
        return way;
    }
    const float jumpSpeed = _runner->_pActorDataCharacter()->_pJumpUpSpeed();
    if (!lookout.Strike(way * speed, jumpSpeed)) {
        JumpFor(0.05f);
        return way;
    }
    if (_timeWaiting > MOST_PATIENCE) return way;
    _timeWaiting += TIME_LOOK;
    if (!lookout.Strike({})) return {};
    return lookout.Strike(-way * speed) ? way : -way;
}

// ---- stuck ----

void CharacterController_Race::NoticeStuck() {
    constexpr float GotAway = 0.7f;  // metres
    if (Distance(_runner->_pPosition(), _placeStuck) > GotAway) {
        _placeStuck = _runner->_pPosition();
        _timeStuck = 0;
        return;
    }
    _timeStuck += TIME_LOOK;
    if (_way == Vec3()) return;  // he waits
    if (_timeStuck > TIME_STUCK_LOST) {
        _timeStuck = 0;
        return _runner->RespawnAtLastCheckpoint();
    }
    if (_timeStuck > TIME_STUCK_ASIDE) _way = Quat::About(Vec3::Up(), 75 * _side) * _way;
    if (_timeStuck > TIME_STUCK_JUMP && _timeJump < -0.3f) {
        JumpFor(0.3f);
        _side = -_side;
    }
}
