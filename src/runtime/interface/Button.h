// An element that can be clicked.
#pragma once

#include "runtime/core/Bindings.h"
#include "runtime/core/Component.h"
#include "runtime/interface/PointerData.h"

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
