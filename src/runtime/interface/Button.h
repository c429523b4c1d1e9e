// Elements that react to fingers.
#pragma once

#include <memory>

#include "runtime/core/Bindings.h"
#include "runtime/interface/EventSystem.h"
#include "runtime/interface/Graphic.h"
#include "runtime/interface/Label.h"

// Draws nothing itself.
class Button : public Component {
    DESCRIBED(Button)
public:
    Bindings<> _onClick;
    bool IsInteractable() const { return _interactable; }
    void SetInteractable(bool on) { _interactable = on; }
    bool ReactsToFingers() const;  // it is interactable, and no group above forbids it
    void Click() { _onClick(); }   // whatever the state

    void OnPointerClick(const PointerData& pointer) override;

private:
    bool _interactable = true;
};

// Hands pointer hooks to authored or added handlers; only those that have some.
class EventTrigger : public Component {
    DESCRIBED(EventTrigger)
public:
    Bindings<const PointerData&> _down, _up, _exit, _click, _dragBegin, _drag, _dragEnd;

    bool Handles(Hook hook) const override;
    void OnPointerDown(const PointerData& pointer) override { _down(pointer); }
    void OnPointerUp(const PointerData& pointer) override { _up(pointer); }
    void OnPointerExit(const PointerData& pointer) override { _exit(pointer); }
    void OnPointerClick(const PointerData& pointer) override { _click(pointer); }
    void OnDragBegin(const PointerData& pointer) override { _dragBegin(pointer); }
    void OnDrag(const PointerData& pointer) override { _drag(pointer); }
    void OnDragEnd(const PointerData& pointer) override { _dragEnd(pointer); }
};

class Slider : public Component {
    DESCRIBED(Slider)
public:
    Bindings<float> _onChanged;  // within the write, only on a change
    float Value() const { return _value; }
    void SetValue(float value);  // limited; what is no number gives the minimum
    float Minimum() const { return _minimum; }
    float Maximum() const { return _maximum; }
    void SetRange(float minimum, float maximum);
    bool IsInteractable() const { return _interactable; }
    void SetInteractable(bool on) { _interactable = on; }

    void OnCreation() override { Show(); }
    void OnPointerDown(const PointerData& pointer) override { Follow(pointer); }
    void OnDrag(const PointerData& pointer) override { Follow(pointer); }

private:
    void Follow(const PointerData& pointer);
    void Show();

    float _minimum = 0, _maximum = 1, _value = 0;
    Ref<RectangleTransform> _fillArea, _handle;
    bool _interactable = true;
};

class Toggle : public Component {
    DESCRIBED(Toggle)
public:
    Bindings<bool> _onChanged;
    bool IsOn() const { return _isOn; }
    void SetOn(bool on);
    void OnCreation() override { Show(); }
    void OnPointerClick(const PointerData& pointer) override;

private:
    void Show();
    bool _isOn = false, _interactable = true;
    Ref<Graphic> _mark;
};

class Dropdown : public Component {
    DESCRIBED(Dropdown)
public:
    Bindings<int> _onChanged;
    const std::vector<std::string>& Entries() const { return _entries; }
    void SetEntries(std::vector<std::string> entries);
    int Value() const { return _value; }
    void SetValue(int value);
    Label* Caption() const { return _caption.Get(); }
    void OnCreation() override { Show(); }
    void OnPointerClick(const PointerData& pointer) override;  // the next entry

private:
    void Show();
    std::vector<std::string> _entries;
    int _value = 0;
    Ref<Label> _caption;
};

class ScrollBar : public Component {
    DESCRIBED(ScrollBar)
public:
    bool IsInteractable() const { return _interactable; }
    void SetInteractable(bool on) { _interactable = on; }
    void Show(float place, float share);  // 0 to 1

private:
    Ref<RectangleTransform> _handle;
    bool _interactable = true, _isVertical = true;
};

// Moves its content by drags and by writing its place, within the content's ends. No glide.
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
    void AfterEachFrame() override;

private:
    struct Room {
        Vec2 low, high;  // where the content's lower left corner may be, seen from the viewport's
        Vec2 now;
    };
    std::optional<Room> GetRoom() const;
    void MoveContent(Vec2 by);
    const RectangleTransform* Viewport() const;

    Ref<RectangleTransform> _content, _viewport;
    bool _horizontal = true, _vertical = true;
    Ref<ScrollBar> _horizontalBar, _verticalBar;
    Vec2 _draggedAt;
    std::optional<std::pair<Vec2, Vec2>> _sizes;  // of viewport and content, in the frame before
};

// An edit begins with what the label shows, and leaves there what was entered and nothing else. Enter, Escape or a press
// elsewhere ends it.
class TextField : public Component {
    DESCRIBED(TextField)
public:
    Bindings<const std::string&> _onEditStart, _onChanged, _onEditEnd;
    const std::string& Text() const { return _text; }
    void SetText(const std::string& text);
    bool IsEditing() const { return _isEditing; }
    void SetReadOnly(bool on) { _readOnly = on; }
    void SetLimit(int letters) { _limit = letters; }

    void BeginEdit();
    void EndEdit();
    void OnPointerClick(const PointerData& pointer) override;
    void EachFrame() override;
    void OnDeactivation() override;

private:
    void Show();
    void Enter(const std::string& letters);

    Ref<Label> _label;
    std::string _text;
    bool _readOnly = false, _multiLine = false;
    int _limit = 0;  // 0: none
    bool _isEditing = false;
};
