// The last steps of an actor as they came over the line: how far and how fast it will go on.
#pragma once

#include <deque>

#include "runtime/core/Maths.h"

class MovementHistory {
public:
    // The answers grow with the speed, up to 1 + the boost at the owner's greatest: what is late must catch up. With
    // `clearOn90` a turn by 90 degrees or more forgets what was before.
    explicit MovementHistory(int historyLength = 3, float maxAdditionalDeltaMultiplier = 0.5f, float ownerMaxSpeed = 0,
                             bool clearOn90 = false)
        : _historyLength(historyLength),
          _maxAdditionalDeltaMultiplier(maxAdditionalDeltaMultiplier),
          _ownerMaxSpeed(ownerMaxSpeed),
          _clearOn90(clearOn90) {}

    void AddHistory(Vec3 deltaPos);
    void Clear();

    Vec3 _pAverageDeltaPos() const { return _deltaPosAverage * _deltaMultiplier; }
    float _pAverageSpeed() const { return _averageSpeed * _deltaMultiplier; }
    float _pAverageDeltaTime() const { return _deltaTimeAverage; }  // seconds

private:
    struct Step {
        Vec3 move;
        float seconds;  // since the one before
    };

    int _historyLength;
    float _maxAdditionalDeltaMultiplier, _ownerMaxSpeed;
    bool _clearOn90;

    std::deque<Step> _history;  // oldest first
    double _lastTime = 0;
    Vec3 _deltaPosAverage, _lastDeltaPos;
    float _deltaTimeAverage = 0, _averageSpeed = 0, _deltaMultiplier = 0;
};
