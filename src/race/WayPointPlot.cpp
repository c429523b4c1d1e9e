/*
 * Keeps two edge transforms at half the width to either side of a marker, placing them on
 * activation and whenever EachFrame finds the width changed.
 */
#include "race/WayPointPlot.h"

#include "runtime/core/Transform.h"

DESCRIBE(WayPointPlot, Component, _width, _leftBound, _rightBound)

static constexpr float WIDTH_MIN = 5, WIDTH_MAX = 80;

void WayPointPlot::_pWidth(float width) { _width = Clamp(width, WIDTH_MIN, WIDTH_MAX); }

void WayPointPlot::UpdateWidth() {
    // A width of 30 sets the edges 15 to either side, along the marker's own right.
    const Vec3 half = transform().Right() * (_width / 2);
    if (_leftBound) _leftBound->SetPose(transform().Position() - half, transform().Rotation());
    if (_rightBound) _rightBound->SetPose(transform().Position() + half, transform().Rotation());
    _widthWas = _width;
}

void WayPointPlot::OnActivation() {
    if (!_leftBound) _leftBound = transform().FindChild("LeftBound");
    if (!_rightBound) _rightBound = transform().FindChild("RightBound");
    UpdateWidth();
}
void WayPointPlot::EachFrame() {
    if (_width != _widthWas) UpdateWidth();
}
