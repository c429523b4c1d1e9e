// Shows which part of a scroll view is seen.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/interface/RectangleTransform.h"

class ScrollBar : public Component {
    DESCRIBED(ScrollBar)
public:
    bool IsInteractable() const { return _interactable; }
    void SetInteractable(bool on) { _interactable = on; }
    void Show(float place, float share);  // 0 to 1

private:
    Ref<RectangleTransform> _handle;
    bool _interactable = true, _isVertical = true;
};
