// Shows which of the things that float in the sea is meant when somebody speaks of them.
#pragma once

#include "progression/ePowerUp.h"
#include "runtime/interface/Image.h"
#include "ui/hud/HUDPointer.h"

class PickupBoatPowerUp;

class HUDFindPointer : public HUDPointer {
    DESCRIBED(HUDFindPointer)
public:
    // To the player's ship, if there is any in calm water.
    static Ref<PickupBoatPowerUp> FindNearest(ePowerUp kind = ANY);
    static constexpr ePowerUp ANY = ePowerUp::NUM_POWERUPS;
    static bool IsRemedyNear();  // a green cross that is worth the way

    void _pKind(ePowerUp kind) { _kind = kind; }

    void OnActivation() override { _find = nullptr; }
    void EachFrame() override;
    void AfterEachFrame() override;

private:
    Ref<Image> _imgIcon;        // authored
    Ref<Transform> _transRing;  // authored: around it on the water

    ePowerUp _kind = ANY;
    Ref<PickupBoatPowerUp> _find;
};
