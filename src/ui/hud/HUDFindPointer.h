// Shows which of the things that float in the sea is meant when somebody speaks of them.
#pragma once

#include "runtime/interface/Image.h"
#include "ui/hud/HUDPointer.h"

class PickupBoatPowerUp;

class HUDFindPointer : public HUDPointer {
    DESCRIBED(HUDFindPointer)
public:
    static Ref<PickupBoatPowerUp> FindNearest();  // to the player's ship, if there is any

    void OnActivation() override { _find = nullptr; }
    void EachFrame() override;
    void AfterEachFrame() override;

private:
    Ref<Image> _imgIcon;        // authored
    Ref<Transform> _transRing;  // authored: around it on the water

    Ref<PickupBoatPowerUp> _find;
};
