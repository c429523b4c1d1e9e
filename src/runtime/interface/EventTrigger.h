// Hands pointer hooks to authored handlers.
#pragma once

#include "runtime/core/Bindings.h"
#include "runtime/core/Component.h"
#include "runtime/interface/PointerData.h"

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
