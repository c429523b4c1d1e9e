// On it the player aims the cannon that is about to fire his pirate ashore.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"
#include "ui/hud/SimpleInput.h"

class BasicDpad;

class ScreenSpawnCannon : public ScreenBaseProject<ScreenSpawnCannon> {
    DESCRIBED(ScreenSpawnCannon)
public:
    const SimpleInput& _pSimpleInput() const { return _simpleInput; }

    void OnDragStart(const PointerData& pointer);

protected:
    void OnExitScreen() override;
    void Tick() override;
    void OnDeviceBackButtonPressed(bool& isHandled) override { isHandled = true; }  // he is in the barrel already

private:
    Ref<BasicDpad> _basicDpad;  // authored

    SimpleInput _simpleInput;
};
