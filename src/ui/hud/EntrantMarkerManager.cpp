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
#include "ui/hud/BarSpots.h"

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

// Metres from the player's ship, so to speak.
static float Remoteness(const ActorVisualBoat& ship, const ActorLogicBoat& own) {
    return Distance(ship._pPosition(), own._pPosition()) * (ship._pThreatens() ? EntrantMarkerManager::AS_NEAR : 1);
}

// Of the others one has a name: more could not be read in a fight. Who only watches sees that of the ship he goes with,
// whatever is near it, and all that have room.
void EntrantMarkerManager::ChooseOpponent() {
    const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    const Ref<HUDEntrantMarker> before = std::exchange(_opponent, nullptr);
    const auto view = ControllerCamera::_pCurrentMod().As<CamModSpectate2>();
    _watched = view && view->_pWatched() ? GetActiveMarker(view->_pWatched()->_pIdActor()) : nullptr;
    _isAtOwnWreck = own && own->_pIsDead() && !view;
    if (_isAtOwnWreck) _watched = _opponent = GetActiveMarker(own->_pSunkBy());
    if (!own || !own->_pIsAlive()) return;
    float nearest = INFINITY;
    for (const Ref<HUDEntrantMarker>& marker : _activeMarkers) {
        const ActorVisualBoat* const ship = marker->_pTarget();
        if (!ship || ship->_pIsPlayer() || marker->_pTargetAlpha() == 0) continue;
        const float away = Remoteness(*ship, *own) * (marker == before ? NEARER : 1);
        if (away < nearest) nearest = away, _opponent = marker;
    }
}

bool EntrantMarkerManager::IsNameUnderWords(const Rect& bar) const {
    const Rect name{bar.x - bar.width / 2, bar.y, 2 * bar.width, 3 * bar.height};
    return std::ranges::any_of(_words, [&](const Ref<ClipPlayer>& words) {
        const auto* const place = words ? dynamic_cast<const RectangleTransform*>(&words->transform()) : nullptr;
        if (!place || !words->IsPlaying()) return false;
        const Rect onScreen = Extensions::GetScreenSpaceRect(*place);
        const auto here = [&](Vec2 point) { return ScreenHelper::ScreenSpace2UIElementSpace(point, transform()); };
        const Vec2 low = here({onScreen.x, onScreen.y}),
                   high = here({onScreen.x + onScreen.width, onScreen.y + onScreen.height});
        return name.Meets({low.x, low.y, high.x - low.x, high.y - low.y});
    });
}

// The one who is named is the player's opponent, and whoever is nearly sunk his prey.
eLoudness EntrantMarkerManager::LoudnessOf(const HUDEntrantMarker& marker) const {
    const eLoudness ofShip = marker._pTarget()->_pLoudness();
    const bool isNext = ofShip == eLoudness::NEAR && (&marker == _opponent.Get() || marker._pIsNearlySunk());
    return isNext ? eLoudness::FIRST : ofShip;
}

// The nearest first; they change places seldom, or their bars would.
void EntrantMarkerManager::SortByNearness(const ActorLogicBoat& own) {
    const auto remoteness = [&](const Ref<HUDEntrantMarker>& marker) {
        const ActorVisualBoat* const ship = marker->_pTarget();
        return !ship ? INFINITY : ship->_pIsPlayer() ? 0 : Remoteness(*ship, own);
    };
    for (size_t i = 1; i < _activeMarkers.size(); ++i)
        for (size_t j = i; j > 0 && remoteness(_activeMarkers[j]) < NEARER * remoteness(_activeMarkers[j - 1]); --j)
            std::swap(_activeMarkers[j], _activeMarkers[j - 1]);
}

// No bar covers another, nor a ship if it can be helped. The player's own one comes first, then those of whoever can hurt
// him.
void EntrantMarkerManager::KeepApart() {
    ChooseOpponent();
    if (const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat(); own && own->_pIsAlive())
        SortByNearness(*own);
    std::vector<BarSpots::Bar> bars;
    for (const Ref<HUDEntrantMarker>& marker : _activeMarkers) {
        marker->FollowShip();
        const ActorVisualBoat* const ship = marker->_pTarget();
        if (!ship || marker->_pTargetAlpha() == 0 || marker->_pBar().width == 0) continue;
        bars.push_back({.marker = marker.Get(),
                        .isPlayers = ship->_pIsPlayer(),
                        .hull = marker->_pHull(),
                        .way = marker->_pWay(),
                        .loudness = Loudness::Of(LoudnessOf(*marker)),
                        .isHidden = _isAtOwnWreck && marker != _opponent});
    }
    std::vector<Rect> taken = BarSpots(bars).Arrange();
    for (const BarSpots::Bar& bar : bars) {
        const bool isInTheWay = IsNameInTheWay(*bar.marker, taken);
        bar.marker->HideName(isInTheWay);
        if (!isInTheWay) taken.push_back(bar.marker->_pShownName());
    }
}

bool EntrantMarkerManager::IsNameInTheWay(const HUDEntrantMarker& marker, const std::vector<Rect>& taken) const {
    const bool isNamed =
        (!_opponent && !_isAtOwnWreck) || marker._pTarget()->_pIsPlayer() || _opponent.Get() == &marker;
    const Vec2 middle = marker._pBar().Centre();
    const auto isCompany = [&](const Ref<HUDEntrantMarker>& other) {
        if (other.Get() == &marker || other->_pTargetAlpha() == 0 || other->_pBar().width == 0) return false;
        const Vec2 away = other->_pBar().Centre() - middle;
        return std::abs(away.x) < ROOM_FOR_NAME.x && std::abs(away.y) < ROOM_FOR_NAME.y;
    };
    constexpr float Room = 24, RoomToAppear = 60;  // it takes a moment to fade, and doesn't flicker
    const Rect bar = marker._pShownBar(), name = marker._pShownName().Grown(marker._pHidesName() ? RoomToAppear : Room);
    const bool isOnOther =
        std::ranges::any_of(taken, [&](const Rect& other) { return other != bar && other.Meets(name); });
    return !isNamed || IsNameUnderWords(bar) ||
           (_watched.Get() != &marker && std::ranges::any_of(_activeMarkers, isCompany)) || isOnOther;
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
