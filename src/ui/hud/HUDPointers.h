// Shows the pointers to what the player can sail to.
#pragma once

#include "ui/hud/HUDCaptureZonePointer.h"
#include "ui/hud/HUDFlagPointer.h"
#include "ui/hud/HUDIslandPointer.h"
#include "ui/hud/HUDShopPointer.h"
#include "ui/hud/HUDSkullPointer.h"

class ActorLogicBoat;

// Any of them may be missing.
class HUDPointers : public Component {
    DESCRIBED(HUDPointers)
public:
    void Begin(bool isPlaying);
    void Follow(const Ref<ActorLogicBoat>& ship);  // each frame of play, with the player's

    bool _pIsIslandShown() const { return _island && _island->Object().IsActiveSelf(); }
    void ShowIsland(bool on);

private:
    void PointToObjective(const Ref<ActorLogicBoat>& ship, bool isPlaying) const;

    // Authored.
    Ref<HUDIslandPointer> _island;
    Ref<HUDShopPointer> _shop;
    Ref<HUDSkullPointer> _skull;
    Ref<HUDFlagPointer> _flag;
    Ref<HUDCaptureZonePointer> _captureZone;
};
