// Corners of what is drawn on the mini-map.
#pragma once

#include "runtime/core/Transform.h"
#include "runtime/picture/Quads.h"

class MapPen {
public:
    MapPen(const Transform& map, uint8_t mask, uint8_t innerMask)
        : _origin(map.ToWorld().Point({})),
          _right(map.ToWorld().Point({1, 0, 0}) - _origin),
          _up(map.ToWorld().Point({0, 1, 0}) - _origin),
          _mask(mask),
          _innerMask(innerMask) {}

    // The place: units of the canvas from the middle of the map.
    QuadVertex At(Vec2 place, const std::array<uint8_t, 4>& colour) const {
        return {
            _origin + _right * place.x + _up * place.y, {}, colour, {}, uint8_t(QuadKind::PLAIN), _mask, _innerMask, 0};
    }

private:
    Vec3 _origin, _right, _up;
    uint8_t _mask, _innerMask;
};
