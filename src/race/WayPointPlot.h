// A marker from which a track is made: its middle, and an edge to each side.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

// For tools. The edges are children named "LeftBound" and "RightBound", unless others are set.
class WayPointPlot : public Component {
    DESCRIBED(WayPointPlot)
public:
    Transform& _pTransLeftBound() const { return _leftBound ? *_leftBound : transform(); }
    Transform& _pTransRightBound() const { return _rightBound ? *_rightBound : transform(); }
    float _pWidth() const { return _width; }  // metres
    void _pWidth(float width);                // from 5 to 80
    void UpdateWidth();

    void OnActivation() override;
    void EachFrame() override;
    bool RunsInTools() const override { return true; }

private:
    float _width = 30;  // authored, as the two below
    Ref<Transform> _leftBound, _rightBound;

    float _widthWas = 0;  // when the edges were placed
};
