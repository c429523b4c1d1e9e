// A ship's captain at the wheel. What derives from this decides where to go.
#pragma once

#include "ai/BehaveBoat.h"

class BehaveBoatMiscAvoidIslands;

class BehaveBoatMove : public BehaveBoat {
public:
    // Where to steer, as x and y of the sea seen from above: of length 1, or zero.
    Vec3 _pNormMoveInput() const { return {_inputNormalised.x, _inputNormalised.y, 0}; }

    virtual Vec3 _pPosDestination() const { return _posDestination; }
    virtual void _pPosDestination(Vec3 value);
    bool _pIsAtDestination() const;

    void InitialiseData(const Data& initData) override;
    void OnFixedUpdate() override;

protected:
    BehaveBoatMiscAvoidIslands* _pBehaveAvoid() const;  // who finds the way round islands, or none

    float _timerState = 0;  // seconds

private:
    Vec2 _inputNormalised;
    Vec3 _posDestination;
};
