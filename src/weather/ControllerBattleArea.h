// The circle round the middle of the arena in which ships are safe from the storm. It shrinks in steps.
#pragma once

#include <deque>

#include "engine/core/ControllerBase.h"

class RingOnSea;

class ControllerBattleArea : public ControllerBase<ControllerBattleArea> {
    DESCRIBED(ControllerBattleArea)
public:
    static constexpr float RADIUS_DEFAULT = 55, RADIUS_DEFAULT_INV = 1 / RADIUS_DEFAULT;

    // Without a battle area the default radius counts, and one step.
    static float _pRadiusCurrent() { return _pExists() ? _pInstance()->_sizeCurrent : RADIUS_DEFAULT; }
    static float _pRadiusCurrentInv() { return _pExists() ? _pInstance()->_sizeCurrentInv : RADIUS_DEFAULT_INV; }
    static float _pRadiusCurrentSqrd() { return _pRadiusCurrent() * _pRadiusCurrent(); }
    static int _pStepsShrunken() { return _pExists() ? _pInstance()->_stepsShrunken : 1; }

    bool _pIsSetup() const { return _isSetup; }
    bool _pOnFinalStep() const { return _shrinkSteps.size() < 2; }
    std::string _pTimeTillNextShrinkPrint() const;
    float _pSizeCurrent() const { return _sizeCurrent; }
    void _pSizeCurrent(float radius);

    // Steps are equal shares of the first radius, 0.1 to 1, until the smallest is reached.
    void SetUp(float sizeStart, float sizeMin, float timeBetweenShrink, float shrinkStepParametric);
    void UpdateSize(float deltaTime);
    void SetDesiredSize(float size, bool force);  // at once, or by and by
    void SetCurrentStep(int step);                // for who comes late: so many steps at once
    void EnableStorm() { ShowStorm(true); }
    void DisableBorderFX() { ShowStorm(false); }

protected:
    bool TakesPlaceOf(ControllerBattleArea& first) override;

private:
    void ShowStorm(bool shown);
    void TellPlayer(const char* event, int seconds = 0) const;

    float _scaleGuardMultiplier = 0.1f, _speedSizeChange = 10;  // authored; metres a second
    Ref<SceneObject> _goScaleGuard, _goStormFX, _goStormWall;   // authored, each may be missing
    Ref<RingOnSea> _edge;                                       // the same

    int _stepsShrunken = 0;  // 1 before the first
    float _sizeCurrent = RADIUS_DEFAULT, _sizeCurrentInv = RADIUS_DEFAULT_INV, _sizeDesired = RADIUS_DEFAULT;
    float _sizeMin = 0, _timerShrink = 0, _timeBetweenShrinks = 0;
    std::deque<float> _shrinkSteps;  // radii still to come
    bool _isSetup = false;
};
