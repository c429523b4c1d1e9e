/*
 * After each frame, scales the object evenly so that it fits into its parent's rectangle, but
 * never beyond _largest.
 */
#include "presentation/screens/FitIntoParent.h"

#include <algorithm>

#include "runtime/interface/LayoutGroup.h"

DESCRIBE(FitIntoParent, Component, _largest)

void FitIntoParent::AfterEachFrame() {
    const auto* own = dynamic_cast<RectangleTransform*>(&transform());
    const auto* parent = dynamic_cast<RectangleTransform*>(transform().Parent());
    if (!own || !parent) return;
    LayoutGroup::RebuildLayout(*this);  // its size may come from there
    const Vec2 size = own->GetRect().Size(), room = parent->GetRect().Size();
    // The tighter side decides: 400 by 100 in a room of 200 by 200 gives 0.5 if _largest is 1.
    // Sizes below 1 count as 1, which avoids dividing by zero.
    const float scale = std::min({_largest, room.x / std::max(size.x, 1.0f), room.y / std::max(size.y, 1.0f)});
    if (transform().LocalScale().x != scale) transform().SetLocalScale(Vec3::One() * scale);
}
