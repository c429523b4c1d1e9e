/*
 * Sizes and positions child rectangles in lines along one axis. Activated groups put themselves
 * into a shared list, and the layout phase of each frame arranges all of them from the deepest up,
 * because an outer group measures what an inner one may have resized. Arranging collects the
 * children, cuts them into measured lines, fits the group's own size to them if asked, and then
 * places each child. RebuildLayout does the same at once for one branch.
 */
#include "runtime/interface/LayoutGroup.h"

#include <algorithm>

#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/interface/Label.h"

DESCRIBE(LayoutGroup, Component, _padding, _spacing, _childAlignment, _reversed, _perLine, _fitsContent)
DESCRIBE(OutsideLayout, Component)
DESCRIBE(HorizontalLayout, LayoutGroup)
DESCRIBE(VerticalLayout, LayoutGroup)

namespace {

// The groups that are active now. The pointers are bare, so a group must be deactivated before it
// goes away.
std::vector<LayoutGroup*> running;

int DepthOf(const Component& element) {
    int depth = 0;
    for (const Transform* above = element.transform().Parent(); above; above = above->Parent()) ++depth;
    return depth;
}

float Part(Vec2 v, int axis) { return axis == 0 ? v.x : v.y; }

// A label that wraps keeps its width, since that decides where its lines break; only its height
// follows the text.
void TakeTextSize(RectangleTransform& element) {
    const Label* label = element.Object().Get<Label>();
    if (!label) return;
    const Vec2 size = label->TextSize();
    if (!label->Wraps()) element.SetLength(0, size.x);
    element.SetLength(1, size.y);
}

}  // namespace

// Length runs along the axis with the spacing included, breadth is that of the broadest element.
// The span looks into the vector of Arrange, which must outlive the lines.
struct LayoutGroup::Line {
    std::span<RectangleTransform*> elements;
    float length = 0, breadth = 0;
};

void LayoutGroup::OnActivation() { running.push_back(this); }
void LayoutGroup::OnDeactivation() { std::erase(running, this); }

void LayoutGroup::Arrange() {
    auto* own = dynamic_cast<RectangleTransform*>(&transform());
    if (!own) return;
    std::vector<RectangleTransform*> elements = Elements();
    const std::vector<Line> lines = InLines(elements);
    float length = 0, breadth = _spacing * (std::max(float(lines.size()), 1.0f) - 1);  // of all lines together
    for (const Line& line : lines) {
        length = std::max(length, line.length);
        breadth += line.breadth;
    }
    const Vec2 borders{_padding.x + _padding.y, _padding.z + _padding.w};
    // Comes before the rectangle is read, as the new size moves its edges around the pivot.
    if (_fitsContent) {
        own->SetLength(_axis, length + Part(borders, _axis));
        own->SetLength(1 - _axis, breadth + Part(borders, 1 - _axis));
    }
    const Rect rect = own->GetRect();
    const Vec2 room = rect.Size() - borders;
    Place(lines, rect, _axis == 0 ? Vec2{room.x, room.y - breadth} : Vec2{room.x - breadth, room.y});
}

std::vector<RectangleTransform*> LayoutGroup::Elements() const {
    std::vector<RectangleTransform*> elements;
    for (Transform* child : transform().Children())
        if (auto* element = dynamic_cast<RectangleTransform*>(child);
            element && child->Object().IsActiveSelf() && !child->Object().Get<OutsideLayout>())
            elements.push_back(element);
    // Turned round before the cut into lines: A, B, C with two per line become C, B and then A.
    if (_reversed) std::reverse(elements.begin(), elements.end());
    return elements;
}

std::vector<LayoutGroup::Line> LayoutGroup::InLines(std::span<RectangleTransform*> elements) const {
    std::vector<Line> lines;
    // With three per line, seven children make lines of 3, 3 and 1.
    const size_t perLine = _perLine > 0 ? size_t(_perLine) : std::max<size_t>(elements.size(), 1);
    for (size_t first = 0; first < elements.size(); first += perLine) {
        Line& line = lines.emplace_back(elements.subspan(first, std::min(perLine, elements.size() - first)));
        line.length = _spacing * (float(line.elements.size()) - 1);
        for (RectangleTransform* element : line.elements) {
            TakeTextSize(*element);
            const Vec2 size = element->GetRect().Size();
            line.length += Part(size, _axis);
            line.breadth = std::max(line.breadth, Part(size, 1 - _axis));
        }
    }
    return lines;
}

// The room is what a line may fill, and what all lines leave free across.
void LayoutGroup::Place(const std::vector<Line>& lines, const Rect& rect, Vec2 room) const {
    // The alignment's number holds column and row: 5 gives 5 % 3 = 2 and 5 / 3 = 1, so shares of 1
    // across and 0.5 down. A share of 0 leaves the free room behind the content, 1 puts it before.
    const float shares[] = {float(int(_childAlignment) % 3) / 2, float(int(_childAlignment) / 3) / 2};
    float across = Part(room, 1 - _axis) * shares[1 - _axis];
    for (const Line& line : lines) {
        float along = (Part(room, _axis) - line.length) * shares[_axis];
        for (RectangleTransform* element : line.elements) {
            const Rect size = element->GetRect();
            // Seen from the upper left corner of what is inside the padding.
            const float aside = across + (line.breadth - Part(size.Size(), 1 - _axis)) * shares[1 - _axis];
            const Vec2 place = _axis == 0 ? Vec2{along, aside} : Vec2{aside, along};
            // Place counts downwards while y grows upwards, and a position means the pivot, so the
            // element's own negative corner is taken off. Own rectangle from -50, 100 high, top
            // padding 10, element 20 high with its corner at -10: y is -50 + 100 - 10 - 20 + 10 =
            // 30, and its upper edge lies at 40, 10 below the top.
            const Vec3 wanted{rect.x + _padding.x + place.x - size.x,
                              rect.y + rect.height - _padding.z - place.y - size.height - size.y,
                              element->LocalPosition().z};
            if (!SamePoint(element->LocalPosition(), wanted)) element->SetLocalPosition(wanted);
            along += Part(size.Size(), _axis) + _spacing;
        }
        across += line.breadth + _spacing;
    }
}

// The innermost first: outer ones need their sizes.
void LayoutGroup::RebuildLayout(Component& element) {
    auto groups = element.Object().GetAllBelow<LayoutGroup>();
    // Walking backwards is right only while the list names a group before those below it.
    for (auto group = groups.rbegin(); group != groups.rend(); ++group) (*group)->Arrange();
}

void LayoutGroup::ArrangeAll() {
    std::vector<std::pair<int, LayoutGroup*>> groups;
    // Depth is negated so that an ascending sort brings the deepest first: depths 1, 3, 2 become
    // -3, -2, -1.
    for (LayoutGroup* group : running) groups.emplace_back(-DepthOf(*group), group);
    std::sort(groups.begin(), groups.end());
    for (const auto& [depth, group] : groups) group->Arrange();
}
// The comma expression enters ArrangeAll into the layout phase during static initialisation; the
// number itself means nothing.
static const int arranging = (Game::InPhase(Phase::LAYOUT, &LayoutGroup::ArrangeAll), 0);
