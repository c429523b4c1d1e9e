// The camera stands still until the player has a ship.
#pragma once

#include "presentation/camera/CamModBase.h"

class CamModWaitingToStart : public CamModBase {
    DESCRIBED(CamModWaitingToStart)
public:
    eCameraMods _pModType() const override { return eCameraMods::WAITING_TO_START; }
    void SetLookAtPos(Vec3 pos) { _posLookAtDesired = pos; }
    void StartUse() override;
    void Update() override;
};
