// A captain at the wheel, of a ship or of the ghost ship. What derives from this decides where to go;
// BehaveBoatMiscAvoidIslands, when it stands beside it, finds the way there.
#pragma once

#include "ai/BehaveProject.h"

class BehaveBoatMove : public BehaveProject {
public:
    // Where to steer, as x and y of the sea seen from above: of length 1, or zero.
    Vec3 _pNormMoveInput() const { return {_inputNormalised.x, _inputNormalised.y, 0}; }

    virtual Vec3 _pPosDestination() const { return _posDestination; }
    virtual void _pPosDestination(Vec3 value);
    bool _pIsAtDestination() const;

    void InitialiseData() override;
    void OnFixedUpdate() override;
    void OnUnPause() override { _pPosDestination(_posDestination); }

protected:
    void Steer(Vec3 course) { _inputNormalised = {course.x, course.z}; }

    float _timerState = 0;  // seconds

private:
    Vec2 _inputNormalised;
    Vec3 _posDestination;
};
