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

namespace {

struct Bar {
    HUDEntrantMarker* marker;
    Rect hull;
    float away;  // metres from the player's ship
    Loudness loudness;

    bool IsPlayers() const { return marker->_pTarget()->_pIsPlayer(); }
};

Rect Grown(const Rect& a, float by) { return {a.x - by, a.y - by, a.width + 2 * by, a.height + 2 * by}; }

// Which share of a rectangle the other one covers.
float Covered(const Rect& a, const Rect& b) {
    const float width = std::min(a.x + a.width, b.x + b.width) - std::max(a.x, b.x),
                height = std::min(a.y + a.height, b.y + b.height) - std::max(a.y, b.y);
    return width > 0 && height > 0 ? width * height / (a.width * a.height) : 0;
}

float OnHulls(const Rect& place, const Bar& bar, const std::vector<Bar>& all, bool ofPlayer) {
    float most = 0;
    for (const Bar& other : all)
        if (&other != &bar && other.IsPlayers() == ofPlayer) most = std::max(most, Covered(place, other.hull));
    return most;
}

// Above all bars that it would lie on.
Rect Lifted(Rect bar, const std::vector<Rect>& taken) {
    constexpr float Gap = EntrantMarkerManager::GAP;
    const auto findBelow = [&] {
        return std::ranges::find_if(taken, [&](const Rect& other) { return Grown(bar, Gap / 2).Meets(other); });
    };
    for (auto below = findBelow(); below != taken.end(); below = findBelow()) bar.y = below->y + below->height + Gap;
    return bar;
}

float AlphaAt(const Rect& place, const Bar& bar, const std::vector<Bar>& all) {
    if (bar.IsPlayers()) return 1;
    if (OnHulls(place, bar, all, true) > 0) return HUDEntrantMarker::ALPHA_OVER_PLAYER;
    return bar.loudness.bar;
}

// The player's own one hides as little as it can of who lies under it.
float SizeAt(const Rect& place, const Bar& bar, const std::vector<Bar>& all) {
    const float much = bar.marker->_pRoom().scale < 1 ? 0 : 0.3f;  // of the bar; it doesn't flicker
    const bool isInTheWay = bar.IsPlayers() && OnHulls(place, bar, all, false) > much;
    return isInTheWay ? HUDEntrantMarker::SCALE_OF_PLAYER_OVER_OTHERS : bar.loudness.sizeOfBar;
}

// Where a bar would go has to be free with room round it: else it would soon have to move again.
Rect RoomAt(const Rect& place, size_t seat, const Bar& bar) {
    constexpr float Room = 24;
    return seat == bar.marker->_pSeat() ? place : Grown(place, Room);
}

// Where another's bar lies on nobody else, and on no other bar. Over its ship everybody looks for it first, and it only goes
// elsewhere when it has to.
size_t BestSeat(const Bar& bar, const std::vector<Bar>& all, const std::vector<Rect>& taken) {
    constexpr float OnPlayer = 3, OnOther = 1, OnBar = 1, Below = 0.08f, Aside = 0.12f, Leaving = 0.5f;
    size_t best = 0;
    float least = INFINITY;
    for (size_t seat = 0; seat < std::size(HUDEntrantMarker::SEATS); ++seat) {
        const Rect place = RoomAt(bar.marker->_pBar(seat), seat, bar);
        const auto& [aside, isBelow] = HUDEntrantMarker::SEATS[seat];
        float cost = OnPlayer * OnHulls(place, bar, all, true) + OnOther * OnHulls(place, bar, all, false) +
                     (isBelow ? Below : 0) + (aside != 0 ? Aside : 0) +
                     (seat != 0 && seat != bar.marker->_pSeat() ? Leaving : 0);
        for (const Rect& other : taken)
            if (const float covered = Covered(Grown(place, EntrantMarkerManager::GAP / 2), other); covered > 0)
                cost += OnBar * (0.1f + covered);
        if (cost < least) least = cost, best = seat;
    }
    return best;
}

// The player's bar leaves its place only for a free one on the other side of his ship: he would have to look for it.
size_t BestSeatOfPlayer(const Bar& bar, const std::vector<Bar>& all) {
    constexpr float Little = 0.1f;  // of the bar
    const HUDEntrantMarker& marker = *bar.marker;
    const size_t now = marker._pSeat(), home = marker._pHomeSeat(), other = home == 0 ? 1 : 0;
    const auto covers = [&](size_t seat) { return OnHulls(RoomAt(marker._pBar(seat), seat, bar), bar, all, false); };
    if (covers(home) <= Little) return home;
    if (covers(now) <= Little) return now;
    return covers(other) <= Little ? other : now;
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
        return name.Meets({low.x, low.y, high.x - low.x, high.y - low.y});
    });
}

// The one who is named is the player's opponent, and whoever is nearly sunk his prey.
eLoudness EntrantMarkerManager::LoudnessOf(const HUDEntrantMarker& marker) const {
    const eLoudness ofShip = marker._pTarget()->_pLoudness();
    const bool isNext = ofShip == eLoudness::NEAR && (&marker == _opponent.Get() || marker._pIsNearlySunk());
    return isNext ? eLoudness::FIRST : ofShip;
}

// No bar covers another, nor a ship if it can be helped. The player's own one comes first, then those of whoever can hurt
// him.
void EntrantMarkerManager::KeepApart() {
    ChooseOpponent();
    const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    const bool fights = own && own->_pIsAlive();
    std::vector<Bar> bars;
    for (const Ref<HUDEntrantMarker>& marker : _activeMarkers) {
        const ActorVisualBoat* const ship = marker->_pTarget();
        if (!ship || marker->_pTargetAlpha() == 0 || marker->_pBar().width == 0) continue;
        const float away = fights ? Remoteness(*ship, *own) : 0;
        bars.push_back({marker.Get(), marker->_pHull(), away, Loudness::Of(LoudnessOf(*marker))});
    }
    std::ranges::sort(bars, {}, [](const Bar& bar) { return std::pair(!bar.IsPlayers(), bar.away); });

    std::vector<Rect> taken;
    for (const Bar& bar : bars) {
        HUDEntrantMarker& marker = *bar.marker;
        const size_t seat = marker.TakeSeat(bar.IsPlayers() ? BestSeatOfPlayer(bar, bars) : BestSeat(bar, bars, taken));
        const Rect home = marker._pBar(seat), place = marker._pIsBelow() ? home : Lifted(home, taken);
        taken.push_back(bar.IsPlayers() ? marker._pSigns() : place);
        const bool isHidden = _isAtOwnWreck && &marker != _opponent.Get();
        marker.MakeRoom({place.y - home.y, isHidden ? 0 : AlphaAt(place, bar, bars), SizeAt(home, bar, bars),
                         IsNameInTheWay(marker, place)});
    }
}

bool EntrantMarkerManager::IsNameInTheWay(const HUDEntrantMarker& marker, const Rect& bar) const {
    const bool isNamed =
        (!_opponent && !_isAtOwnWreck) || marker._pTarget()->_pIsPlayer() || _opponent.Get() == &marker;
    const Vec2 middle = marker._pBar().Centre();
    const auto isCompany = [&](const Ref<HUDEntrantMarker>& other) {
        if (other.Get() == &marker || other->_pTargetAlpha() == 0 || other->_pBar().width == 0) return false;
        const Vec2 away = other->_pBar().Centre() - middle;
        return std::abs(away.x) < ROOM_FOR_NAME.x && std::abs(away.y) < ROOM_FOR_NAME.y;
    };
    return !isNamed || IsUnderWords(bar) ||
           (_watched.Get() != &marker && std::ranges::any_of(_activeMarkers, isCompany));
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
