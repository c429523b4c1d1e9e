/*
 * Moves a content rectangle within a viewport by finger, by glide or by a place from 0 to 1.
 * Nearly everything rests on GetRoom, which tells how far the content's lower left corner may go
 * and where it is now, in the viewport's units. Drag hooks move the content and add up the
 * movement, from which the step after each frame works out a speed that carries on after release.
 * That step also brings the content back when sizes change, and then updates the bars.
 */
#include "runtime/interface/ScrollView.h"

#include "runtime/core/Time.h"
#include "runtime/interface/Canvas.h"
#include "runtime/picture/Input.h"

DESCRIBE(ScrollView, Component, _content, _viewport, _horizontal, _vertical, _glides, _horizontalBar, _verticalBar)

const RectangleTransform* ScrollView::Viewport() const {
    return _viewport ? _viewport.Get() : dynamic_cast<const RectangleTransform*>(&transform());
}

std::optional<ScrollView::Room> ScrollView::GetRoom() const {
    const RectangleTransform* view = Viewport();
    if (!view || !_content) return std::nullopt;
    const Rect inside = view->GetRect(), content = _content->GetRect();
    const Vec3 corner = view->PointToLocal(_content->PointToWorld({content.x, content.y, 0}));
    const Vec2 spare = inside.Size() - content.Size();
    // Content 1000 wide in a view of 400 can go from -600 to 0. With content that fits, low and
    // high are equal.
    Room room{{std::min(spare.x, 0.f), std::min(spare.y, 0.f)}, {}, Vec2{corner.x, corner.y} - inside.Minimum()};
    // Content that fits hangs from the upper left.
    if (spare.y > 0) room.low.y = room.high.y = spare.y;
    return room;
}

Vec2 ScrollView::Normalised() const {
    const auto room = GetRoom();
    if (!room) return {};
    // At -150 of -600 the place is 0.25. Content that fits is at 0, which also avoids dividing by
    // zero.
    const auto place = [](float low, float now) { return low < 0 ? Clamp01(now / low) : 0; };
    return {place(room->low.x, room->now.x), place(room->low.y, room->now.y)};
}
void ScrollView::SetNormalised(int axis, float place) {
    const auto room = GetRoom();
    if (!room || !std::isfinite(place)) return;
    place = Clamp01(place);
    // Moves by the difference between wanted and present place; an axis on which the content fits
    // is left alone.
    if (axis == 0 && room->low.x < 0) MoveContent({room->low.x * place - room->now.x, 0});
    if (axis == 1 && room->low.y < 0) MoveContent({0, room->low.y * place - room->now.y});
}
void ScrollView::SetNormalised(Vec2 place) {
    SetNormalised(0, place.x);
    SetNormalised(1, place.y);
}

void ScrollView::SetContent(const Ref<RectangleTransform>& content, const Ref<RectangleTransform>& viewport) {
    _content = content;
    _viewport = viewport;
}

void ScrollView::KeepWithinEnds() {
    const auto room = GetRoom();
    if (!room) return;
    // Unlike a drag, this also moves content that fits, back to its one right place.
    const auto back = [](float low, float high, float now) { return Clamp(now, low, high) - now; };
    const Vec2 by{_horizontal ? back(room->low.x, room->high.x, room->now.x) : 0,
                  _vertical ? back(room->low.y, room->high.y, room->now.y) : 0};
    if (by.Length() > 0.01f) MoveContent(by);  // less is only lost in rounding
}

void ScrollView::MoveContent(Vec2 by) {
    // Checks nothing itself: callers must have got a room first, which proves that viewport and
    // content are there.
    const RectangleTransform* view = Viewport();
    _content->SetPosition(_content->Position() + view->VectorToWorld({by.x, by.y, 0}));
}

void ScrollView::MoveWithinEnds(Vec2 by) {
    const auto room = GetRoom();
    if (!room) return;
    const auto limited = [](float low, float high, float now, float by) {
        // No movement where low equals high. Otherwise the step is cut at the end: at -580 with
        // low -600, -50 becomes -20.
        return low < high ? Clamp(now + by, low, high) - now : 0;
    };
    MoveContent({_horizontal ? limited(room->low.x, room->high.x, room->now.x, by.x) : 0,
                 _vertical ? limited(room->low.y, room->high.y, room->now.y, by.y) : 0});
}

// ---- fingers ----

void ScrollView::OnDragBegin(const PointerData& pointer) {
    // Begins where the finger was before this movement, so that the first drag does not lose it.
    _draggedAt = Canvas::PointOn(*this, pointer.position - pointer.delta).value_or(Vec2());
    _isDragged = true;
}
void ScrollView::OnDrag(const PointerData& pointer) {
    const Vec2 now = Canvas::PointOn(*this, pointer.position).value_or(Vec2()),
               by = now - std::exchange(_draggedAt, now);
    // The full way of the finger, even where an end held the content back; Glide takes it once a
    // frame.
    _draggedBy += by;
    MoveWithinEnds(by);
}
void ScrollView::OnDragEnd(const PointerData&) { _isDragged = false; }

void ScrollView::Glide() {
    constexpr float Friction = 4;        // share of the speed that is lost in a second, at first
    constexpr float Slowest = 30;        // units a second
    constexpr float NewestShare = 0.4f;  // of a frame's movement in the speed of a finger, which trembles
    const float time = Time::UnscaledDelta();
    if (time <= 0) return;
    // Movement left over from a drag that has just ended still counts for the speed. A finger held
    // still adds zeros, so the speed fades before release.
    if (_isDragged || _draggedBy != Vec2()) {
        // Speed 100 and 10 units in 0.02 seconds, which is 500: 100 + 0.4 * 400 = 260.
        _speed = Lerp(_speed, std::exchange(_draggedBy, {}) / time, NewestShare);
        return;
    }
    if (_speed.Length() < Slowest || Input::PointerPressed()) _speed = {};
    if (_speed == Vec2()) return;
    MoveWithinEnds(_speed * time);
    // The exponential makes the slowing independent of the frame rate: after a quarter of a second
    // about 37% is left, in however many frames.
    _speed = _speed * std::exp(-Friction * time);
}

void ScrollView::AfterEachFrame() {
    const RectangleTransform* view = Viewport();
    if (!view || !_content) return;
    if (_glides) Glide();
    const Vec2 inside = view->GetRect().Size(), content = _content->GetRect().Size();
    const std::pair sizes(inside, content);
    // The first time there are no earlier sizes, so the present ones stand in and nothing moves.
    if (std::exchange(_sizes, sizes).value_or(sizes) != sizes) KeepWithinEnds();
    const Vec2 place = Normalised();
    // A view of 200 on content of 800 shows a share of 0.25. The least divisor of 1 keeps empty
    // content from dividing by zero.
    if (_horizontalBar) _horizontalBar->Show(place.x, Clamp01(inside.x / std::max(content.x, 1.f)));
    if (_verticalBar) _verticalBar->Show(place.y, Clamp01(inside.y / std::max(content.y, 1.f)));
}
