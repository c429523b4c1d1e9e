/*
 * Keeps the object at target minus offset: with the target at x 5 and this at 2 the offset is 3,
 * so a target at 9 puts it at 6.
 */
#include "engine/core/FollowObj.h"

#include "runtime/core/Log.h"

DESCRIBE(FollowObj, Component, _target, _offset, _isStartOffset)

void FollowObj::BeforeFirstFrame() {
    if (!_target) return Log::Error("Target transform not assiged.", this);
    if (_isStartOffset) _offset = _target->Position() - transform().Position();
}

void FollowObj::EachFrame() {
    if (_target) transform().SetPosition(_target->Position() - _offset);
}
