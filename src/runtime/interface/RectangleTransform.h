// The place of an element: a rectangle hung into that of its parent. Lengths in interface units.
#pragma once

#include <array>

#include "runtime/core/Transform.h"

// In files: "rect": { "anchors": [0, 0, 1, 1], "pivot": [0.5, 0.5], "position": [0, 0], "size": [-40, -20] }. What is
// missing takes the default. Geometry is right at any time, also while inactive.
class RectangleTransform : public Transform {
    DESCRIBED(RectangleTransform)
public:
    enum class Edge { LEFT, RIGHT, TOP, BOTTOM };

    Vec4 Anchors() const { return _anchors; }  // lower-left x, y, upper-right x, y, as shares of the parent's rectangle
    void SetAnchors(Vec4 anchors) { Set(_anchors, anchors); }
    Vec2 Pivot() const { return _pivot; }
    void SetPivot(Vec2 pivot) { Set(_pivot, pivot); }
    Vec2 AnchoredPosition() const { return _anchoredPosition; }  // the pivot, seen from the anchors
    void SetAnchoredPosition(Vec2 position) { Set(_anchoredPosition, position); }
    Vec2 Size() const { return _size; }  // added to what lies between the anchors
    void SetSize(Vec2 size) { Set(_size, size); }

    Rect GetRect() const;                 // in own space: the pivot is its origin
    std::array<Vec3, 4> Corners() const;  // in the world: lower left, upper left, upper right, lower right
    struct Borders {
        Vec2 minimum, maximum;  // from the anchors to the corners
    };
    Borders Offsets() const;
    void SetOffsets(const Borders& offsets);
    void SetLength(int axis, float length);  // the whole one, with the present anchors
    void SetInset(Edge edge, float inset, float length);

    // The rectangle comes from elsewhere: that of a canvas that fills the view.
    void SetFixedSize(Vec2 size);

protected:
    Pose Local() const override;
    void SetLocal(const Pose& pose) override;

private:
    template <class T>
    void Set(T& member, const T& value) {
        if (member == value) return;
        member = value;
        HasChanged();
    }
    const RectangleTransform* ParentRectangle() const;
    Vec2 ParentSize() const;
    Vec2 AnchorPoint() const;  // in the parent's space
    Vec2 WholeSize() const;

    Vec4 _anchors{0.5f, 0.5f, 0.5f, 0.5f};
    Vec2 _pivot{0.5f, 0.5f}, _anchoredPosition, _size{100, 100};
    Vec2 _fixedSize{-1, -1};
    mutable uint64_t _sizedAt = 0;
    mutable Vec2 _wholeSize;
};
