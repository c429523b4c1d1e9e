// Places the elements directly below one after another.
#pragma once

#include <span>
#include <vector>

#include "runtime/interface/RectangleTransform.h"
#include "runtime/interface/TextLayout.h"

// Only active children count, and none that stands outside. Labels take their text's size, others keep theirs. Done once a frame before drawing.
class LayoutGroup : public Component {
    DESCRIBED(LayoutGroup)
public:
    // This one and all below, now.
    static void RebuildLayout(Component& element);
    static void ArrangeAll();  // each frame

    TextAlignment ChildAlignment() const { return _childAlignment; }
    void SetChildAlignment(TextAlignment alignment) { _childAlignment = alignment; }
    bool IsReversed() const { return _reversed; }  // the last child comes first
    void SetReversed(bool on) { _reversed = on; }

    void OnActivation() override;
    void OnDeactivation() override;

protected:
    explicit LayoutGroup(int axis) : _axis(axis) {}

private:
    struct Line;

    void Arrange();
    std::vector<RectangleTransform*> Elements() const;
    std::vector<Line> InLines(std::span<RectangleTransform*> elements) const;
    void Place(const std::vector<Line>& lines, const Rect& rect, Vec2 room) const;

    int _axis;      // 0: from left to right, 1: from the top down
    Vec4 _padding;  // left, right, top, bottom
    float _spacing = 0;
    TextAlignment _childAlignment = TextAlignment::TOP_LEFT;
    int _perLine = 0;                              // after so many the next line begins; 0: all in one
    bool _reversed = false, _fitsContent = false;  // the own size is that of the content
};

// What lies below a layout, but is placed by others.
class OutsideLayout : public Component {
    DESCRIBED(OutsideLayout)
};

class HorizontalLayout : public LayoutGroup {
    DESCRIBED(HorizontalLayout)
public:
    HorizontalLayout() : LayoutGroup(0) {}
};
class VerticalLayout : public LayoutGroup {
    DESCRIBED(VerticalLayout)
public:
    VerticalLayout() : LayoutGroup(1) {}
};
