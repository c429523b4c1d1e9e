/*
 * Gathers an island's docks, prize and pickups at creation, answers where a pirate may land, and
 * brings him back when his run is over. A start point's index is the number its dock was given, so
 * the list must keep its order. The ways home are static and work from the hopper: to his ship,
 * or, on a risen treasure island, to his starting place again.
 */
#include "islands/ControllerIslandHop.h"

#include "actors/MatchDisplay.h"
#include "ai/navigation/WpMaps.h"
#include "islands/ControllerIslandHopPrize.h"
#include "islands/LandingArea.h"
#include "islands/TriggerDockForHop.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "islands/hopper/ActorVisualIslandHopper.h"
#include "match/ControllerNetworkGame.h"
#include "match/FreeSailTreasureIsland.h"
#include "net/pools/PoolHubLocal.h"
#include "presentation/audio/HapticManager.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Physics.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/SeaMatch.h"
#include "ships/pickups/ControllerPickupsInArea.h"
#include "weather/ControllerBattleArea.h"

DESCRIBE(ControllerIslandHop, Component, _isTreasureIsland, _transMarkersDock, _transStartRuns, _locked)

void ControllerIslandHop::OnCreation() {
    FindDocks();
    _controllerPrize = Object().GetBelow<ControllerIslandHopPrize>(true);
    if (_controllerPrize) {
        // The owner is set before the reset, so the prize knows its island from the first use on.
        _controllerPrize->_pOwnerControllerIsland(this);
        _controllerPrize->ResetPrizeForCollection();
    }
    _controllerPickups = Object().GetBelow<ControllerPickupsInArea>(true);
    if (_controllerPickups) _controllerPickups->SetUpForUse();
    SceneObject* const parent = Object().Parent();
    // An island without a parent searches below itself.
    _wpMaps = (parent ? *parent : Object()).GetBelow<WpMaps>(true);
}

void ControllerIslandHop::FindDocks() {
    // Authored start points win: the docks below are then not served from here.
    if (!_transStartRuns.empty()) return;
    for (TriggerDockForHop* dock : Object().GetAllBelow<TriggerDockForHop>(true)) {
        LandingArea* const start = dock->Object().GetBelow<LandingArea>(true);
        // Passes over docks without a landing area and those that already belong to an island.
        if (!start || dock->_pHoppableIsland()) continue;
        // The size before the append is the new start's index: the first dock gets 0, and its
        // start then lands at 0. Appending first would shift each dock by one.
        dock->Serve(this, int(_transStartRuns.size()));
        _transStartRuns.emplace_back(start->transform());
    }
}

bool ControllerIslandHop::_pHasTreasureChest() const {
    return _controllerPickups && _controllerPickups->_pHasChestOnIsland();
}

// ---- places ----

Vec3 ControllerIslandHop::_pPosDock() const {
    // Where the first marker is empty the island's own place is used; later markers are not tried.
    const bool hasMarker = !_transMarkersDock.empty() && _transMarkersDock.front();
    return (hasMarker ? *_transMarkersDock.front() : transform()).Position();
}

// The pointer leads into the list itself, so it holds just as long as the list is unchanged. With
// three starts, 0 to 2 can be found; -1, 3 and an empty entry give null.
const Ref<Transform>* ControllerIslandHop::StartRun(int index) const {
    const bool isThere = index >= 0 && size_t(index) < _transStartRuns.size() && _transStartRuns[size_t(index)];
    return isThere ? &_transStartRuns[size_t(index)] : nullptr;
}
Ref<Transform> ControllerIslandHop::GetStartTransByIndex(int index) const {
    // Asked before the fallback, so that null means locked and is not hidden behind the island's
    // own place.
    if (_locked) return nullptr;
    const Ref<Transform>* const start = StartRun(index);
    return start ? *start : Ref<Transform>(transform());
}
Ref<LandingArea> ControllerIslandHop::GetStartAreaByIndex(int index) const {
    // Null here can also mean that there is no such start or no area on it, so it does not tell
    // that the island is locked.
    const Ref<Transform>* const start = _locked ? nullptr : StartRun(index);
    return start ? (*start)->Object().Get<LandingArea>() : nullptr;
}

// Distances include height. Of two equally near starts the earlier stays; with no starts the
// island's own place is given.
Vec3 ControllerIslandHop::GetClosetsDockToPos(Vec3 pos) const {
    const Transform* nearest = nullptr;
    for (const Ref<Transform>& start : _transStartRuns)
        if (start && (!nearest || Distance(start->Position(), pos) < Distance(nearest->Position(), pos)))
            nearest = start.Get();
    return (nearest ? *nearest : transform()).Position();
}

// ---- what happens there ----

void ControllerIslandHop::ResetIslandForRepeatUse() {
    // Brings back prize and pickups, but leaves the lock and the start points as they are.
    if (_controllerPrize) _controllerPrize->ResetPrizeForCollection();
    if (_controllerPickups) _controllerPickups->SetUpForUse();
}

void ControllerIslandHop::OnHopLocalPlayerToIsland() { SoundFacade::PlayMusic("MUSIC_MISCHIEVOUS_DEEDS_30S_LOOP", 10); }

void ControllerIslandHop::OnPrizeReached(int userId) {
    if (ControllerNetworkGame::_pExists())
        ControllerNetworkGame::_pInstance()->MessageSend_GameManagersAll_TreasureReached(userId);
}

// ---- the ways home ----

void ControllerIslandHop::ReturnLocalHopperToBoat(bool alive, const Ref<ActorLogicIslandHopper>& hopper) {
    if (!hopper || !hopper->_pActorBoatOwner()) return;
    // Asked before the recall, so that the answer does not hang on what the recall does to the
    // hopper.
    const bool isPlayers = hopper->_pIsPlayer();
    hopper->_pActorBoatOwner()->RecallIslandHopper(alive);
    // The match display changes just for the player's own hopper, and while play is on.
    if (isPlayers && ControllerNetworkGame::_pGamePlayActive()) MatchDisplay::Get()->ReturnFromIsland();
}

// Two things must hold: the ship's dock belongs to a treasure island, and the running match has
// one that has risen. Play is checked before the match's instance is used.
static bool IsOnRisenIsland(const ActorLogicBoat& ship) {
    const TriggerDockForHop* const dock = ship._pHoppableIslandTrig();
    if (!dock || !dock->_pHoppableIsland() || !dock->_pHoppableIsland()->_pIsTreasureIsland()) return false;
    if (!ControllerNetworkGame::_pGamePlayActive()) return false;
    const auto island = ControllerNetworkGame::_pInstance()->_pTreasureIsland();
    return island && island->_pHasRisen();
}

void ControllerIslandHop::ReturnLocalHopperToSpawn(bool alive, const Ref<ActorLogicIslandHopper>& hopper) {
    const ActorVisualBoat* const ship = hopper ? hopper->_pActorBoatOwner() : nullptr;
    if (!ship || !ship->_pActorLogicBoat()) return;
    // Anywhere else a lost hopper goes back aboard, and nothing below happens.
    if (!IsOnRisenIsland(*ship->_pActorLogicBoat())) return ReturnLocalHopperToBoat(alive, hopper);

    if (hopper->_pActorVisIslandHopper()) hopper->_pActorVisIslandHopper()->RandomiseHopper();
    hopper->ReturnToSpawn();
    if (hopper->_pIsPlayer()) {
        HapticManager::DoVibrate();
        if (ControllerCamera::_pExists()) ControllerCamera::_pInstance()->SnapCamera();
    }
    // Read after ReturnToSpawn, so the sand bursts where he stands now and not where he was lost.
    const Vec3 place = hopper->_pPosition();
    // Looks up to 10 metres down for ground and puts the effect there, or at his own place if
    // there is none. Trigger volumes are ignored, or a gate in the way could pass for ground.
    const auto ground =
        Physics::Ray(place, -Vec3::Up(), 10, uint32_t(GlobalDefines::LAYERMASK_GROUND_CHECK), Triggers::Ignore);
    PoolHubLocal::ShowEffect(ePooledTypeLocal::FX_SAND_EXPLOSION, ground ? ground->point : place);
}
