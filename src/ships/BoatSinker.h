// Takes a dead ship's model down, with small explosions at first.
#pragma once

#include "runtime/core/Callback.h"
#include "runtime/core/Component.h"
#include "runtime/core/Enum.h"
#include "runtime/core/Maths.h"

class ActorVisualBoat;

// Goes from WAITING to SINKING by StartSinking, then through SUNK back to WAITING by EachFrame, so
// one component can sink its model again and again.
class BoatSinker : public Component {
    DESCRIBED(BoatSinker)
public:
    // SUNK lasts only until the next EachFrame, which calls the callback.
    enum class eSinkState { WAITING = 0, SINKING = 1, SUNK = 2 };
    // A random number is cast to this, so the values have to stay consecutive from 0.
    enum class eSinkType { LEFT_ROCK = 0, RIGHT_ROCK = 1, BACKWARD_SLIDE = 2, FORWARD_SLIDE = 3 };

    void SetupSink(const Ref<Transform>& trans, float sinkDepth);  // negative: down
    // Needs a model, whose pose it reads at once. A second call replaces the callback and starts
    // from the present pose.
    void StartSinking(const ActorVisualBoat& visualBoat, float time, Callback<void()> onFinish);
    // Leaves the model where it is and doesn't call onFinish.
    void StopSinking() { _currentState = eSinkState::WAITING; }

    float _pSinkTime() const { return _sinkTime; }  // seconds, of the last sinking
    eSinkState _pCurrentState() const { return _currentState; }

    void EachFrame() override;

private:
    Quat ChooseTargetRotation() const;
    void Explode();

    // Authored.
    Ref<Transform> _transModel;
    float _sinkDepth = 0;                                                             // metres
    // The upper limits; the lower ones are half of them.
    float _maxRoll = 0, _maxPitch = 0;                                                // degrees
    float _explosionRadius = 0.1f, _explosionTime = 1.5f, _explosionInterval = 0.1f;  // metres, seconds
    float _speedScaleFactor = 0.5f;                                                   // share of the speed that is left

    Callback<void()> _onFinish;
    eSinkState _currentState = eSinkState::WAITING;
    float _time = 0, _sinkTime = 0, _explosionTimer = 0;
    // World heights, fixed when the sinking starts.
    float _startY = 0, _endY = 0;
    Quat _startRotation, _targetRotation;
    Vec3 _startForward;
    // Despite its name it dwindles each frame, as the slide dies away.
    float _startSpeed = 0;  // metres a second
};
DESCRIBE_ENUM(BoatSinker::eSinkState, WAITING, SINKING, SUNK)
DESCRIBE_ENUM(BoatSinker::eSinkType, LEFT_ROCK, RIGHT_ROCK, BACKWARD_SLIDE, FORWARD_SLIDE)
