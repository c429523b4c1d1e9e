// Moves the focus over elements of screens by directions: arrow keys, a d-pad, a remote control.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "runtime/core/Event.h"
#include "runtime/core/Maths.h"

namespace TovakEngine {

// Rectangles in pixels, from the upper left.
class DpadUI {
public:
    static constexpr float CLOSE_ANGLE_MAX_DEFAULT = 10, ALLOW_ANGLE_MAX_DEFAULT = 60;  // degrees

    class IElement;
    class IScreen {
    public:
        virtual ~IScreen() = default;
        virtual int _pElementCount() const = 0;
        virtual Ref<IElement> GetElement(int index) const = 0;
        virtual Ref<IElement> _pInitialFocusElement() const = 0;
        virtual int _pDepth() const = 0;
        virtual bool _pIsBlocking() const = 0;  // what is below it gets no focus
        virtual bool _pIsScrollingHorizontal() const = 0;
        virtual bool _pIsScrollingVertical() const = 0;
        // Of a screen that blocks only elements below that depth.
        virtual std::optional<int> GetBlockingElementDepth() const = 0;
        virtual void OnElementGainedFocus(IElement& element) = 0;
        virtual void OnElementLostFocus(IElement& element) = 0;
    };
    class IElement {
    public:
        virtual ~IElement() = default;
        virtual Ref<IScreen> _pScreen() const = 0;
        virtual Rect _pRect() const = 0;
        virtual int _pDepth() const = 0;
        virtual bool _pIsVisible() const = 0;
        virtual void RefreshRect() = 0;
        virtual void OnGainedFocus() = 0;
        virtual void OnLostFocus() = 0;
    };
    using Element = Ref<IElement>;

    explicit DpadUI(std::string instanceId) : _instanceId(std::move(instanceId)) {}

    Event<Element, Element> _pOnFocusElementChanged;  // the old one, the new one

    const Element& _pFocusElement() const { return _focusElem; }
    void _pFocusElement(const Element& element);
    int _pActiveScreenCount() const { return int(_activeScreens.size()); }

    void ChangeFocus(Vec2 direction);
    // The nearest one that lies about there; what lies straight ahead comes first. Angles in radians.
    Element GetBestLinkedElement(const Element& from, Vec2 direction, float closeAngle, float allowAngle) const;
    struct Link {
        Vec2 direction;
        float distance;
    };
    static Link GetLinkVector(const Rect& from, const Rect& to);

    void OnShowScreen(const Ref<IScreen>& screen);
    void OnShowScreenComplete(const Ref<IScreen>& screen);
    void OnExitScreen(const Ref<IScreen>& screen);
    void OnExitScreenComplete(const Ref<IScreen>& screen);
    void OnScreenLayoutChanged(const Ref<IScreen>& screen, bool hasContentChanged,
                               const std::vector<Element>* newElements = nullptr);
    void EnsureValidFocusElement(const Element& initialFocus = nullptr);
    void RefreshElementRects(const Ref<IScreen>& screen);
    bool IsElementTargetable(const Element& element) const;

private:
    std::string _pLogTag() const { return "[DpadUI:" + _instanceId + "] "; }
    void AddElements(const Ref<IScreen>& screen);
    void RemoveElements(const Ref<IScreen>& screen);
    void RefreshBlockingDepth();

    std::string _instanceId;
    std::vector<Ref<IScreen>> _activeScreens;
    std::vector<Element> _activeElements;
    Element _focusElem;
    std::optional<int> _blockingScreenDepth, _blockingElementDepth;
};

}  // namespace TovakEngine
