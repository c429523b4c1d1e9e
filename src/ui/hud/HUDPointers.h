// Shows the pointers to all that is worth a way just now.
#pragma once

#include "ui/hud/HUDCaptureZonePointer.h"
#include "ui/hud/HUDEscapePointer.h"
#include "ui/hud/HUDFindPointer.h"
#include "ui/hud/HUDFlagPointer.h"
#include "ui/hud/HUDGoalPointer.h"
#include "ui/hud/HUDIslandPointer.h"
#include "ui/hud/HUDSafetyPointer.h"
#include "ui/hud/HUDShopPointer.h"
#include "ui/hud/HUDSkullPointer.h"
#include "ui/hud/HUDTurretPointer.h"

class ActorLogicBoat;
class BaseSeaGameModeRules;
struct GameTypeConfig;

// Any of them may be missing.
class HUDPointers : public Component {
    DESCRIBED(HUDPointers)
public:
    struct Captain {
        Ref<ActorLogicBoat> ship;  // the player's, in play
        bool onlyWatches = false;
        Ref<BaseSeaGameModeRules> rules;
    };

    void Begin(const Captain& player, bool isPlaying);
    void Follow(const Captain& player);  // each frame of play
    void PointToFind(ePowerUp kind);     // the nearest of them, while somebody speaks of it or there is nothing to do

    bool _pIsIslandShown() const { return _island && _island->Object().IsActiveSelf(); }
    void ShowIsland(bool on);

private:
    bool IsIdle(const Captain& player);
    void PointToFoe(const Captain& player) const;  // where the rules know of one
    void PointToIce(const Captain& player) const;
    void PointToObjective(const Captain& player, bool isPlaying) const;

    // Authored.
    Ref<HUDIslandPointer> _island;
    Ref<HUDShopPointer> _shop;
    Ref<HUDSkullPointer> _skull;
    Ref<HUDFlagPointer> _flag, _ownFlag;
    Ref<HUDCaptureZonePointer> _captureZone;
    Ref<HUDGoalPointer> _goal;
    Ref<HUDFindPointer> _find;
    Ref<HUDSafetyPointer> _safety;
    Ref<HUDTurretPointer> _turret;
    Ref<HUDEscapePointer> _escape;
    Ref<HUDPointer> _ice;  // to whom the player had better not hit, while he is out of the picture

    float _quietFor = 0;  // seconds without a foe near by
};
