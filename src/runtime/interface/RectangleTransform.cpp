/*
 * Derives an element's size and place from its parent's rectangle, the anchors, the pivot and two
 * stored values: a size added to the anchored span and a position relative to the anchors. Reading
 * goes up through the parents, with the size cached until something changes. The setters for
 * length, inset, offsets and local pose work the same sums backwards and store the result. The end
 * of the code lets scene files fill in these values.
 */
#include "runtime/interface/RectangleTransform.h"

#include "runtime/core/JsonNode.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Scenes.h"

DESCRIBE(RectangleTransform, Transform, Property(_anchors, Anchors, SetAnchors), Property(_pivot, Pivot, SetPivot),
         Property(_anchoredPosition, AnchoredPosition, SetAnchoredPosition), Property(_size, Size, SetSize))

const RectangleTransform* RectangleTransform::ParentRectangle() const {
    const Transform* parent = Parent();
    return parent && parent->DescribedClass().Is(TypeOf<RectangleTransform>())
               ? static_cast<const RectangleTransform*>(parent)
               : nullptr;
}
// Without a rectangle above, this is zero, so the anchors add nothing and the stored size is the
// whole one.
Vec2 RectangleTransform::ParentSize() const {
    const RectangleTransform* parent = ParentRectangle();
    return parent ? parent->WholeSize() : Vec2();
}

Vec2 RectangleTransform::WholeSize() const {
    if (_fixedSize.x >= 0) return _fixedSize;
    // The parent's size goes into the sum, so this number must also move when something above
    // changes, or the cached size would be stale.
    const uint64_t changes = Changes();
    if (_sizedAt != changes) {
        const Vec2 parent = ParentSize();
        // Parent 800 wide, anchors 0 to 1, size -40: 760.
        _wholeSize = {parent.x * (_anchors.z - _anchors.x) + _size.x, parent.y * (_anchors.w - _anchors.y) + _size.y};
        _sizedAt = changes;
    }
    return _wholeSize;
}

Vec2 RectangleTransform::AnchorPoint() const {
    const RectangleTransform* parent = ParentRectangle();
    if (!parent) return {};
    const Vec2 size = parent->WholeSize();
    // The pivot's spot between the anchors: 0.2 to 0.6 with pivot 0.5 is 0.4 of the parent. Seen
    // from a parent pivot of 0.5 and a width of 500, that is (0.4 - 0.5) * 500 = -50.
    const Vec2 share{_anchors.x + (_anchors.z - _anchors.x) * _pivot.x,
                     _anchors.y + (_anchors.w - _anchors.y) * _pivot.y};
    return {(share.x - parent->_pivot.x) * size.x, (share.y - parent->_pivot.y) * size.y};
}

Transform::Pose RectangleTransform::Local() const {
    Pose pose = Transform::Local();
    // With a fixed size the anchors have no say, and the stored pose counts as it is.
    if (_fixedSize.x >= 0) return pose;
    // Only x and y come from the anchors; the rest of the pose is the stored one.
    const Vec2 place = AnchorPoint() + _anchoredPosition;
    pose.position.x = place.x, pose.position.y = place.y;
    return pose;
}
void RectangleTransform::SetLocal(const Pose& pose) {
    Transform::SetLocal(pose);
    // Local() ignores the stored x and y, so the place is kept as its difference from the anchors.
    // Adding the anchor point again gives the same position.
    _anchoredPosition = Vec2{pose.position.x, pose.position.y} - AnchorPoint();
}

Rect RectangleTransform::GetRect() const {
    const Vec2 size = WholeSize();
    return {-size.x * _pivot.x, -size.y * _pivot.y, size.x, size.y};
}
std::array<Vec3, 4> RectangleTransform::Corners() const {
    const Rect r = GetRect();
    const Mat4& m = ToWorld();
    return {m.Point({r.x, r.y, 0}), m.Point({r.x, r.y + r.height, 0}), m.Point({r.x + r.width, r.y + r.height, 0}),
            m.Point({r.x + r.width, r.y, 0})};
}

RectangleTransform::Borders RectangleTransform::Offsets() const {
    // Position 10, size 100, pivot 0.5: from -40 to 60. SetOffsets turns this back into size 100
    // and position -40 + 50 = 10.
    const Vec2 minimum = _anchoredPosition - Vec2{_size.x * _pivot.x, _size.y * _pivot.y};
    return {minimum, minimum + _size};
}
void RectangleTransform::SetOffsets(const Borders& offsets) {
    const Vec2 size = offsets.maximum - offsets.minimum;
    SetSize(size);
    SetAnchoredPosition(offsets.minimum + Vec2{size.x * _pivot.x, size.y * _pivot.y});
}

void RectangleTransform::SetLength(int axis, float length) {
    // Undoes the sum in WholeSize: for 760 in a parent of 800 with anchors 0 to 1, the stored size
    // becomes -40. A fixed size still wins over it.
    const Vec2 parent = ParentSize();
    Vec2 size = _size;
    if (axis == 0) size.x = length - parent.x * (_anchors.z - _anchors.x);
    else size.y = length - parent.y * (_anchors.w - _anchors.y);
    SetSize(size);
}

void RectangleTransform::SetInset(Edge edge, float inset, float length) {
    const bool isHorizontal = edge == Edge::LEFT || edge == Edge::RIGHT;
    const bool isLow = edge == Edge::LEFT || edge == Edge::BOTTOM;
    const float anchor = isLow ? 0 : 1, pivot = isHorizontal ? _pivot.x : _pivot.y;
    // Both anchors go to the edge, so the stored size is the length itself. From the right, inset
    // 10 and length 100 with pivot 0.5 give -10 - 50 = -60. The other axis keeps its values.
    const float place = isLow ? inset + length * pivot : -inset - length * (1 - pivot);
    Vec4 anchors = _anchors;
    Vec2 size = _size, position = _anchoredPosition;
    if (isHorizontal) anchors.x = anchors.z = anchor, size.x = length, position.x = place;
    else anchors.y = anchors.w = anchor, size.y = length, position.y = place;
    SetAnchors(anchors);
    SetSize(size);
    SetAnchoredPosition(position);
}

// A negative x means none, and the anchors count again.
void RectangleTransform::SetFixedSize(Vec2 size) { Set(_fixedSize, size); }

// The key "rect" of objects in files.
static const int entered = [] {
    Scenes::AddKey("rect", [](SceneObject& object, const JsonNode& value) {
        auto* rectangle = dynamic_cast<RectangleTransform*>(&object.transform());
        // An object with another kind of transform gets a rectangle first, as all values below go
        // into it.
        if (!rectangle) rectangle = &object.UseTransform<RectangleTransform>();
        const auto numbers = [&](const char* name, size_t count, auto&& use) {
            const auto& list = value.Member(name);
            if (!list) return;
            // A list of the wrong length is reported and leaves the present value, as does a
            // missing one.
            if (list->Elements().size() != count) return Log::Error(std::string("\"rect\": bad ") + name, &object);
            use([&](size_t i) { return float(list->Element(i)->Number()); });
        };
        // These setters store their value without touching the others, so their order is free.
        numbers("anchors", 4, [&](auto n) { rectangle->SetAnchors({n(0), n(1), n(2), n(3)}); });
        numbers("pivot", 2, [&](auto n) { rectangle->SetPivot({n(0), n(1)}); });
        numbers("size", 2, [&](auto n) { rectangle->SetSize({n(0), n(1)}); });
        numbers("position", 2, [&](auto n) { rectangle->SetAnchoredPosition({n(0), n(1)}); });
    });
    return 0;
}();
