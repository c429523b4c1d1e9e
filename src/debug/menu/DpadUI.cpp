/*
 * Keeps one focused element among the elements of the open screens and moves it by direction.
 * Screens report when they show, exit or change their layout; these reports update the lists and
 * the blocking depths, then check whether the focus may stay where it is. ChangeFocus() instead
 * compares the ways from the focused rectangle to the other targetable ones. Both paths end in
 * _pFocusElement(), which tells the elements, their screens and the listeners.
 */
#include "debug/menu/DpadUI.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Extensions.h"
#include "runtime/core/Log.h"
#include "runtime/picture/Screen.h"

namespace TovakEngine {

// ---- focus ----

void DpadUI::_pFocusElement(const Element& element) {
    if (element == _focusElem) return;
    // The new focus is stored before anyone is told, so a callback that asks for the focus already
    // gets the new element.
    const Element old = std::exchange(_focusElem, element);
    if (old) {
        old->OnLostFocus();
        if (const auto screen = old->_pScreen()) screen->OnElementLostFocus(*old);
    }
    if (element) {
        element->OnGainedFocus();
        if (const auto screen = element->_pScreen()) screen->OnElementGainedFocus(*element);
    }
    _pOnFocusElementChanged(old, element);
}

void DpadUI::ChangeFocus(Vec2 direction) {
    if (!_focusElem) return Log::Warning(_pLogTag() + "Cannot change focus because no current focus");
    const Element best = GetBestLinkedElement(_focusElem, direction, CLOSE_ANGLE_MAX_DEFAULT * DegreesToRadians,
                                              ALLOW_ANGLE_MAX_DEFAULT * DegreesToRadians);
    // With nothing in that direction the focus stays where it is.
    if (best) _pFocusElement(best);
}

DpadUI::Element DpadUI::GetBestLinkedElement(const Element& from, Vec2 direction, float closeAngle,
                                             float allowAngle) const {
    const Vec2 wanted = direction.Normalised();
    // Cosines are compared instead of angles: the smaller the angle, the greater the cosine. 60
    // degrees give 0.5 and 10 degrees about 0.985, so a link of (0.6, 0.8) for the direction (1,
    // 0) is allowed but not close.
    const float close = std::cos(closeAngle), allowed = std::cos(allowAngle);
    Element best;
    bool isBestClose = false;
    float bestDistance = 0;
    for (const Element& element : _activeElements) {
        if (element == from || !IsElementTargetable(element)) continue;
        const Link link = GetLinkVector(from->_pRect(), element->_pRect());
        const float along = link.direction.x * wanted.x + link.direction.y * wanted.y;
        if (along < allowed) continue;
        const bool isClose = along >= close;
        // A close element beats one that is not close at any distance. Between two of the same
        // kind the shorter distance wins, and on a tie the earlier one stays.
        if (best && (isClose != isBestClose ? !isClose : link.distance >= bestDistance)) continue;
        best = element;
        isBestClose = isClose;
        bestDistance = link.distance;
    }
    return best;
}

DpadUI::Link DpadUI::GetLinkVector(const Rect& from, const Rect& to) {
    // The signed gap on one axis, 0 where the spans overlap or touch. From 0..100 to 120..220 it
    // is 20, the other way round -20.
    const auto gap = [](float fromLow, float fromHigh, float toLow, float toHigh) {
        return fromHigh < toLow ? toLow - fromHigh : fromLow > toHigh ? toHigh - fromLow : 0;
    };
    const Vec2 a = from.Maximum(), b = to.Maximum();
    const Vec2 way{gap(from.x, a.x, to.x, b.x), gap(from.y, a.y, to.y, b.y)};
    // Rectangles that overlap have no gap to point along, so their centres give the direction.
    if (way == Vec2()) return {(to.Centre() - from.Centre()).Normalised(), 0};
    return {way.Normalised(), way.Length()};
}

bool DpadUI::IsElementTargetable(const Element& element) const {
    if (!element || !element->_pIsVisible()) return false;
    const auto screen = element->_pScreen();
    if (!screen) return false;
    const int depth = screen->_pDepth();
    if (_blockingScreenDepth && depth < *_blockingScreenDepth) return false;
    // On the blocking screen itself only elements below the blocking element depth are shut out.
    if (_blockingScreenDepth && _blockingElementDepth && depth == *_blockingScreenDepth &&
        element->_pDepth() < *_blockingElementDepth)
        return false;
    const Rect rect = element->_pRect();
    const Vec2 end = rect.Maximum();
    // Only what lies wholly outside counts as beside; it stays targetable if its screen can scroll
    // that way.
    const bool isBeside = end.x < 0 || rect.x > float(Screen::Width());
    const bool isAboveOrBelow = end.y < 0 || rect.y > float(Screen::Height());
    return (!isBeside || screen->_pIsScrollingHorizontal()) && (!isAboveOrBelow || screen->_pIsScrollingVertical());
}

void DpadUI::EnsureValidFocusElement(const Element& initialFocus) {
    const auto isValid = [this](const Element& element) {
        return element && std::ranges::find(_activeElements, element) != _activeElements.end() &&
               IsElementTargetable(element);
    };
    // The order is: keep the current focus, else take the wished one, else the first valid one,
    // else none.
    if (isValid(_focusElem)) return;
    if (isValid(initialFocus)) return _pFocusElement(initialFocus);
    const auto first = std::ranges::find_if(_activeElements, isValid);
    _pFocusElement(first == _activeElements.end() ? nullptr : *first);
}

// ---- screens ----

void DpadUI::AddElements(const Ref<IScreen>& screen) {
    for (int i = 0; i < screen->_pElementCount(); ++i) Extensions::AddExclusive(_activeElements, screen->GetElement(i));
}
void DpadUI::RemoveElements(const Ref<IScreen>& screen) {
    // Elements that have become null are dropped along with those of the screen.
    std::erase_if(_activeElements, [&](const Element& element) { return !element || element->_pScreen() == screen; });
}
void DpadUI::RefreshElementRects(const Ref<IScreen>& screen) {
    for (const Element& element : _activeElements)
        if (element && element->_pScreen() == screen) element->RefreshRect();
}

void DpadUI::RefreshBlockingDepth() {
    _blockingScreenDepth.reset(), _blockingElementDepth.reset();
    for (const Ref<IScreen>& screen : _activeScreens) {
        if (!screen) {
            Log::Error(_pLogTag() + "Expected screen to have IScreen");
            continue;
        }
        const int depth = screen->_pDepth();
        const bool isHighest = !_blockingScreenDepth || depth > *_blockingScreenDepth;
        if (screen->_pIsBlocking()) {
            if (!isHighest) continue;
            _blockingScreenDepth = depth;
            // An element depth found so far belongs to a lower screen and must not limit this one.
            _blockingElementDepth.reset();
        } else if (const auto elements = screen->GetBlockingElementDepth()) {
            // Of several screens at the same depth, the greatest element depth counts: 2 and 4
            // give 4, in either order.
            const bool isDeeper =
                _blockingScreenDepth == depth && (!_blockingElementDepth || *elements > *_blockingElementDepth);
            if (!isHighest && !isDeeper) continue;
            _blockingScreenDepth = depth;
            _blockingElementDepth = elements;
        }
    }
}

void DpadUI::OnShowScreen(const Ref<IScreen>& screen) {
    Extensions::AddExclusive(_activeScreens, screen);
    // The screen blocks from now on, though its elements only join in OnShowScreenComplete().
    // Until then there may be no focus at all.
    RefreshBlockingDepth();
    EnsureValidFocusElement();
}
void DpadUI::OnShowScreenComplete(const Ref<IScreen>& screen) {
    AddElements(screen);
    RefreshElementRects(screen);
    EnsureValidFocusElement(screen->_pInitialFocusElement());
}
void DpadUI::OnExitScreen(const Ref<IScreen>& screen) {
    // The elements go at once, but the screen blocks until OnExitScreenComplete(), so the focus
    // does not drop to what lies below too early.
    RemoveElements(screen);
    EnsureValidFocusElement();
}
void DpadUI::OnExitScreenComplete(const Ref<IScreen>& screen) {
    std::erase(_activeScreens, screen);
    RefreshBlockingDepth();
    EnsureValidFocusElement();
}
void DpadUI::OnScreenLayoutChanged(const Ref<IScreen>& screen, bool hasContentChanged,
                                   const std::vector<Element>* newElements) {
    if (hasContentChanged && newElements)
        for (const Element& element : *newElements) Extensions::AddExclusive(_activeElements, element);
    else if (hasContentChanged) {
        // Taken out and added again before the focus is checked, so a focused element that is
        // still there keeps the focus.
        RemoveElements(screen);
        AddElements(screen);
    }
    RefreshElementRects(screen);
    RefreshBlockingDepth();
    EnsureValidFocusElement();
}

}  // namespace TovakEngine
