#include "runtime/interface/Button.h"

#include <algorithm>

#include "runtime/core/Time.h"
#include "runtime/interface/Canvas.h"

DESCRIBE(Button, Component, _interactable, _onClick, Click)
DESCRIBE(EventTrigger, Component, _down, _up, _exit, _click, _dragBegin, _drag, _dragEnd)
DESCRIBE(Slider, Component, _minimum, _maximum, _value, _fillArea, _handle, _interactable, _onChanged)
DESCRIBE(Toggle, Component, _isOn, _interactable, _mark, _onChanged)
DESCRIBE(Dropdown, Component, _entries, _value, _caption, _onChanged)
DESCRIBE(ScrollBar, Component, _handle, _interactable, _isVertical)
DESCRIBE(ScrollView, Component, _content, _viewport, _horizontal, _vertical, _horizontalBar, _verticalBar)
DESCRIBE(TextField, Component, _label, _text, _readOnly, _multiLine, _limit, _onEditStart, _onChanged, _onEditEnd)

bool Button::ReactsToFingers() const { return _interactable && CanvasGroup::IsInteractable(*this); }
void Button::OnPointerClick(const PointerData&) {
    if (ReactsToFingers()) Click();
}

bool EventTrigger::Handles(Hook hook) const {
    switch (hook) {
        case Hook::OnPointerDown: return !_down.IsEmpty();
        case Hook::OnPointerUp: return !_up.IsEmpty();
        case Hook::OnPointerExit: return !_exit.IsEmpty();
        case Hook::OnPointerClick: return !_click.IsEmpty();
        case Hook::OnDragBegin: return !_dragBegin.IsEmpty();
        case Hook::OnDrag: return !_drag.IsEmpty() || !_dragBegin.IsEmpty() || !_dragEnd.IsEmpty();
        case Hook::OnDragEnd: return !_dragEnd.IsEmpty();
        default: return Overrides(hook);
    }
}

// ---- sliders, switches, lists ----

void Slider::SetValue(float value) {
    value = std::isfinite(value) ? Clamp(value, _minimum, _maximum) : _minimum;
    if (value == _value) return;
    _value = value;
    Show();
    _onChanged(value);
}
void Slider::SetRange(float minimum, float maximum) {
    _minimum = minimum, _maximum = std::max(minimum, maximum);
    SetValue(_value);
    Show();
}

void Slider::Follow(const PointerData& pointer) {
    const auto* own = dynamic_cast<const RectangleTransform*>(&transform());
    if (!own || !_interactable || !CanvasGroup::IsInteractable(*this)) return;
    const auto point = Canvas::PointOn(*this, pointer.position);
    if (!point) return;
    const Rect rect = own->GetRect();
    const float share = Clamp01((point->x - rect.x) / std::max(rect.width, 0.001f));
    SetValue(Lerp(_minimum, _maximum, share));
}

void Slider::Show() {
    const float share = _maximum > _minimum ? InverseLerp(_minimum, _maximum, _value) : 0;
    if (_fillArea) {
        const Vec4 anchors = _fillArea->Anchors();
        _fillArea->SetAnchors({0, anchors.y, share, anchors.w});
    }
    if (_handle) {
        const Vec4 anchors = _handle->Anchors();
        _handle->SetAnchors({share, anchors.y, share, anchors.w});
    }
}

void Toggle::SetOn(bool on) {
    if (std::exchange(_isOn, on) == on) return;
    Show();
    _onChanged(on);
}
void Toggle::Show() {
    if (_mark) _mark->SetEnabled(_isOn);
}
void Toggle::OnPointerClick(const PointerData&) {
    if (_interactable && CanvasGroup::IsInteractable(*this)) SetOn(!_isOn);
}

void Dropdown::SetEntries(std::vector<std::string> entries) {
    _entries = std::move(entries);
    SetValue(_value);
    Show();
}
void Dropdown::SetValue(int value) {
    value = std::clamp(value, 0, std::max(0, int(_entries.size()) - 1));
    if (std::exchange(_value, value) == value) return;
    Show();
    _onChanged(value);
}
void Dropdown::Show() {
    if (_caption && size_t(_value) < _entries.size()) _caption->SetText(_entries[size_t(_value)]);
}
void Dropdown::OnPointerClick(const PointerData&) {
    if (!_entries.empty()) SetValue((_value + 1) % int(_entries.size()));
}

// ---- scrolling ----

void ScrollBar::Show(float place, float share) {
    if (!_handle) return;
    const float from = place * (1 - share);
    _handle->SetAnchors(_isVertical ? Vec4{0, from, 1, from + share} : Vec4{from, 0, from + share, 1});
}

const RectangleTransform* ScrollView::Viewport() const {
    return _viewport ? _viewport.Get() : dynamic_cast<const RectangleTransform*>(&transform());
}

std::optional<ScrollView::Room> ScrollView::GetRoom() const {
    const RectangleTransform* view = Viewport();
    if (!view || !_content) return std::nullopt;
    const Rect inside = view->GetRect(), content = _content->GetRect();
    const Vec3 corner = view->PointToLocal(_content->PointToWorld({content.x, content.y, 0}));
    const Vec2 spare = inside.Size() - content.Size();
    Room room{{std::min(spare.x, 0.f), std::min(spare.y, 0.f)}, {}, Vec2{corner.x, corner.y} - inside.Minimum()};
    // Content that fits hangs from the upper left.
    if (spare.y > 0) room.low.y = room.high.y = spare.y;
    return room;
}

Vec2 ScrollView::Normalised() const {
    const auto room = GetRoom();
    if (!room) return {};
    const auto place = [](float low, float now) { return low < 0 ? Clamp01(now / low) : 0; };
    return {place(room->low.x, room->now.x), place(room->low.y, room->now.y)};
}
void ScrollView::SetNormalised(int axis, float place) {
    const auto room = GetRoom();
    if (!room || !std::isfinite(place)) return;
    place = Clamp01(place);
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
    const auto back = [](float low, float high, float now) { return Clamp(now, low, high) - now; };
    const Vec2 by{_horizontal ? back(room->low.x, room->high.x, room->now.x) : 0,
                  _vertical ? back(room->low.y, room->high.y, room->now.y) : 0};
    if (by.Length() > 0.01f) MoveContent(by);  // less is only lost in rounding
}

void ScrollView::MoveContent(Vec2 by) {
    const RectangleTransform* view = Viewport();
    _content->SetPosition(_content->Position() + view->VectorToWorld({by.x, by.y, 0}));
}

void ScrollView::OnDragBegin(const PointerData& pointer) {
    _draggedAt = Canvas::PointOn(*this, pointer.position - pointer.delta).value_or(Vec2());
}
void ScrollView::OnDrag(const PointerData& pointer) {
    const Vec2 now = Canvas::PointOn(*this, pointer.position).value_or(Vec2()),
               by = now - std::exchange(_draggedAt, now);
    const auto room = GetRoom();
    if (!room) return;
    const auto limited = [](float low, float high, float now, float by) {
        return low < high ? Clamp(now + by, low, high) - now : 0;
    };
    MoveContent({_horizontal ? limited(room->low.x, room->high.x, room->now.x, by.x) : 0,
                 _vertical ? limited(room->low.y, room->high.y, room->now.y, by.y) : 0});
}

void ScrollView::AfterEachFrame() {
    const RectangleTransform* view = Viewport();
    if (!view || !_content) return;
    const Vec2 inside = view->GetRect().Size(), content = _content->GetRect().Size();
    const std::pair sizes(inside, content);
    if (std::exchange(_sizes, sizes).value_or(sizes) != sizes) KeepWithinEnds();
    const Vec2 place = Normalised();
    if (_horizontalBar) _horizontalBar->Show(place.x, Clamp01(inside.x / std::max(content.x, 1.f)));
    if (_verticalBar) _verticalBar->Show(place.y, Clamp01(inside.y / std::max(content.y, 1.f)));
}

// ---- text ----

void TextField::SetText(const std::string& text) {
    if (text == _text) return;
    _text = text;
    Show();
    _onChanged(_text);
}

void TextField::Show() {
    if (!_label) return;
    const bool blinks = _isEditing && std::fmod(Time::RealNow(), 1) < 0.5;
    const std::string shown = _text + (blinks ? "|" : "");
    if (_label->Text() != shown) _label->SetText(shown);
}

void TextField::BeginEdit() {
    if (_isEditing || _readOnly) return;
    if (_label) _text = _label->Text();
    _isEditing = true;
    Input::BeginText();
    _onEditStart(_text);
}

void TextField::EndEdit() {
    if (!std::exchange(_isEditing, false)) return;
    Input::EndText();
    Show();
    _onEditEnd(_text);
}

void TextField::OnPointerClick(const PointerData&) {
    if (CanvasGroup::IsInteractable(*this)) BeginEdit();
}
void TextField::OnDeactivation() { EndEdit(); }

void TextField::Enter(const std::string& letters) {
    std::string text = _text + letters;
    if (_limit > 0 && int(ToCharacters(text).size()) > _limit) return;
    SetText(text);
}

void TextField::EachFrame() {
    if (!_isEditing) return;
    for (const Input::Typed& typed : Input::TypedText()) {
        if (typed.key == Key::Backspace) {
            std::string text = _text;
            while (!text.empty() && (uint8_t(text.back()) & 0xC0) == 0x80) text.pop_back();
            if (!text.empty()) text.pop_back();
            SetText(text);
        } else if (typed.key == Key::Enter && _multiLine) Enter("\n");
        else if (typed.key == Key::Enter || typed.key == Key::Escape) return EndEdit();
        else if (!typed.letters.empty()) Enter(typed.letters);
    }
    if (Input::PointerPressed()) {
        const auto hits = RayCaster::Cast(Input::PointerPosition());
        const bool isElsewhere = hits.empty() || !hits.front().object->transform().IsBelow(transform());
        if (isElsewhere) return EndEdit();
    }
    Show();
}
