/*
 * Drives an island through hidden, rising, risen and sinking. Each change of state goes through
 * Enter, which sets the progress, shows or hides the model and tells listeners. EachFrame advances
 * the progress by time, Place turns it into height and sway, and after a rise Settle lets the
 * island bob until it rests.
 */
#include "match/RisingIsland.h"

#include "runtime/animation/TweenPlayer.h"
#include "runtime/core/Ease.h"
#include "runtime/core/Time.h"
#include "runtime/picture/ParticleSystem.h"

DESCRIBE(RisingIsland, Component, _islandModelObject, _ground, _depth, _riseTime, _sinkTime, _chestTween,
         _splashRisePFX)

Vec3 RisingIsland::_pPosition() const {
    return (_islandModelObject ? _islandModelObject->transform() : transform()).Position();
}

bool RisingIsland::RaiseIsland() {
    if (_currentState != eIslandState::HIDDEN) return false;
    // Called while the state is still HIDDEN; OnSink likewise still finds RISEN.
    OnRaise();
    Enter(eIslandState::RISING, 0);
    if (_chestTween) _chestTween->Restart();
    return true;
}

void RisingIsland::SinkIsland() {
    if (!_pHasRisen()) return;
    OnSink();
    Enter(eIslandState::SINKING, 0);
}

void RisingIsland::SetState(eIslandState state, float progress) { Enter(state, Clamp01(progress)); }

void RisingIsland::CatchUp(float progress) {
    constexpr float Much = 0.1f;
    // Small gaps are left alone, as a jump would be seen: at 0.5, a report of 0.58 is ignored and
    // 0.65 is taken.
    if (_pIsMoving() && std::abs(progress - _progress) > Much) _progress = Clamp01(progress);
}

void RisingIsland::Enter(eIslandState state, float progress) {
    const eIslandState before = std::exchange(_currentState, state);
    _progress = progress;
    if (_islandModelObject) _islandModelObject->SetActive(state != eIslandState::HIDDEN);
    Place();
    // Only an island that has just come up bobs. One that is put straight to RISEN is at rest from
    // the start.
    _settled = before == eIslandState::RISING && _pHasRisen() ? 0 : 1;
    // The splash outlasts the rise: on RISING to RISEN neither branch applies, and Settle stops it
    // at the end.
    if (_splashRisePFX && _pIsMoving()) _splashRisePFX->Play();
    else if (_splashRisePFX && _settled == 1) _splashRisePFX->Stop();
    // Both calls come last, so they find the island already in its new state and place.
    OnStateEntered(before);
    _pOnStateChange(state);
}

void RisingIsland::Settle() {
    constexpr float Duration = 1.8f;  // seconds
    _settled = std::min(_settled + Time::Delta() / Duration, 1.f);
    if (_settled == 1 && _splashRisePFX) _splashRisePFX->Stop();
    Place();
}

void RisingIsland::EachFrame() {
    if (_pHasRisen() && _settled < 1) return Settle();
    if (!_pIsMoving()) return;
    const bool rises = _currentState == eIslandState::RISING;
    const float time = rises ? _riseTime : _sinkTime;
    // A time of 0 ends the way at once instead of dividing by it.
    _progress = time > 0 ? std::min(_progress + Time::Delta() / time, 1.f) : 1;
    if (_progress < 1) return Place();
    Enter(rises ? eIslandState::RISEN : eIslandState::HIDDEN, 0);
    if (rises) OnRisen();
}

// It sways on its way, most in the middle.
void RisingIsland::Place() {
    if (!_ground) return;
    constexpr float Sway = 1.2f;  // degrees
    const bool goesDown = _currentState == eIslandState::SINKING || _currentState == eIslandState::HIDDEN;
    // The sway is 0 at both ends of the way, so the island neither starts nor stops with a jerk.
    const float way = _pIsMoving() ? Eased(Ease::InOutSine, _progress) : 0, sway = Sway * std::sin(Pi * _progress);
    const float height = _currentState == eIslandState::HIDDEN ? 0 : goesDown ? 1 - way : _pHasRisen() ? 1 : way;
    // Two swings while _settled goes from 0 to 1, fading with the square of the rest: about 0.38
    // metres at one eighth, nothing at the end.
    const float rest = 1 - _settled, bob = 0.5f * rest * rest * std::sin(_settled * 4 * Pi);  // metres
    // Height 1 is the authored surface level, 0 lies _depth below. Halfway up with a depth of 12,
    // the ground is at -6.
    _ground->SetLocalPosition({0, (height - 1) * _depth + bob, 0});
    _ground->SetLocalEuler(_pIsMoving() ? Vec3{sway * std::sin(_progress * 31), 0, sway * std::cos(_progress * 23)}
                                        : Vec3());
}
