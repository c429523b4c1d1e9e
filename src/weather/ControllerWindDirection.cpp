/*
 * Turns the wind and hands its direction to the waves, the wind particles and the drift of smoke.
 * The host draws an angle and a waiting time and writes both to the room's properties; the other
 * machines read them there when their own timer runs out. EachFrame then turns the current angle
 * towards the desired one. SetUp must run before each match, as it resets the timer and the
 * first-frame flag.
 */
#include "weather/ControllerWindDirection.h"

#include "engine/core/TimePrint.h"
#include "net/NetworkConnectionManager.h"
#include "presentation/audio/SoundFacade.h"
#include "progression/RunningMatch.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "runtime/picture/ParticleSystem.h"
#include "runtime/picture/WaterSurface.h"
#include "runtime/rooms/Rooms.h"

DESCRIBE(ControllerWindDirection, Component, _timeTillWindChangeMinMax, _windParticles, _water)
DESCRIBE(WindParticles, Component)

void WindParticles::_pAngleDegrees(float angle) {
    // Only the turn about the upright axis changes; the authored tilt stays.
    const Vec3 turn = transform().Rotation().Euler();
    transform().SetRotation(Quat::FromEuler({turn.x, angle, turn.z}));
}

bool ControllerWindDirection::TakesPlaceOf(ControllerWindDirection&) {
    Log::Warning("ControllerWindDirection - a second controller is being instantiated, destroying", this);
    Destroy(this);
    return false;
}

void ControllerWindDirection::SetUp() {
    _timerDirectionChange = 0;
    _firstUpdateOfGame = true;
    if (!_water) _water = WaterSurface::Current();
    if (!RunningMatch::_pIsHost()) return;
    ChooseNext();
    if (_water) _water->SetWaveDirection(_angleDegDesired + 180);  // the sea has turned when the battle begins
}

void ControllerWindDirection::ChooseNext() {
    _angleDegDesired = Random::Float(0, 360);
    _timeNextChange = Random::Float(_timeTillWindChangeMinMax.x, _timeTillWindChangeMinMax.y);
    SetCurrentValuesToRoomProperties();
}

void ControllerWindDirection::EachFrame() {
    if (!RunningMatch::_pGamePlayActive() || !NetworkConnectionManager::_pIsInRoom()) return;
    // The first active frame jumps to the desired angle instead of turning there.
    if (std::exchange(_firstUpdateOfGame, false)) {
        if (RunningMatch::_pIsHost()) GetCurrentValuesFromRoomProperties();  // the host before may have chosen them
        _pAngleDegCurrent(_angleDegDesired);
    }
    _timerDirectionChange += Time::Delta();
    if (_timerDirectionChange >= _timeNextChange) {
        const float before = _angleDegDesired;
        if (RunningMatch::_pIsHost()) ChooseNext();
        else GetCurrentValuesFromRoomProperties();
        // The timer restarts only when the angle is new. A machine that asks before the host has
        // written therefore asks again each frame until it sees the change.
        if (_angleDegDesired != before) {
            _timerDirectionChange = 0;
            SoundFacade::PlayOneShotSFX("GAME_WIND_CHANGE");
        }
    }
    // At 35 degrees a second, a turn of 70 degrees takes two seconds.
    if (_angleDegCurrent != _angleDegDesired)
        _pAngleDegCurrent(MoveTowardsAngle(_angleDegCurrent, _angleDegDesired, SPEED_ANGLE_CHANGE * Time::Delta()));
}

void ControllerWindDirection::_pAngleDegCurrent(float angle) {
    _angleDegCurrent = angle;
    _direction = Quat::About(Vec3::Up(), angle).Forward();
    if (_water) _water->SetWaveDirection(_angleDegDesired + 180);  // the waves turn once, not all the way with it
    if (_windParticles) _windParticles->_pAngleDegrees(angle);
    ParticleSystem::Wind = _direction * 2.2f;  // smoke drifts
}

void ControllerWindDirection::SetCurrentValuesToRoomProperties() const {
    // Both values go out in one call, as the reader takes them only as a pair.
    NetworkConnectionManager::WriteRoomProperties(
        {{ROOM_PROP_KEY_DIR_NEXT, _angleDegDesired}, {ROOM_PROP_KEY_TIME_NEXT, _timeNextChange}});
}

void ControllerWindDirection::GetCurrentValuesFromRoomProperties() {
    const RoomTable& properties = Rooms::Properties();
    const float* const angle = properties.Find<float>(ROOM_PROP_KEY_DIR_NEXT);
    const float* const time = properties.Find<float>(ROOM_PROP_KEY_TIME_NEXT);
    // Both or neither: otherwise the old pair stays. A time that is not a number would make the
    // timer's comparison false for good, and the wind would never change again.
    if (!angle || !time || !std::isfinite(*angle) || !std::isfinite(*time)) return;
    _angleDegDesired = *angle;
    _timeNextChange = *time;
}

std::string ControllerWindDirection::_pTimeTillNextChangePrint() const {
    // While a machine waits for the host's next choice the difference falls below zero, and zero
    // is shown.
    return PrintMinutesAndSeconds(std::max(0.f, _timeNextChange - _timerDirectionChange), false);
}
