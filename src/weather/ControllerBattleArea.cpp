#include "weather/ControllerBattleArea.h"

#include "actors/MatchDisplay.h"
#include "engine/core/Extensions.h"
#include "engine/core/TimePrint.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "runtime/picture/DashedRing.h"

DESCRIBE(ControllerBattleArea, Component, _scaleGuardMultiplier, _speedSizeChange, _goScaleGuard, _goStormFX,
         _goStormWall, _edge, _nextEdge)

bool ControllerBattleArea::TakesPlaceOf(ControllerBattleArea&) {
    Log::Warning("ControllerBattleArea - a second controller is being instantiated, destroying", this);
    Destroy(this);
    return false;
}

void ControllerBattleArea::SetUp(float sizeStart, float sizeMin, float timeBetweenShrink, float shrinkStepParametric) {
    SetDesiredSize(sizeStart, true);
    _stepsShrunken = 1;
    _sizeMin = std::max(sizeMin, 0.f);
    const float step = Clamp(shrinkStepParametric, 0.1f, 1) * sizeStart;
    _shrinkSteps.clear();
    float radius = _sizeCurrent;
    do {
        radius = std::max(radius - step, _sizeMin);
        _shrinkSteps.push_back(radius);
    } while (radius > _sizeMin);
    _timerShrink = _timeBetweenShrinks = timeBetweenShrink;
    _isSetup = true;
}

void ControllerBattleArea::SetDesiredSize(float size, bool force) {
    _sizeDesired = size;
    if (force) _pSizeCurrent(size);
    else SoundFacade::PlayOneShotSFX("GAME_ARENA_SHRINK");
}

void ControllerBattleArea::_pSizeCurrent(float radius) {
    _sizeCurrent = radius;
    _sizeCurrentInv = radius > 0 ? 1 / radius : 0;
    const float scale = radius * _scaleGuardMultiplier;
    if (_goScaleGuard) _goScaleGuard->transform().SetLocalScale({scale, 1, scale});
}

float ControllerBattleArea::_pRadiusNext() const {
    return _sizeCurrent != _sizeDesired || _shrinkSteps.empty() ? _sizeDesired : _shrinkSteps.front();
}

bool ControllerBattleArea::_pComesWithin(float seconds) const {
    return _sizeCurrent != _sizeDesired || (!_shrinkSteps.empty() && _timerShrink < seconds);
}

bool ControllerBattleArea::_pWillReach(Vec3 place, float seconds) const {
    return _pComesWithin(seconds) && place.LengthSqr() > _pRadiusNext() * _pRadiusNext();
}

bool ControllerBattleArea::_pIsCalmFor(Vec3 place, float seconds) {
    return !_pExists() || !(_pIsNear(place, 0) || _pInstance()->_pWillReach(place, seconds));
}

bool ControllerBattleArea::_pIsNear(Vec3 place, float metres) { return place.Length() > _pRadiusCurrent() - metres; }

bool ControllerBattleArea::_pIsRoomForFew() const {
    constexpr float Small = 20;  // metres
    return _isSetup && _sizeCurrent < Small && _sizeCurrent == _sizeDesired;
}

// A whole line: within it ships are safe. A broken one: there it will be next, shown in time to reach it.
void ControllerBattleArea::ShowEdges() const {
    constexpr float Before = 15, Appears = 2;  // seconds
    if (_edge) _edge->Show(_sizeCurrent, 1);
    if (!_nextEdge) return;
    const bool moves = _sizeCurrent != _sizeDesired, isLast = _shrinkSteps.empty();
    _nextEdge->Show(_pRadiusNext(), moves ? 1 : isLast ? 0 : Clamp01((Before - _timerShrink) / Appears));
}

void ControllerBattleArea::UpdateSize(float deltaTime) {
    ShowEdges();
    if (_sizeCurrent != _sizeDesired) {
        _pSizeCurrent(MoveTowards(_sizeCurrent, _sizeDesired, _speedSizeChange * deltaTime));
        if (_sizeCurrent == _sizeDesired && !_shrinkSteps.empty())
            TellPlayer("CIRCLESHRINK_END", int(RoundHalfEven(_timerShrink)));
    }
    if (_shrinkSteps.empty()) return;
    _timerShrink -= deltaTime;
    if (_timerShrink > 0) return;
    TellPlayer("CIRCLESHRINK_START");
    SetDesiredSize(_shrinkSteps.front(), false);
    _shrinkSteps.pop_front();
    _timerShrink = _timeBetweenShrinks;
    ++_stepsShrunken;
}

void ControllerBattleArea::SetCurrentStep(int step) {
    if (step <= 0 || size_t(step) > _shrinkSteps.size()) return;
    SetDesiredSize(_shrinkSteps[size_t(step) - 1], true);
    _shrinkSteps.erase(_shrinkSteps.begin(), _shrinkSteps.begin() + step);
    _stepsShrunken += step;
    _timerShrink += float(step) * _timeBetweenShrinks;  // the clock has yet to catch up with them
}

std::string ControllerBattleArea::_pTimeTillNextShrinkPrint() const {
    return _shrinkSteps.empty() ? "N/A" : PrintMinutesAndSeconds(_timerShrink, false);
}

void ControllerBattleArea::ShowStorm(bool shown) {
    for (const Ref<SceneObject>& object : {_goStormWall, _goScaleGuard, _goStormFX})
        if (object) Extensions::SetActiveIfChanged(*object, shown);
    for (const Ref<DashedRing>& line : {_edge, _nextEdge})
        if (line && !shown) line->Show(0, 0);
}

// Not to those who only watch.
void ControllerBattleArea::TellPlayer(const char* event, int seconds) const {
    if (ControllerCamera::_pCurrentModType() == eCameraMods::SPECTATE) return;
    const std::string key = std::string("IN_GAME_MESSAGING.") + event;
    const LocalisationFacade& texts = LocalisationFacade::Instance();
    const std::string title = texts.GetString(key + ".TITLE");
    const std::string subtitle = Format(texts.GetString(key + ".SUBTITLE"), seconds);
    if (seconds > 0) MatchDisplay::Get()->ShowCalm(title, subtitle);
    else MatchDisplay::Get()->ShowStormMoves(title, subtitle);
}
