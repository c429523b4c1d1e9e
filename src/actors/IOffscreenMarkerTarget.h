// What a marker at the edge of the screen points at while it is out of sight.
#pragma once

#include "runtime/core/Maths.h"

class IOffscreenMarkerTarget {
public:
    virtual ~IOffscreenMarkerTarget() = default;
    virtual bool _pIsVisible() const = 0;
    virtual Vec3 _pPositionWorld() const = 0;
};
