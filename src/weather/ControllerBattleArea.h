// The circle round the middle of the arena in which ships are safe from the storm. It shrinks in steps.
#pragma once

#include <deque>

#include "engine/core/ControllerBase.h"

class DashedRing;

class ControllerBattleArea : public ControllerBase<ControllerBattleArea> {
    DESCRIBED(ControllerBattleArea)
public:
    static constexpr float RADIUS_DEFAULT = 55, RADIUS_DEFAULT_INV = 1 / RADIUS_DEFAULT;

    // Without a battle area the default radius counts, and one step.
    static float _pRadiusCurrent() { return _pExists() ? _pInstance()->_sizeCurrent : RADIUS_DEFAULT; }
    static float _pRadiusCurrentInv() { return _pExists() ? _pInstance()->_sizeCurrentInv : RADIUS_DEFAULT_INV; }
    static float _pRadiusCurrentSqrd() { return _pRadiusCurrent() * _pRadiusCurrent(); }
    static bool _pIsNear(Vec3 place, float metres);      // the storm: so far off or less, or over it
    static bool _pIsCalmFor(Vec3 place, float seconds);  // no storm there now, nor within that time
    static int _pStepsShrunken() { return _pExists() ? _pInstance()->_stepsShrunken : 1; }

    bool _pIsSetup() const { return _isSetup; }
    bool _pOnFinalStep() const { return _shrinkSteps.size() < 2; }
    bool _pIsAtItsSmallest() const { return _isSetup && _shrinkSteps.empty(); }  // or on its way there
    std::string _pTimeTillNextShrinkPrint() const;
    float _pSizeCurrent() const { return _sizeCurrent; }
    float _pRadiusNext() const;  // where the storm will stop next, or now if it moves or has come to its end
    bool _pComesSoon() const { return _pComesWithin(SOON); }  // the storm
    bool _pWillSoonReach(Vec3 place) const { return _pWillReach(place, SOON); }
    bool _pIsRoomForFew() const;  // it stands round so little sea that one sees all of it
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
    static constexpr float SOON = 10;  // seconds

    bool _pComesWithin(float seconds) const;  // or now if it moves
    bool _pWillReach(Vec3 place, float seconds) const;
    void ShowStorm(bool shown);
    void ShowEdges() const;
    void TellPlayer(const char* event, int seconds = 0) const;

    float _scaleGuardMultiplier = 0.1f, _speedSizeChange = 10;  // authored; metres a second
    Ref<SceneObject> _goScaleGuard, _goStormFX, _goStormWall;   // authored, each may be missing
    Ref<DashedRing> _edge, _nextEdge;                           // the same

    int _stepsShrunken = 0;  // 1 before the first
    float _sizeCurrent = RADIUS_DEFAULT, _sizeCurrentInv = RADIUS_DEFAULT_INV, _sizeDesired = RADIUS_DEFAULT;
    float _sizeMin = 0, _timerShrink = 0, _timeBetweenShrinks = 0;
    std::deque<float> _shrinkSteps;  // radii still to come
    bool _isSetup = false;
};
