// What a brain knows about the actor it is after.
#pragma once

#include "runtime/core/Maths.h"
#include "runtime/core/Referable.h"

class ActorLogicBase;
enum class eSense;  // KnowledgeSystemBase.h

struct TargetInfo {
    bool _fullyOnScreen = false;
    bool _dummyTarget = false;
    Ref<ActorLogicBase> _actorTarget;
    float _speed = 0;
    float _distToTarget = 0;         // from the eye to the point aimed at
    double _timeTargetAssigned = 0;  // Time::Now() then
    float _threatValue = 0;
    Vec3 _positionFloor;
    Vec3 _positionTarget;  // the point aimed at
    Vec3 _forward, _moveDir;
    Vec3 _dirToTarget, _dirToTargetFlat;
    eSense _senseType{};  // through which it is known
    int _knowledgeProjectData1 = 0, _knowledgeProjectData2 = 0, _knowledgeProjectData3 = 0;  // the kind's own

    // All but the sense.
    void Reset();
};
