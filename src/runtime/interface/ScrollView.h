// A window onto content that is larger.
#pragma once

#include <optional>

#include "runtime/core/Component.h"
#include "runtime/interface/PointerData.h"
#include "runtime/interface/ScrollBar.h"

// Moves its content by drags and by writing its place, within the content's ends.
class ScrollView : public Component {
    DESCRIBED(ScrollView)
public:
    Vec2 Normalised() const;  // 0: left or bottom, 1: right or top; content that fits reads 0
    void SetNormalised(Vec2 place);
    void SetNormalised(int axis, float place);
    RectangleTransform* Content() const { return _content.Get(); }
    void SetContent(const Ref<RectangleTransform>& content, const Ref<RectangleTransform>& viewport);
    void SetDirections(bool horizontal, bool vertical) { _horizontal = horizontal, _vertical = vertical; }
    void KeepWithinEnds();  // happens by itself in the frame in which a size has changed

    void OnDragBegin(const PointerData& pointer) override;
    void OnDrag(const PointerData& pointer) override;
    void OnDragEnd(const PointerData& pointer) override;
    void AfterEachFrame() override;

private:
    struct Room {
        Vec2 low, high;  // where the content's lower left corner may be, seen from the viewport's
        Vec2 now;
    };
    std::optional<Room> GetRoom() const;
    void MoveContent(Vec2 by);
    void MoveWithinEnds(Vec2 by);
    void Glide();
    const RectangleTransform* Viewport() const;

    Ref<RectangleTransform> _content, _viewport;
    bool _horizontal = true, _vertical = true;
    bool _glides = false;  // authored: it runs on when a finger lets go of it in motion, until the next touch
    Ref<ScrollBar> _horizontalBar, _verticalBar;
    Vec2 _draggedAt;
    bool _isDragged = false;
    Vec2 _draggedBy;                              // in this frame
    Vec2 _speed;                                  // units a second
    std::optional<std::pair<Vec2, Vec2>> _sizes;  // of viewport and content, in the frame before
};
