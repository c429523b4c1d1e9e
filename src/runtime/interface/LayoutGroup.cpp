#include "runtime/interface/LayoutGroup.h"

#include <algorithm>

#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/interface/Label.h"

DESCRIBE(LayoutGroup, Component, _padding, _spacing, _lines, _childAlignment, _reversed, _fitsContent)
DESCRIBE(OutsideLayout, Component)
DESCRIBE(HorizontalLayout, LayoutGroup)
DESCRIBE(VerticalLayout, LayoutGroup)

namespace {

std::vector<LayoutGroup*> running;

int DepthOf(const Component& element) {
    int depth = 0;
    for (const Transform* above = element.transform().Parent(); above; above = above->Parent()) ++depth;
    return depth;
}

}  // namespace

void LayoutGroup::OnActivation() { running.push_back(this); }
void LayoutGroup::OnDeactivation() { std::erase(running, this); }

void LayoutGroup::Arrange() {
    auto* own = dynamic_cast<RectangleTransform*>(&transform());
    if (!own) return;
    std::vector<RectangleTransform*> children;
    for (Transform* child : transform().Children())
        if (auto* element = dynamic_cast<RectangleTransform*>(child);
            element && child->Object().IsActiveSelf() && !child->Object().Get<OutsideLayout>())
            children.push_back(element);
    if (_reversed) std::reverse(children.begin(), children.end());
    const auto component = [](Vec2 v, int axis) { return axis == 0 ? v.x : v.y; };
    // Elements that lie abreast make a row; the rows follow one another.
    struct Row {
        float length = 0, breadth = 0;
    };
    std::vector<Row> rows;
    Row all;
    const size_t lines = size_t(std::max(_lines, 1));
    for (size_t i = 0; i < children.size(); ++i) {
        RectangleTransform* child = children[i];
        if (const Label* label = child->Object().Get<Label>()) {
            const Vec2 size = label->TextSize();
            if (!label->Wraps()) child->SetLength(0, size.x);
            child->SetLength(1, size.y);
        }
        const Vec2 size = child->GetRect().Size();
        if (i % lines == 0) rows.emplace_back();
        Row& row = rows.back();
        row.length = std::max(row.length, component(size, _axis));
        row.breadth += component(size, 1 - _axis) + (i % lines == 0 ? 0 : _spacing);
    }
    for (const Row& row : rows) {
        all.length += row.length + (&row == &rows.back() ? 0 : _spacing);
        all.breadth = std::max(all.breadth, row.breadth);
    }
    const Vec2 borders{_padding.x + _padding.y, _padding.z + _padding.w};
    if (_fitsContent) {
        own->SetLength(_axis, all.length + component(borders, _axis));
        own->SetLength(1 - _axis, all.breadth + component(borders, 1 - _axis));
    }
    const Rect rect = own->GetRect();
    const Vec2 room = rect.Size() - borders;
    const float across[] = {float(int(_childAlignment) % 3) / 2, float(int(_childAlignment) / 3) / 2};
    float at = (component(room, _axis) - all.length) * across[_axis], aside = 0;
    for (size_t i = 0; i < children.size(); ++i) {
        const Row& row = rows[i / lines];
        const Rect size = children[i]->GetRect();
        // Seen from the upper left corner of what is inside the padding.
        if (i % lines == 0) aside = (component(room, 1 - _axis) - row.breadth) * across[1 - _axis];
        const Vec2 place = _axis == 0 ? Vec2{at, aside} : Vec2{aside, at};
        const Vec3 wanted{rect.x + _padding.x + place.x - size.x,
                          rect.y + rect.height - _padding.z - place.y - size.height - size.y,
                          children[i]->LocalPosition().z};
        if (!SamePoint(children[i]->LocalPosition(), wanted)) children[i]->SetLocalPosition(wanted);
        aside += component(size.Size(), 1 - _axis) + _spacing;
        if (i % lines == lines - 1) at += row.length + _spacing;
    }
}

// The innermost first: outer ones need their sizes.
void LayoutGroup::RebuildLayout(Component& element) {
    auto groups = element.Object().GetAllBelow<LayoutGroup>();
    for (auto group = groups.rbegin(); group != groups.rend(); ++group) (*group)->Arrange();
}

void LayoutGroup::ArrangeAll() {
    std::vector<std::pair<int, LayoutGroup*>> groups;
    for (LayoutGroup* group : running) groups.emplace_back(-DepthOf(*group), group);
    std::sort(groups.begin(), groups.end());
    for (const auto& [depth, group] : groups) group->Arrange();
}
static const int arranging = (Game::InPhase(Phase::LAYOUT, &LayoutGroup::ArrangeAll), 0);
