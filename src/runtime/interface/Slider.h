// A number between two ends, chosen with a finger.
#pragma once

#include "runtime/core/Bindings.h"
#include "runtime/interface/PointerData.h"
#include "runtime/interface/RectangleTransform.h"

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
