/*
 * Keeps a number between two ends and shows it by moving anchors. A touch or drag goes through
 * Follow to SetValue, which limits, stores and shows the value before it tells the listeners.
 */
#include "runtime/interface/Slider.h"

#include "runtime/interface/Canvas.h"
#include "runtime/interface/CanvasGroup.h"

DESCRIBE(Slider, Component, _minimum, _maximum, _value, _fillArea, _handle, _interactable, _onChanged)

void Slider::SetValue(float value) {
    value = std::isfinite(value) ? Clamp(value, _minimum, _maximum) : _minimum;
    if (value == _value) return;
    _value = value;
    Show();
    _onChanged(value);
}
void Slider::SetRange(float minimum, float maximum) {
    _minimum = minimum, _maximum = std::max(minimum, maximum);
    // Limits the old value to the new ends. It returns early when the value stays, so Show follows
    // for the changed share.
    SetValue(_value);
    Show();
}

void Slider::Follow(const PointerData& pointer) {
    const auto* own = dynamic_cast<const RectangleTransform*>(&transform());
    if (!own || !_interactable || !CanvasGroup::IsInteractable(*this)) return;
    const auto point = Canvas::PointOn(*this, pointer.position);
    if (!point) return;
    const Rect rect = own->GetRect();
    // A point 50 into a width of 200 gives 0.25; the least width keeps the division from 0.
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
