#include "ui/hud/EntrantMarkerManager.h"

#include "engine/core/ViewExtensions.h"
#include "match/ControllerNetworkGame.h"
#include "match/cameras/CamModSpectate.h"
#include "net/ControllerNetworkUsers.h"
#include "net/NetworkConnectionManager.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/screens/ScreenHelper.h"
#include "runtime/core/Log.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"

DESCRIBE(EntrantMarkerManager, Component, _entrantMarkerTemplate, _words)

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
    _refreshMarkersTimer = 0;
    const auto& match = ControllerNetworkGame::_pInstance();
    if (match && match->_pCurrentGameState() == ControllerNetworkGame::eState::GAME_OVER) return;
    CleanUpMarkers();
    AssignMarkersToActiveEntrants();
}

void EntrantMarkerManager::AfterEachFrame() {
    ControllerCamera::PlaceRigNow();
    KeepApart();
}

// Of the others one has a name: more could not be read in a fight. Who only watches sees that of the ship he goes with,
// whatever is near it, and all that have room.
void EntrantMarkerManager::ChooseOpponent() {
    const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    const Ref<HUDEntrantMarker> before = std::exchange(_opponent, nullptr);
    const auto view = ControllerCamera::_pCurrentMod().As<CamModSpectate2>();
    _watched = view && view->_pWatched() ? GetActiveMarker(view->_pWatched()->_pIdActor()) : nullptr;
    if (!own || !own->_pIsAlive()) return;
    float nearest = INFINITY;
    for (const Ref<HUDEntrantMarker>& marker : _activeMarkers) {
        const ActorVisualBoat* const ship = marker->_pTarget();
        if (!ship || ship->_pIsPlayer() || marker->_pTargetAlpha() == 0) continue;
        const float away = Distance(ship->_pPosition(), own->_pPosition()) * (marker == before ? NEARER : 1);
        if (away < nearest) nearest = away, _opponent = marker;
    }
}

namespace {

struct Bar {
    HUDEntrantMarker* marker;
    Rect place, hull;
    bool isBelow = false;
};

bool Meet(const Rect& a, const Rect& b) {
    return a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;
}
Rect Grown(const Rect& a, float by) { return {a.x - by, a.y - by, a.width + 2 * by, a.height + 2 * by}; }

bool IsPlayers(const Bar& bar) { return bar.marker->_pTarget()->_pIsPlayer(); }

bool IsOnPlayer(const Rect& place, const std::vector<Bar>& all) {
    return std::ranges::any_of(all, [&](const Bar& other) { return IsPlayers(other) && Meet(place, other.hull); });
}

// All bars stand on one side, or nobody would know whose they are. One that would lie across the player's ship hangs under
// its own, and of two that would cover each other the lower one, if there it lies on nobody else.
bool WantsBelow(const Bar& bar, const std::vector<Bar>& all) {
    if (!bar.marker->_pCanGoBelow()) return false;
    const Rect place = Grown(bar.place, bar.marker->_pIsBelow() ? EntrantMarkerManager::ROOM_TO_RETURN : 0);
    const Rect below = bar.marker->_pBarBelow();
    bool isCovered = IsOnPlayer(place, all);
    for (const Bar& other : all) {
        if (&other == &bar) continue;
        if (Meet(below, other.hull) || Meet(below, other.place)) return false;
        isCovered |= Meet(place, other.place) && (other.place.y > bar.place.y || !other.marker->_pCanGoBelow());
    }
    return isCovered;
}

bool GoesBelow(const Bar& bar, const std::vector<Bar>& all) {
    const bool isInTheWay = std::ranges::any_of(all, [&](const Bar& other) {
        return &other != &bar && IsPlayers(other) && Meet(bar.marker->_pBarBelow(), other.place);
    });
    const bool wants = WantsBelow(bar, all);
    return bar.marker->ChooseSide(wants && !isInTheWay, isInTheWay || !bar.marker->_pCanGoBelow());
}

}  // namespace

bool EntrantMarkerManager::IsUnderWords(const Rect& bar) const {
    const Rect name{bar.x - bar.width / 2, bar.y, 2 * bar.width, 3 * bar.height};
    return std::ranges::any_of(_words, [&](const Ref<ClipPlayer>& words) {
        const auto* const place = words ? dynamic_cast<const RectangleTransform*>(&words->transform()) : nullptr;
        if (!place || !words->IsPlaying()) return false;
        const Rect onScreen = Extensions::GetScreenSpaceRect(*place);
        const auto here = [&](Vec2 point) { return ScreenHelper::ScreenSpace2UIElementSpace(point, transform()); };
        const Vec2 low = here({onScreen.x, onScreen.y}),
                   high = here({onScreen.x + onScreen.width, onScreen.y + onScreen.height});
        return Meet(name, {low.x, low.y, high.x - low.x, high.y - low.y});
    });
}

// No bar covers another. The player's own one makes way for none.
void EntrantMarkerManager::KeepApart() {
    std::vector<Bar> bars;
    for (const Ref<HUDEntrantMarker>& marker : _activeMarkers)
        if (marker->_pTargetAlpha() > 0 && marker->_pBar().width > 0)
            bars.push_back({marker.Get(), marker->_pBar(), marker->_pHull()});
    for (Bar& bar : bars) bar.isBelow = GoesBelow(bar, bars);
    ChooseOpponent();
    std::ranges::sort(bars, {}, [](const Bar& bar) { return std::pair(!IsPlayers(bar), bar.place.y); });
    std::vector<Rect> taken;
    for (const Bar& bar : bars) {
        const bool hasCompany = std::ranges::any_of(bars, [&](const Bar& other) {
            const Vec2 away = other.place.Centre() - bar.place.Centre();
            return &other != &bar && std::abs(away.x) < ROOM_FOR_NAME.x && std::abs(away.y) < ROOM_FOR_NAME.y;
        });
        Rect place = bar.isBelow ? bar.marker->_pBarBelow() : bar.place;
        const auto isInTheWay = [&](const Rect& other) { return Meet(Grown(place, GAP / 2), other); };
        for (auto other = taken.end(); !bar.isBelow; place.y = other->y + other->height + GAP)
            if (other = std::ranges::find_if(taken, isInTheWay); other == taken.end()) break;
        taken.push_back(place);
        const ActorVisualBoat& ship = *bar.marker->_pTarget();
        const bool isNamed = !_opponent || ship._pIsPlayer() || _opponent.Get() == bar.marker;
        const bool isHidden = (hasCompany && _watched.Get() != bar.marker) || !isNamed || IsUnderWords(place);
        bar.marker->MakeRoom(place.y - bar.place.y, isHidden, !ship._pIsPlayer() && IsOnPlayer(place, bars));
    }
}

void EntrantMarkerManager::AssignMarkersToActiveEntrants() {
    if (!ControllerNetworkUsers::_pExists())
        return Log::Error(
            "EntrantMarkerManager.AssignMarkersToActiveEntrants() - ControllerNetworkUsers instance is null");
    for (const Ref<UserData>& user : ControllerNetworkUsers::_pInstance()->_pFullUserList()) {
        const Ref<ActorLogicProject> actor = user->_pActorAssigned();
        if (actor && !actor->_pIsDead() && !user->_pWasKilledAtSea())
            AssignMarker(dynamic_cast<ActorVisualBoat*>(actor->_pActorVisProject()));
    }
}

void EntrantMarkerManager::CleanUpMarkers() {
    for (size_t i = _activeMarkers.size(); i-- > 0;) {
        const Ref<HUDEntrantMarker> marker = _activeMarkers[i];
        const ActorVisualBoat* const ship = marker ? marker->_pTarget() : nullptr;
        if (!ship || !ship->_pIsInUse() || ship->_pIsDead() || marker->_pActorId() == -1) ReturnMarker(marker);
    }
}

void EntrantMarkerManager::AssignMarker(const Ref<ActorVisualBoat>& ship) {
    if (!ship || GetActiveMarker(ship->_pIdActor())) return;
    if (_markerPool.empty()) CleanUpMarkers();  // a match may have been left before its HUD had come
    if (const Ref<HUDEntrantMarker> marker = GetMarkerFromPool()) {
        marker->SetTarget(ship);
        if (ship->_pIsPlayer()) marker->transform().SetIndex(marker->transform().Parent()->ChildCount() - 1);  // on top
    }
}

void EntrantMarkerManager::ReturnMarker(const Ref<HUDEntrantMarker>& marker) {
    if (!marker) return;
    const Ref<HUDEntrantMarker> returned = marker;  // it may stand in the list that it is taken out of
    returned->SetTarget(nullptr);
    returned->Object().SetActive(false);
    if (std::ranges::find(_markerPool, returned) == _markerPool.end()) _markerPool.push_back(returned);
    std::erase(_activeMarkers, returned);
}
void EntrantMarkerManager::ReturnMarker(int idActor) { ReturnMarker(GetActiveMarker(idActor)); }
void EntrantMarkerManager::ReturnAllMarkers() {
    while (!_activeMarkers.empty()) ReturnMarker(_activeMarkers.back());
}

Ref<HUDEntrantMarker> EntrantMarkerManager::GetMarkerFromPool() {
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
    const auto marker = std::find_if(_activeMarkers.rbegin(), _activeMarkers.rend(),
                                     [&](const auto& active) { return active->_pActorId() == idActor; });
    return marker == _activeMarkers.rend() ? nullptr : *marker;
}
