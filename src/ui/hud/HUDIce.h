// Tells the player in words that some ships freeze whoever hits them. Lane, button and pointer only show when the guns of
// his ship bear on one: that is for its GunSights to say.
#pragma once

#include "runtime/core/Component.h"

class ActorLogicBoat;

// With the marker of the player's ship: each new one begins anew.
class HUDIce : public Component {
    DESCRIBED(HUDIce)
public:
    void OnActivation() override { _timesExplained = 0; }
    void EachFrame() override;

private:
    static bool IsNear(const ActorLogicBoat& ship);
    void Explain(int times);  // at most

    int _timesExplained = 0;
};
