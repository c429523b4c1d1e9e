/*
 * Keeps the radius of the fighting circle and shrinks it on a timer. SetUp works out the coming
 * radii once, and UpdateSize then eases the current radius towards the wanted one and takes the
 * next from the queue whenever the timer runs out. A change of radius goes through _pSizeCurrent,
 * which keeps the inverse and the scaled object in step with it. SetUp must come first, as the
 * queue is empty until then.
 */
#include "weather/ControllerBattleArea.h"

#include "actors/MatchDisplay.h"
#include "engine/core/Extensions.h"
#include "engine/core/TimePrint.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "runtime/picture/RingOnSea.h"

DESCRIBE(ControllerBattleArea, Component, _scaleGuardMultiplier, _speedSizeChange, _goScaleGuard, _goStormFX,
         _goStormWall, _edge)

bool ControllerBattleArea::TakesPlaceOf(ControllerBattleArea&) {
    Log::Warning("ControllerBattleArea - a second controller is being instantiated, destroying", this);
    Destroy(this);
    return false;
}

void ControllerBattleArea::SetUp(float sizeStart, float sizeMin, float timeBetweenShrink, float shrinkStepParametric) {
    SetDesiredSize(sizeStart, true);
    _stepsShrunken = 1;
    _sizeMin = std::max(sizeMin, 0.f);
    // The lower bound of a tenth makes each step count, so the loop below ends after about ten
    // rounds at most.
    const float step = Clamp(shrinkStepParametric, 0.1f, 1) * sizeStart;
    _shrinkSteps.clear();
    float radius = _sizeCurrent;
    do {
        // From 100 with a share of 0.3 and a minimum of 20 come 70, 40 and 20: the last step is
        // cut short.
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
    // A radius of 0 gets the inverse 0 instead of a division by zero.
    _sizeCurrentInv = radius > 0 ? 1 / radius : 0;
    const float scale = radius * _scaleGuardMultiplier;
    if (_goScaleGuard) _goScaleGuard->transform().SetLocalScale({scale, 1, scale});
}

void ControllerBattleArea::UpdateSize(float deltaTime) {
    if (_edge) _edge->Show(_sizeCurrent, 1);
    if (_sizeCurrent != _sizeDesired) {
        _pSizeCurrent(MoveTowards(_sizeCurrent, _sizeDesired, _speedSizeChange * deltaTime));
        // Told once, on arrival. An interval of 60 with 52 left on the timer gives 8, the seconds
        // since the shrinking began.
        if (_sizeCurrent == _sizeDesired)
            TellPlayer("CIRCLESHRINK_END", int(RoundHalfEven(_timeBetweenShrinks - _timerShrink)));
    }
    // Runs on below zero after the last step, so the seconds told above stay right.
    _timerShrink -= deltaTime;
    if (_timerShrink > 0 || _shrinkSteps.empty()) return;
    TellPlayer("CIRCLESHRINK_START");
    SetDesiredSize(_shrinkSteps.front(), false);
    _shrinkSteps.pop_front();
    _timerShrink = _timeBetweenShrinks;
    ++_stepsShrunken;
}

void ControllerBattleArea::SetCurrentStep(int step) {
    if (step <= 0 || size_t(step) > _shrinkSteps.size()) return;
    // With 70, 40 and 20 to come, step 2 jumps silently to 40, leaves 20 and adds two intervals to
    // the timer. The radius must be read before the erase.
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
    // Only hiding is done here, since UpdateSize draws the ring anew at each call.
    if (_edge && !shown) _edge->Show(0, 0);
}

// Not to those who only watch.
void ControllerBattleArea::TellPlayer(const char* event, int seconds) const {
    if (ControllerCamera::_pCurrentModType() == eCameraMods::SPECTATE) return;
    const std::string key = std::string("IN_GAME_MESSAGING.") + event;
    const LocalisationFacade& texts = LocalisationFacade::Instance();
    MatchDisplay::Get()->ShowBannerMessage(texts.GetString(key + ".TITLE"),
                                           Format(texts.GetString(key + ".SUBTITLE"), seconds));
}
