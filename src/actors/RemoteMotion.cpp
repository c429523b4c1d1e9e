/*
 * Moves an actor owned elsewhere smoothly between the steps that arrive. AddStep sets a goal and a
 * time from the averaged history; Glide or GlideAt, called each frame, then brings the actor there
 * until Stop.
 */
#include "actors/RemoteMotion.h"

#include "actors/ActorVisualBase.h"
#include "runtime/core/Time.h"

bool RemoteMotion::AddStep(Vec3 from, Vec3 delta) {
    const bool isPutThere = delta.LengthSqr() >= _distToTeleportSqrd;
    if (isPutThere) _history.Clear();
    else _history.AddHistory(delta);
    // A local actor's steps still feed the history, but don't move it.
    if (_actor._pIsLocalActor()) return false;
    _goal = from + (isPutThere ? delta : _history._pAverageDeltaPos());
    _seconds = 0;
    // Zero after the history was cleared, so Share answers 1 and the next Glide lands on the goal.
    _secondsToGoal = _history._pAverageDeltaTime();
    _isOnItsWay = true;
    if ((_actor._pPosition() - _goal).LengthSqr() >= _distToTeleportSqrd) {
        _actor._pPosition(_goal);
        _actor.OnTeleport();
        _history.Clear();
    }
    // Read after a possible jump, so the glide begins where the actor now stands.
    _start = _actor._pPosition();
    return !isPutThere;
}

// The next place is often some frames late: whoever is under way goes on until then, and comes back when there is none.
float RemoteMotion::Share() const {
    constexpr float Beyond = 1.8f, Late = 1.3f, Lost = 2.5f, Back = 0.2f;  // shares of the way; of the speed
    if (_secondsToGoal <= 0) return 1;
    const float share = _seconds / _secondsToGoal;
    if (_mayGoOn) return std::min(share, Beyond);
    const bool rests = Distance(_start, _goal) < 0.1f;  // metres
    if (rests) return std::min(share, 1.f);
    // Holds at 1.3 of the way until 2.5 times the expected time, then drifts back: 1.2 at 3 times,
    // and 1, the goal itself, from 4 times on.
    return share < Lost ? std::min(share, Late) : std::max(Late - (share - Lost) * Back, 1.f);
}

void RemoteMotion::Glide() {
    if (!_isOnItsWay || _actor._pIsLocalActor()) return;
    _seconds += Time::Delta();
    _actor._pPosition(_start + (_goal - _start) * Share());
}

void RemoteMotion::GlideAt(float maxSpeed) {
    if (!_isOnItsWay || _actor._pIsLocalActor()) return;
    _actor._pPosition(MoveTowards(_actor._pPosition(), _goal, maxSpeed * Time::Delta()));
}

void RemoteMotion::Stop() {
    _history.Clear();
    _isOnItsWay = false;
}
