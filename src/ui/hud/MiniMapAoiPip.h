// A place on the mini-map that matters to the player: an island, a shop, a flag.
#pragma once

#include "match/BaseSeaGameModeRules.h"
#include "runtime/core/Enum.h"
#include "runtime/core/SceneObject.h"

class ActorLogicBoat;
class ControllerIslandHop;

class MiniMapAoiPip : public Component {
    DESCRIBED(MiniMapAoiPip)
public:
    enum class eAOIPipType {
        SHOP = 0,
        EPIC_TREASURE = 1,
        CHEST = 2,
        SKULL = 3,
        BLUE_FLAG = 4,
        RED_FLAG = 5,
        CAP_ZONE = 6,
        NONE = 7
    };

    // The radius of the map, in metres and in units of the interface. The island: of an island's pip.
    void SetUp(const Ref<ActorLogicBoat>& playersShip, const Ref<Transform>& place, eAOIPipType type, float worldRadius,
               float uiRadius, const Ref<ControllerIslandHop>& island = nullptr);
    void CleanUp();  // forgets its place

    bool _pValidToRun() const { return bool(_aoiLocation); }
    bool _pInUse() const { return _inUse; }
    void _pInUse(bool inUse) { _inUse = inUse; }

    void EachFrame() override;

private:
    void Show(bool shown);
    bool Matters();
    bool HasChest() const;
    bool Follow(eObjective objective, const Ref<Transform>& place);
    bool FollowFlag(int team);

    // Authored: what is seen, and in it an icon for each type.
    Ref<SceneObject> _goPipsContainer;
    Ref<SceneObject> _goPip_Shop, _goPip_Chest, _goPip_Treasure, _goPip_Skull, _goPip_RedFlag, _goPip_BlueFlag,
        _goPip_CapZone;

    Ref<ActorLogicBoat> _boatPlayer;
    Ref<Transform> _aoiLocation;
    Ref<ControllerIslandHop> _islandData;
    eAOIPipType _pipType = eAOIPipType::NONE;
    bool _inUse = false, _isShowingPip = true;
    float _worldToUIUnits = 0;
};
DESCRIBE_ENUM(MiniMapAoiPip::eAOIPipType, SHOP, EPIC_TREASURE, CHEST, SKULL, BLUE_FLAG, RED_FLAG, CAP_ZONE, NONE)
