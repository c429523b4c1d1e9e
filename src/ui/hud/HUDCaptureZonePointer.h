// Shows the way to the nearest zone that teams fight for.
#pragma once

#include "ui/hud/HUDPointer.h"

class HUDCaptureZonePointer : public HUDPointer {
    DESCRIBED(HUDCaptureZonePointer)
public:
    static constexpr float UPDATE_FREQ = 0.25f;  // seconds between two searches

    void OnActivation() override;
    void EachFrame() override;

private:
    float _timer = 0;
};
