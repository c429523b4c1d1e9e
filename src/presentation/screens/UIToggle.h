// A switch with two places.
#pragma once

#include "runtime/core/Event.h"
#include "runtime/interface/PointerData.h"
#include "runtime/interface/Toggle.h"

// Each tap takes it to the other place.
class UIToggle : public Component {
    DESCRIBED(UIToggle)
public:
    enum class eToggleState { LEFT = 0, RIGHT = 1 };

    Event<eToggleState> _OnToggleStateChanged;

    eToggleState _pToggleState() const { return __pToggleState; }
    void _pToggleState(eToggleState state);
    void Toggle();
    void UpdateToggledState();

    void OnCreation() override { UpdateToggledState(); }
    void OnPointerClick(const PointerData& pointer) override;

private:
    Ref<SceneObject> _goButtonLeft, _goButtonRight;  // authored: what shows at each place
    eToggleState __pToggleState = eToggleState::LEFT;
};
DESCRIBE_ENUM(UIToggle::eToggleState, LEFT, RIGHT)
