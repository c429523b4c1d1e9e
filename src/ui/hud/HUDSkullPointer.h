// Shows the way to the skull, or to the ship that has it.
#pragma once

#include "ui/hud/HUDPointer.h"

class HUDSkullPointer : public HUDPointer {
    DESCRIBED(HUDSkullPointer)
public:
    void EachFrame() override;
};
