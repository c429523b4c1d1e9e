// A switch.
#pragma once

#include "runtime/core/Bindings.h"
#include "runtime/interface/Graphic.h"
#include "runtime/interface/PointerData.h"

// A click reaches SetOn, which runs Show and then _onChanged; OnCreation runs Show alone, so
// listeners do not hear of the authored state.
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
