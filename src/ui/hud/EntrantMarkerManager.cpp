/*
 * Moves markers between a pool and a list of active ones. Init fills the pool with clones of the
 * template, AssignMarker takes one out for a ship that has none yet, and ReturnMarker clears its
 * target and puts it back. The periodic pass in EachFrame first collects the markers of ships that
 * are gone and then serves the living, so what has just come back can be used again at once.
 */
#include "ui/hud/EntrantMarkerManager.h"

#include "match/ControllerNetworkGame.h"
#include "net/ControllerNetworkUsers.h"
#include "net/NetworkConnectionManager.h"
#include "runtime/core/Log.h"
#include "runtime/core/Time.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"

DESCRIBE(EntrantMarkerManager, Component, _entrantMarkerTemplate)

void EntrantMarkerManager::Init() {
    if (!_entrantMarkerTemplate) return Log::Error("The marker over ships has no template", this);
    _entrantMarkerTemplate->Object().SetActive(false);
    for (int seat = 0; seat < NetworkConnectionManager::_pMaxRoomSize(); ++seat) InstantiateMarker();
}

void EntrantMarkerManager::InstantiateMarker() {
    if (!_entrantMarkerTemplate) return;
    _markerPool.push_back(Clone(_entrantMarkerTemplate, _entrantMarkerTemplate->Object().Parent()));
}

void EntrantMarkerManager::EachFrame() {
    _refreshMarkersTimer += Time::UnscaledDelta();
    if (_refreshMarkersTimer < REFRESH_MARKERS_INTERVAL) return;
    // The rest isn't carried over: a frame of 2.5 seconds brings one pass, not two.
    _refreshMarkersTimer = 0;
    const auto& match = ControllerNetworkGame::_pInstance();
    // Once the game is over this pass neither takes nor gives markers, so they stay as they were.
    if (match && match->_pCurrentGameState() == ControllerNetworkGame::eState::GAME_OVER) return;
    CleanUpMarkers();
    AssignMarkersToActiveEntrants();
}

void EntrantMarkerManager::AssignMarkersToActiveEntrants() {
    if (!ControllerNetworkUsers::_pExists())
        return Log::Error(
            "EntrantMarkerManager.AssignMarkersToActiveEntrants() - ControllerNetworkUsers instance is null");
    for (const Ref<UserData>& user : ControllerNetworkUsers::_pInstance()->_pFullUserList()) {
        const Ref<ActorLogicProject> actor = user->_pActorAssigned();
        // An actor whose visual isn't a boat makes the cast null, which AssignMarker ignores.
        if (actor && !actor->_pIsDead() && !user->_pWasKilledAtSea())
            AssignMarker(dynamic_cast<ActorVisualBoat*>(actor->_pActorVisProject()));
    }
}

void EntrantMarkerManager::CleanUpMarkers() {
    // From the back, since ReturnMarker erases from this very list: with three markers, taking out
    // index 2 leaves 0 and 1 where they were.
    for (size_t i = _activeMarkers.size(); i-- > 0;) {
        const Ref<HUDEntrantMarker> marker = _activeMarkers[i];
        const ActorVisualBoat* const ship = marker ? marker->_pTarget() : nullptr;
        if (!ship || !ship->_pIsInUse() || ship->_pIsDead() || marker->_pActorId() == -1) ReturnMarker(marker);
    }
}

void EntrantMarkerManager::AssignMarker(const Ref<ActorVisualBoat>& ship) {
    // Asking twice for the same ship does nothing, so the periodic pass can offer every ship
    // again.
    if (!ship || GetActiveMarker(ship->_pIdActor())) return;
    if (_markerPool.empty()) CleanUpMarkers();  // a match may have been left before its HUD had come
    if (const Ref<HUDEntrantMarker> marker = GetMarkerFromPool()) marker->SetTarget(ship);
}

void EntrantMarkerManager::ReturnMarker(const Ref<HUDEntrantMarker>& marker) {
    if (!marker) return;
    const Ref<HUDEntrantMarker> returned = marker;  // it may stand in the list that it is taken out of
    returned->SetTarget(nullptr);
    returned->Object().SetActive(false);
    // A marker that stood in the pool twice would later be handed to two ships.
    if (std::ranges::find(_markerPool, returned) == _markerPool.end()) _markerPool.push_back(returned);
    std::erase(_activeMarkers, returned);
}
void EntrantMarkerManager::ReturnMarker(int idActor) { ReturnMarker(GetActiveMarker(idActor)); }
void EntrantMarkerManager::ReturnAllMarkers() {
    while (!_activeMarkers.empty()) ReturnMarker(_activeMarkers.back());
}

Ref<HUDEntrantMarker> EntrantMarkerManager::GetMarkerFromPool() {
    // An empty pool grows by one marker. Without a template it stays empty, and the caller gets
    // null.
    if (_markerPool.empty()) {
        Log::Error("EntrantMarkerManager.GetMarkerFromPool() - Pool is empty - instantiating one new marker...");
        InstantiateMarker();
        if (_markerPool.empty()) return nullptr;
    }
    const Ref<HUDEntrantMarker> marker = _markerPool.back();
    _markerPool.pop_back();
    _activeMarkers.push_back(marker);
    marker->Object().SetActive(true);
    return marker;
}

Ref<HUDEntrantMarker> EntrantMarkerManager::GetActiveMarker(int idActor) const {
    // Searched from the back, so the marker handed out last is found first.
    const auto marker = std::find_if(_activeMarkers.rbegin(), _activeMarkers.rend(),
                                     [&](const auto& active) { return active->_pActorId() == idActor; });
    return marker == _activeMarkers.rend() ? nullptr : *marker;
}
