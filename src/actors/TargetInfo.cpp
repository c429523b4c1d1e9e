#include "actors/TargetInfo.h"

#include "actors/ActorLogicBase.h"

void TargetInfo::Reset() {
    const eSense sense = _senseType;
    *this = TargetInfo();
    _senseType = sense;
}
