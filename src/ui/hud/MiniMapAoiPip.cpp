/*
 * Shows one place on the mini-map while it matters to the player. `SetUp` ties the pip to a place
 * and picks its icon. Each frame `Matters` decides by type whether it is seen; for flags, skull
 * and zones it goes through `Follow`, which also renews the place and may put the pip out of use.
 * `MiniMap` then takes such a pip back into its pool.
 */
#include "ui/hud/MiniMapAoiPip.h"

#include "islands/ControllerIslandHop.h"
#include "match/ControllerCTF.h"
#include "match/ControllerNetworkGame.h"
#include "match/ControllerSkullHunt.h"
#include "progression/Moments.h"
#include "runtime/animation/Tween.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ui/hud/MiniMap.h"

DESCRIBE(MiniMapAoiPip, Component, _goPipsContainer, _goPip_Shop, _goPip_Chest, _goPip_Treasure, _goPip_Skull,
         _goPip_RedFlag, _goPip_BlueFlag, _goPip_CapZone)

void MiniMapAoiPip::SetUp(const Ref<ActorLogicBoat>& playersShip, const Ref<Transform>& place, eAOIPipType type,
                          float worldRadius, float uiRadius, const Ref<ControllerIslandHop>& island) {
    _boatPlayer = playersShip;
    _aoiLocation = place;
    // Without a place the pip stays out of use, and the map takes it back on its next frame.
    _inUse = _pValidToRun();
    if (!_inUse) return;
    // Units for each metre: a map 80 units in radius that shows 100 metres gives 0.8.
    _worldToUIUnits = uiRadius / worldRadius;
    _pipType = type;
    _islandData = island;
    using enum eAOIPipType;
    for (const auto& [icon, ofType] : {std::pair(_goPip_Shop, SHOP),
                                       {_goPip_Treasure, EPIC_TREASURE},
                                       {_goPip_Chest, CHEST},
                                       {_goPip_Skull, SKULL},
                                       {_goPip_BlueFlag, BLUE_FLAG},
                                       {_goPip_RedFlag, RED_FLAG},
                                       {_goPip_CapZone, CAP_ZONE}})
        if (icon) icon->SetActive(ofType == type);
}

void MiniMapAoiPip::CleanUp() {
    _boatPlayer = nullptr;
    _aoiLocation = nullptr;
    _islandData = nullptr;
}

void MiniMapAoiPip::EachFrame() {
    if (!_inUse) return;
    if (!_boatPlayer) _boatPlayer = ActorDataBoat::FindLocalPlayerBoat();
    Show(_boatPlayer && Matters());  // this may follow a flag to another place, or find that there is none any more
    // Asked again because `Matters` may have set the place to null, and its position is read
    // below.
    _inUse = _inUse && _pValidToRun();
    if (!_inUse || !_isShowingPip) return;
    const Vec3 offset = _aoiLocation->Position() - MiniMap::Middle(_boatPlayer.Get());
    // East and north in the world become right and up on the map; height is dropped. At 0.8, a
    // place 50 metres east and 25 south lands at (40, -20).
    transform().SetLocalPosition(Vec3{offset.x, offset.z, 0} * _worldToUIUnits);
    const bool isInSight = Vec2{offset.x, offset.z}.Length() < MiniMap::SIGHT_RADIUS;
    if (_pipType == eAOIPipType::CHEST && isInSight) Moments::_OnChestIslandShown();
}

void MiniMapAoiPip::Show(bool shown) {
    // Without this the scaling would start afresh in every frame in which the pip is seen.
    if (_isShowingPip == shown) return;
    _isShowingPip = shown;
    if (!_goPipsContainer) return;
    _goPipsContainer->SetActive(shown);
    if (!shown) return;
    _goPipsContainer->transform().SetLocalScale({});  // a chest that is back jumps to the eye
    Tweens::Scale(_goPipsContainer, 1, 0.3f).Ease(Ease::OutBack);
}

// The player's ship must be known, since several cases use it unchecked; `EachFrame` sees to that.
bool MiniMapAoiPip::Matters() {
    switch (_pipType) {
        case eAOIPipType::SHOP: return _boatPlayer->_pNumChests() > 0;
        case eAOIPipType::EPIC_TREASURE: return _islandData && !_islandData->_pIsLocked();
        case eAOIPipType::CHEST: return HasChest();
        case eAOIPipType::SKULL: {
            const Ref<ControllerSkullHunt> hunt = ControllerSkullHunt::_pInstance();
            // `Follow` stands first so that the place is renewed even while the player has the
            // skull and the pip is hidden.
            return Follow(eObjective::SKULL, hunt ? hunt->GetSkullLocationTransform() : nullptr) &&
                   !_boatPlayer->_pHasFlag();
        }
        case eAOIPipType::BLUE_FLAG: return FollowFlag(1);
        case eAOIPipType::RED_FLAG: return FollowFlag(0);
        case eAOIPipType::CAP_ZONE: return Follow(eObjective::CAPTURE_ZONES, _aoiLocation);
        case eAOIPipType::NONE: return false;
    }
    return false;
}

bool MiniMapAoiPip::HasChest() const {
    return _islandData && !_islandData->_pIsLocked() && _islandData->_pHasTreasureChest();
}

// False, and the pip is out of use, when that is not what is played for.
bool MiniMapAoiPip::Follow(eObjective objective, const Ref<Transform>& place) {
    _inUse = ControllerNetworkGame::_pGamePlayActive() && ControllerNetworkGame::_pObjective() == objective;
    // May be null while the objective still fits: this returns true then, and `EachFrame` puts the
    // pip out of use.
    _aoiLocation = place;
    return _inUse;
}

// Who carries the flag of the others knows where it is.
bool MiniMapAoiPip::FollowFlag(int team) {
    const Ref<ControllerCTF> flags = ControllerCTF::_pInstance();
    const int playersTeam = _boatPlayer->_pActorDataBoat()->_pTeamId();
    // The teams are 0 and 1, so `1 - team` is the other one: a player of team 0 who has a flag
    // does not see the pip of flag 1.
    const bool isCarried = playersTeam == 1 - team && _boatPlayer->_pHasFlag();
    return Follow(eObjective::FLAGS, flags ? flags->GetFlagPosition(team) : nullptr) && !isCarried;
}
