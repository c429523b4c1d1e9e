/*
 * Wipes a target's record by assigning a fresh one, with the sense saved beforehand.
 */
#include "actors/TargetInfo.h"

void TargetInfo::Reset() {
    const eSense sense = _senseType;
    *this = TargetInfo();
    _senseType = sense;
}
