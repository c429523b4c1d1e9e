/*
 * Keeps a fading map with pips for ships and places. `Initialise` clones the pips into two pools;
 * from then on they move between a pool and its list in use. A pip says itself when it is done, by
 * its in-use flag, and the map collects it on the next frame. `SetUpAndShow` fills the map for a
 * match, `EachFrame` fades it, swaps pips and turns the wind arrow, and `Hide` takes the pips back
 * at once while the fade goes on.
 */
#include "ui/hud/MiniMap.h"

#include "engine/core/ViewExtensions.h"
#include "islands/IslandData.h"
#include "match/ControllerCTF.h"
#include "match/ControllerCapturePoints.h"
#include "match/ControllerNetworkGame.h"
#include "match/ControllerSkullHunt.h"
#include "net/ControllerNetworkUsers.h"
#include "net/NetworkConnectionManager.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/GameData.h"
#include "runtime/core/Log.h"
#include "runtime/core/Time.h"
#include "runtime/interface/Image.h"
#include "runtime/picture/WaterSurface.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "weather/ControllerWindDirection.h"

DESCRIBE(MiniMap, Component, SPEED_ALPHA_MOVE, _canvasGroupRoot, _canvasGroupMap, _recTransWindDir, _sea, _transShips,
         _shipPipTemplate, _aoiPipTemplate)

namespace {

template <class Pip>
void Fill(std::vector<Ref<Pip>>& pool, const Ref<Pip>& pipTemplate, int count) {
    // The template itself stays out of the pool; its clones share its parent.
    pipTemplate->Object().SetActive(false);
    for (; count > 0; --count) pool.push_back(Clone(pipTemplate, pipTemplate->Object().Parent()));
}

// Into use, and to its place; it has been set up.
template <class Pip>
void Take(std::vector<Ref<Pip>>& pool, std::vector<Ref<Pip>>& inUse) {
    // The pool must not be empty, which both callers check. The pip runs one frame here, so that
    // it does not show for a moment where it last stood.
    pool.front()->Object().SetActive(true);
    pool.front()->EachFrame();
    inUse.push_back(pool.front());
    pool.erase(pool.begin());
}

template <class Pip>
void ReturnUnused(std::vector<Ref<Pip>>& pool, std::vector<Ref<Pip>>& inUse) {
    // Backwards, as erasing moves only the pips behind, which have been seen already. The test
    // comes before the step down: three pips give 2, 1, 0, and an empty list gives no pass.
    for (size_t i = inUse.size(); i-- > 0;) {
        if (inUse[i]->_pInUse()) continue;
        inUse[i]->Object().SetActive(false);
        pool.push_back(inUse[i]);
        inUse.erase(inUse.begin() + ptrdiff_t(i));
    }
}

template <class Pip>
void ReturnAll(std::vector<Ref<Pip>>& pool, std::vector<Ref<Pip>>& inUse) {
    // Marking them as done is enough: `ReturnUnused` then takes each one back.
    for (const Ref<Pip>& pip : inUse) pip->_pInUse(false);
    ReturnUnused(pool, inUse);
}

}  // namespace

void MiniMap::OnCreation() {
    // `SetUpAndShow` may have come first; a second run would fill the pools twice.
    if (!_hasInitialized) Initialise();
}

// The end of the last match may not have seen it fade.
void MiniMap::OnActivation() {
    if (_canvasGroupRoot && !ControllerNetworkGame::_pGamePlayActive()) _canvasGroupRoot->SetAlpha(0);
}

void MiniMap::Initialise() {
    if (_shipPipTemplate) Fill(_pipPool, _shipPipTemplate, NetworkConnectionManager::_pMaxRoomSize());
    else Log::Warning("MiniMap - no ship pip template, there will be no ships on minimap");
    if (_aoiPipTemplate) Fill(_aoiPipPool, _aoiPipTemplate, GameData::_pInstance()->_maxAOIRadarPips);
    else Log::Warning("MiniMap - no aoi pip template, there will be no aoi on minimap");
    _hasInitialized = true;
}

void MiniMap::SetUpAndShow() {
    if (!_hasInitialized) Initialise();
    _isShown = true;
    _alphaDesired = 1;
    ShowFace();
    if (const WaterSurface* const water = WaterSurface::Current(); water && _sea) _sea->SetColour(water->Open());
    PopulateShipPips();
    // `PopulateAoiPips` only adds, so without this a second call would show each place twice. The
    // ships' pips are returned by their own method.
    ReturnAll(_aoiPipPool, _aoiPipsInUse);
    PopulateAoiPips();
    UpdatePipTeamColours();
}

void MiniMap::Hide() {
    // Stops the work on pips in `EachFrame`, but not the fade, which is done before this flag is
    // asked.
    _isShown = false;
    _alphaDesired = 0;
    ReturnAll(_pipPool, _pipsInUse);
    ReturnAll(_aoiPipPool, _aoiPipsInUse);
}

void MiniMap::CleanUp() {
    // Brings the pips in use back to the pools first, so that the loops below reach them too.
    Hide();
    for (const auto& pip : _pipPool) pip->CleanUp();
    for (const auto& pip : _aoiPipPool) pip->CleanUp();
}

// With no rectangle the radius is 0, and the pips gather in the middle.
float MiniMap::UiRadius() const { return _transShips ? _transShips->GetRect().width / 2 : 0; }

// With neither a spectator's camera nor a ship the middle is the origin of the world.
Vec3 MiniMap::Middle(const ActorLogicBoat* playersShip) {
    if (ControllerCamera::_pCurrentModType() == eCameraMods::SPECTATE) return ControllerCamera::_pPosCamera();
    return playersShip ? playersShip->_pPosition() : Vec3();
}

// ---- pips ----

void MiniMap::PopulateShipPips() {
    ReturnAll(_pipPool, _pipsInUse);
    RefreshShipPips();
}

void MiniMap::RefreshShipPips() {
    // New pips come first: the player's own may be among them, and it has to be raised after they
    // are in.
    CheckForNewShips();
    const ActorLogicBoat* const players = ActorDataBoat::FindLocalPlayerBoat();
    for (const Ref<MiniMapShipPip>& pip : _pipsInUse)
        if (players && pip->_pActorId() == players->_pIdActor())
            pip->transform().SetIndex(pip->transform().Parent()->ChildCount() - 1);  // above all others
}

void MiniMap::CheckForNewShips() {
    if (!_shipPipTemplate) return;
    const Ref<ActorLogicBoat> players = ActorDataBoat::FindLocalPlayerBoat();
    for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats()) {
        if (!ship || ship->_pIsDead() || !ship->_pIsInUse()) continue;
        const auto shows = [&](const auto& pip) { return pip->_pActorId() == ship->_pIdActor(); };
        // A ship keeps the pip it has, so this can be called again at any time without making
        // doubles.
        if (std::ranges::any_of(_pipsInUse, shows)) continue;
        // The ships left over go without for now. `EachFrame` asks again as long as fewer pips are
        // in use than users have boats.
        if (_pipPool.empty()) return Log::Warning("MiniMap - not enough ship pips in the pool.");
        _pipPool.front()->SetUp(ship, players, WORLD_RADIUS, UiRadius());
        Take(_pipPool, _pipsInUse);
    }
}

void MiniMap::UpdatePipTeamColours() {
    for (const Ref<MiniMapShipPip>& pip : _pipsInUse) pip->UpdateTeamColour();
}

void MiniMap::PopulateAoiPips() {
    // This also guards the match, which is used below without a check of its own.
    if (!_aoiPipTemplate || !ControllerNetworkGame::_pGamePlayActive()) return;
    using enum MiniMapAoiPip::eAOIPipType;
    const ControllerNetworkGame& match = *ControllerNetworkGame::_pInstance();
    // Places that are null are skipped. When the pool runs out the rest of the list is dropped, so
    // the warning comes once for each list and not for each place.
    const auto addAll = [this](const auto& places, MiniMapAoiPip::eAOIPipType type) {
        for (const auto& place : places)
            if (place && !AddAoiPip(place->transform(), type, place.template As<ControllerIslandHop>())) return;
    };
    const Ref<IslandData> islands = IslandData::_pInstance();
    if (islands && match._pCurrentGameRules() && match._pCurrentGameRules()->_pHasIslandGameplay()) {
        addAll(islands->_pChestIslands(), CHEST);
        addAll(islands->_pTreasureIslands(), EPIC_TREASURE);
        addAll(islands->_pShops(), SHOP);
    }
    const eObjective objective = ControllerNetworkGame::_pObjective();
    if (const auto hunt = ControllerSkullHunt::_pInstance(); hunt && objective == eObjective::SKULL)
        AddAoiPip(hunt->GetSkullLocationTransform(), SKULL);
    if (const auto& zones = ControllerCapturePoints::_pInstance(); zones && objective == eObjective::CAPTURE_ZONES)
        addAll(zones->_pCapturePoints(), CAP_ZONE);
    if (const auto flags = ControllerCTF::_pInstance(); flags && objective == eObjective::FLAGS) {
        // Team 1 is blue and team 0 is red, as in `MiniMapAoiPip::Matters`.
        AddAoiPip(flags->GetFlagPosition(1), BLUE_FLAG);
        AddAoiPip(flags->GetFlagPosition(0), RED_FLAG);
    }
}

bool MiniMap::AddAoiPip(const Ref<Transform>& place, MiniMapAoiPip::eAOIPipType type,
                        const Ref<ControllerIslandHop>& island) {
    if (_aoiPipPool.empty()) {
        Log::Warning("MiniMap - not enough aoi pips in the pool.");
        return false;
    }
    _aoiPipPool.front()->SetUp(ActorDataBoat::FindLocalPlayerBoat(), place, type, WORLD_RADIUS, UiRadius(), island);
    Take(_aoiPipPool, _aoiPipsInUse);
    return true;
}

// ---- each frame ----

void MiniMap::EachFrame() {
    // Before the test of `_isShown`, or a hidden map would stay as it is instead of fading out. At
    // a speed of 1 the whole fade takes a second.
    if (_canvasGroupRoot)
        _canvasGroupRoot->SetAlpha(
            MoveTowards(_canvasGroupRoot->Alpha(), _alphaDesired, SPEED_ALPHA_MOVE * Time::Delta()));
    if (!_isShown) return;
    // Before the count below: the pip of a sunk ship would still be counted, and a newcomer might
    // be missed.
    ReturnUnused(_pipPool, _pipsInUse);
    if (int(_pipsInUse.size()) < ControllerNetworkUsers::_pNumberOfUsersWithBoatAssigned()) RefreshShipPips();
    ReturnUnused(_aoiPipPool, _aoiPipsInUse);
    // The arrow points right when unturned: a wind angle of 0 turns it by 90, so that it points
    // up, and an angle of 90 leaves it pointing right.
    if (_recTransWindDir) _recTransWindDir->SetLocalEuler({0, 0, 90 - ControllerWindDirection::_pAngleOfWindDegrees()});
    ShowFace();
}

void MiniMap::ShowFace() {
    // Asked each frame, so a change of the setting shows during the match. It touches the face
    // alone and leaves the fade of the root as it is.
    const float alpha = GameData::_pInstance()->_miniMapVisible ? 1 : 0;
    if (_canvasGroupMap && _canvasGroupMap->Alpha() != alpha) _canvasGroupMap->SetAlpha(alpha);
}
