/*
 * Gives pooled views to the elements in and near the viewport and takes them back as the content
 * scrolls. Viewport size, element size and scroll place are turned into a first index and a count;
 * AllocateElementUIs then brings the views in line with that range. The setters go on to refresh
 * only when a value changes, which keeps the polling in EachFrame cheap. The owner supplies the
 * number of elements and fills each view as it is handed out.
 */
#include "presentation/screens/ScrollingPooledListBase.h"

#include <algorithm>

#include "engine/core/Extensions.h"
#include "runtime/interface/Canvas.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/InterfaceMasks.h"
#include "runtime/interface/RectangleTransform.h"
#include "runtime/interface/ScrollView.h"

namespace TovakEngine {

DESCRIBE(ScrollingPooledListBase, Component, _owner, _listElementUITemplate, _listElementUIPoolSize, _listPadding,
         _listElementSpacing, _listElementAllocPadding, _maskSoftness, _setElementAnchoring, _scrollRectTrans,
         _contentTrans, _scrollRect, _listElementUIPool)
DESCRIBE(HorizontalScrollingPooledList, ScrollingPooledListBase)
DESCRIBE(VerticalScrollingPooledList, ScrollingPooledListBase)

// ---- what the list is made of ----

void ScrollingPooledListBase::OnCreation() {
    CreateScrollView();
    if (!_listElementUIPool) CreatePool();
    _listElementUIPool->Initialize();
    const auto& element = dynamic_cast<const RectangleTransform&>(_listElementUITemplate->transform());
    SetListElementSize(IsHorizontal() ? element.GetRect().width : element.GetRect().height);
}

RectangleTransform& ScrollingPooledListBase::CreateRectangle(const char* name, SceneObject& parent) {
    auto& rectangle = SceneObject::Create(name, &parent).UseTransform<RectangleTransform>();
    rectangle.SetAnchors({0, 0, 1, 1});
    rectangle.SetSize({});
    return rectangle;
}

void ScrollingPooledListBase::CreateScrollView() {
    if (!_scrollRectTrans) _scrollRectTrans = CreateRectangle("ScrollRect", Object());
    SceneObject& viewport = _scrollRectTrans->Object();
    if (!_contentTrans) {
        _contentTrans = CreateRectangle("Content", viewport);
        // Anchors and pivot lie on the edge where the list begins, so a change of length leaves
        // the first element in place and the anchored position tells how far the list is scrolled.
        _contentTrans->SetAnchors(IsHorizontal() ? Vec4{0, 0, 0, 1} : Vec4{0, 1, 1, 1});
        _contentTrans->SetPivot(IsHorizontal() ? Vec2{0, 0.5f} : Vec2{0.5f, 1});
        // Clear, so that the gaps between the elements can be dragged, too.
        _contentTrans->Object().Add<Image>().SetColour({0, 0, 0, 0});
    }
    if (!_scrollRect) {
        _scrollRect = viewport.Add<ScrollView>();
        _scrollRect->SetDirections(IsHorizontal(), !IsHorizontal());
    }
    _scrollRect->SetContent(_contentTrans, _scrollRectTrans);
    auto& mask = Extensions::EnsureComponent<RectangleMask>(viewport);
    const float softness = float(_maskSoftness);
    if (softness > 0) mask.SetSoftness(IsHorizontal() ? Vec2{softness, 0} : Vec2{0, softness});
}

void ScrollingPooledListBase::CreatePool() {
    _listElementUIPool = SceneObject::Create("ElementPool", &Object()).Add<InstancePool>();
    InstancePool& pool = *_listElementUIPool;
    pool._templates = {{_listElementUITemplate, _listElementUIPoolSize}};
    pool._instanceName = "Element";
    pool._instanceContainerOverride = _contentTrans->Object();
    pool._isEnableDefaultInstanceStateSetting = false;
    pool._OnSetInstanceStateAllocated.Add(&ShowElementUI);
    pool._OnSetInstanceStateFree.Add(&HideElementUI);
}

// A canvas of its own is cheaper to switch than all the components of a view.
void ScrollingPooledListBase::ShowElementUI(SceneObject& elementUI) {
    if (auto* canvas = elementUI.Get<Canvas>()) canvas->SetEnabled(true);
    elementUI.SetActive(true);
}
void ScrollingPooledListBase::HideElementUI(SceneObject& elementUI) {
    if (auto* canvas = elementUI.Get<Canvas>()) canvas->SetEnabled(false);
    else elementUI.SetActive(false);
}

// ---- what follows from sizes, the count and the place of the content ----

void ScrollingPooledListBase::FullRefresh() {
    RefreshViewportSize();
    RefreshContentSize();
    RefreshActiveFirst();
    RefreshActiveCount();
    // The setters above allocate only when the first index or the count changes; this call covers
    // a changed number of elements.
    AllocateElementUIs();
}

void ScrollingPooledListBase::FullReset() {
    // Emptied before the loop, as Release erases from _activeElementUIs and the owner may act on
    // the list meanwhile.
    for (const ActiveElementUI& active : std::exchange(_activeElementUIs, {})) Release(active);
    FullRefresh();
}

void ScrollingPooledListBase::OnElementCountChanged() {
    RefreshContentSize();
    RefreshActiveFirst();
    AllocateElementUIs();
}

void ScrollingPooledListBase::EachFrame() {
    RefreshViewportSize();
    RefreshActiveFirst();
}

void ScrollingPooledListBase::RefreshViewportSize() {
    const Rect viewport = _scrollRectTrans->GetRect();
    SetViewportSize(IsHorizontal() ? viewport.width : viewport.height);
}

void ScrollingPooledListBase::RefreshContentSize() {
    if (!_owner || _listElementSize <= 0) return;
    const float padding = IsHorizontal() ? _listPadding.x + _listPadding.y : _listPadding.z + _listPadding.w;
    // Four elements of 100 with spacing 5 and padding 10 at both ends give 105 * 4 - 5 + 20 = 435:
    // the last element has no gap after it.
    _contentTrans->SetLength(_pScrollAxis(), Pitch() * float(_owner->_pElementCount()) - _listElementSpacing + padding);
    _scrollRect->KeepWithinEnds();
}

void ScrollingPooledListBase::RefreshActiveFirst() {
    if (!_owner || Pitch() <= 0) return;
    const Vec2 place = _contentTrans->AnchoredPosition();
    // What is lost in rounding must not count as scrolled.
    constexpr float rounding = 0.01f;
    // Content moves left, to negative x, or up, to positive y, as the list is scrolled. At 210.005
    // with a pitch of 105 the index comes from 209.995 and is 2 before the alloc padding is taken
    // off; without the correction it would be 3.
    const float scrolled = (IsHorizontal() ? -place.x : place.y) - rounding;
    SetActiveFirst(int(std::ceil(scrolled / Pitch())) - _listElementAllocPadding);
}

void ScrollingPooledListBase::RefreshActiveCount() {
    if (_listElementSize <= 0 || _viewportSize <= 0) return;
    // A viewport of 400 with a pitch of 105 and alloc padding 1 gives 4 + 2 + 1 = 7. The last 1 is
    // there because a viewport that begins partway through an element touches one more.
    SetActiveCountTarget(int(std::ceil(_viewportSize / Pitch())) + 2 * _listElementAllocPadding + 1);
}

void ScrollingPooledListBase::SetListElementSize(float size) {
    if (std::exchange(_listElementSize, size) == size) return;
    RefreshContentSize();
    RefreshActiveCount();
}
void ScrollingPooledListBase::SetViewportSize(float size) {
    if (std::exchange(_viewportSize, size) == size) return;
    _scrollRect->KeepWithinEnds();
    RefreshActiveCount();
}
void ScrollingPooledListBase::SetActiveFirst(int index) {
    // With 5 elements an index of 9 becomes 4; with none the outcome is -1, which IsWanted raises
    // to 0.
    if (_owner) index = std::min(std::max(index, 0), _owner->_pElementCount() - 1);
    if (std::exchange(_activeElementFirst, index) != index) AllocateElementUIs();
}
void ScrollingPooledListBase::SetActiveCountTarget(int count) {
    count = std::max(count, 0);
    if (std::exchange(_activeElementCountTarget, count) != count) AllocateElementUIs();
}

// ---- views ----

// The owner may change the list while it is told of its elements: what is wanted is asked anew each time.
void ScrollingPooledListBase::AllocateElementUIs() {
    if (!_owner) return;
    // Views are returned before new ones are taken, so that a pool with none to spare can serve
    // the new range.
    for (size_t i = 0; i < _activeElementUIs.size();) {
        const ActiveElementUI active = _activeElementUIs[i];
        if (IsWanted(active._idx)) {
            ++i;
            continue;
        }
        // Taken out of the list before the owner hears of it, so that a nested call does not
        // release it twice. The next entry has moved to i, hence no increment.
        _activeElementUIs.erase(_activeElementUIs.begin() + ptrdiff_t(i));
        Release(active);
    }
    for (int i = _activeElementFirst; i < _activeElementFirst + _activeElementCountTarget; ++i) {
        const auto isShown = [i](const ActiveElementUI& active) { return active._idx == i; };
        if (!IsWanted(i) || std::ranges::any_of(_activeElementUIs, isShown)) continue;
        SceneObject* const elementUI = _listElementUIPool->AllocateFromPool();
        // With the pool exhausted, the remaining elements go without a view until a later call.
        if (!elementUI) return;
        PlaceElementUI(*elementUI, i);
        // Listed before the owner fills it, or a nested call would give the same element a second
        // view.
        _activeElementUIs.push_back({elementUI, i});
        _owner->InitialiseElementUI(*elementUI, i);
    }
}

bool ScrollingPooledListBase::IsWanted(int elementIdx) const {
    return elementIdx >= std::max(_activeElementFirst, 0) &&
           elementIdx < std::min(_activeElementFirst + _activeElementCountTarget, _owner->_pElementCount());
}

void ScrollingPooledListBase::Release(const ActiveElementUI& active) {
    if (_owner) _owner->UninitialiseElementUI(*active._go, active._idx);
    FreeElementUI(*active._go);
}

void ScrollingPooledListBase::FreeElementUI(SceneObject& elementUI) {
    // Needed when a view is freed from outside; its element gets a new one at the next allocation
    // if it is still wanted.
    std::erase_if(_activeElementUIs, [&](const ActiveElementUI& active) { return active._go == &elementUI; });
    _listElementUIPool->ReturnToPool(&elementUI);
}

void ScrollingPooledListBase::ForEachActiveElement(const std::function<void(SceneObject&, int)>& action) const {
    // Goes through a copy, so that the action may free views or cause a refresh.
    for (const ActiveElementUI& active : std::vector(_activeElementUIs)) action(*active._go, active._idx);
}

float ScrollingPooledListBase::GetElementPosition(int elementIdx) const {
    const float place = Pitch() * float(elementIdx) + (IsHorizontal() ? _listPadding.x : _listPadding.z);
    return IsHorizontal() ? place : -place;
}

void ScrollingPooledListBase::PlaceElementUI(SceneObject& elementUI, int elementIdx) const {
    auto& rectangle = static_cast<RectangleTransform&>(elementUI.transform());
    if (_setElementAnchoring) {
        rectangle.SetAnchors(IsHorizontal() ? Vec4{0, 0, 0, 1} : Vec4{0, 1, 1, 1});
        if (IsHorizontal()) rectangle.SetOffsets({{0, _listPadding.w}, {0, -_listPadding.z}});
        else rectangle.SetOffsets({{_listPadding.x, 0}, {-_listPadding.y, 0}});
    }
    // The inset is a distance from the edge, while vertical positions are negative: element 3 with
    // a pitch of 105 and top padding 10 lies at -325 and gets 325.
    rectangle.SetInset(IsHorizontal() ? RectangleTransform::Edge::LEFT : RectangleTransform::Edge::TOP,
                       std::abs(GetElementPosition(elementIdx)), _listElementSize);
}

}  // namespace TovakEngine
