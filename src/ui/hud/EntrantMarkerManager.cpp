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
    Vec2 way;  // of the ship, in the next moment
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

Rect Moved(const Rect& a, Vec2 by) { return {a.x + by.x, a.y + by.y, a.width, a.height}; }

// Now; with 1, in the next moment.
float OnHulls(const Rect& place, const Bar& bar, const std::vector<Bar>& all, bool ofPlayer, float later = 0) {
    float most = 0;
    for (const Bar& other : all)
        if (&other != &bar && other.IsPlayers() == ofPlayer)
            most = std::max(most, Covered(place, Moved(other.hull, (other.way - bar.way) * later)));
    return most;
}

float OnHullsSoon(const Rect& place, const Bar& bar, const std::vector<Bar>& all, bool ofPlayer) {
    return std::max(OnHulls(place, bar, all, ofPlayer), OnHulls(place, bar, all, ofPlayer, 1));
}

// The way on which a bar comes off all others, by what each way costs. Further ways aside may be worth it.
template <class Cost>
Vec2 FindWayOff(const std::vector<Rect>& taken, const Rect& bar, Cost cost, std::vector<float> aside = {}) {
    constexpr float Far = 250;    // units: it won't be pushed over there
    std::vector<Rect> forbidden;  // ways
    for (const Rect& other : taken) {
        const Vec2 low = other.Minimum() - bar.Maximum(), size = other.Size() + bar.Size();
        const Rect ways = Grown({low.x, low.y, size.x, size.y}, EntrantMarkerManager::GAP);
        if (ways.Meets({-Far, -Far, 2 * Far, 2 * Far})) forbidden.push_back(ways);
    }
    const auto isFree = [&](Vec2 way) {
        return std::ranges::none_of(forbidden, [&](const Rect& ways) {
            return way.x > ways.x && way.y > ways.y && way.x < ways.Maximum().x && way.y < ways.Maximum().y;
        });
    };
    if (aside.empty() && isFree({})) return {};
    aside.push_back(0);
    std::vector<float> up{0};
    for (const Rect& ways : forbidden) {
        aside.insert(aside.end(), {ways.x, ways.Maximum().x});
        up.insert(up.end(), {ways.y, ways.Maximum().y});
    }
    Vec2 best;
    float least = INFINITY;
    for (const float x : aside)
        for (const float y : up) {
            if (!isFree({x, y})) continue;
            if (const float much = cost(Vec2{x, y}); much < least) least = much, best = {x, y};
        }
    return best;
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
Rect RoomAt(const Rect& place, bool isBelow, const Bar& bar) {
    constexpr float Room = 24;
    return isBelow == bar.marker->_pIsBelow() ? place : Grown(place, Room);
}

// Clearly: one would take it for that ship's.
bool IsNearerToOther(const Rect& place, const Bar& bar, const std::vector<Bar>& all) {
    constexpr float Clearly = 0.9f;
    const auto away = [&](const Bar& ship) { return (ship.hull.Centre() - place.Centre()).Length(); };
    return std::ranges::any_of(all, [&](const Bar& other) { return away(other) < Clearly * away(bar); });
}

// Sideways, so that it lies beside another ship and not on it.
std::vector<float> FindWaysOffHulls(const Rect& place, const Bar& bar, const std::vector<Bar>& all) {
    constexpr float Most = 60;  // units: it still hangs at its own
    std::vector<float> ways;
    for (const Bar& other : all) {
        const Rect hull = Grown(other.hull, EntrantMarkerManager::GAP);
        const Vec2 low = hull.Minimum() - place.Maximum(), high = hull.Maximum() - place.Minimum();
        if (&other == &bar || low.y >= 0 || high.y <= 0) continue;
        for (const float way : {low.x, high.x})
            if (std::abs(way) < Most) ways.push_back(way);
    }
    if (!ways.empty()) ways.push_back(bar.marker->_pAside().x);
    return ways;
}

struct Spot {
    Vec2 aside;  // from the middle of that side
    float cost;
};

// Off all other bars, and as little as can be on ships.
Spot FindSpot(bool isBelow, const Bar& bar, const std::vector<Bar>& all, const std::vector<Rect>& taken) {
    constexpr float OnPlayer = 3, OnOther = 1, Astray = 1, Way = 0.01f, Turning = 0.004f;  // the last two a unit
    const Rect home = RoomAt(bar.marker->_pBarWithSigns(isBelow), isBelow, bar);
    const Vec2 now = isBelow == bar.marker->_pIsBelow() ? bar.marker->_pAside() : Vec2();
    const auto cost = [&](Vec2 way) {
        const Rect place = Moved(home, way);
        return OnPlayer * OnHullsSoon(place, bar, all, true) + OnOther * OnHullsSoon(place, bar, all, false) +
               Astray * float(IsNearerToOther(place, bar, all)) + Way * way.Length() + Turning * (way - now).Length();
    };
    const Vec2 way = FindWayOff(taken, home, cost, FindWaysOffHulls(home, bar, all));
    return {way, cost(way)};
}

// Over its ship everybody looks for another's bar first, and it only goes below when it has to. Answers how far aside.
Vec2 ChooseSpot(const Bar& bar, const std::vector<Bar>& all, const std::vector<Rect>& taken) {
    constexpr float Below = 0.08f, Leaving = 0.5f, InTheWay = 0.5f;
    HUDEntrantMarker& marker = *bar.marker;
    const bool wasBelow = marker._pIsBelow();
    const Spot above = FindSpot(false, bar, all, taken), below = FindSpot(true, bar, all, taken);
    const Spot& now = wasBelow ? below : above;
    marker.TakeSide(below.cost + Below + (wasBelow ? 0 : Leaving) < above.cost, now.cost > InTheWay);
    return marker._pIsBelow() == wasBelow ? now.aside : FindSpot(!wasBelow, bar, all, taken).aside;
}

// The player's bar leaves its place only for a free one on the other side of his ship: he would have to look for it.
void ChooseSideOfPlayer(const Bar& bar, const std::vector<Bar>& all) {
    constexpr float Little = 0.1f;  // of the bar
    HUDEntrantMarker& marker = *bar.marker;
    const auto isGood = [&](bool isBelow) {
        const Rect place = marker._pBar(isBelow);
        return OnHullsSoon(RoomAt(place, isBelow, bar), bar, all, false) <= Little && !IsNearerToOther(place, bar, all);
    };
    const bool now = marker._pIsBelow(), home = marker._pIsAtHomeBelow(), isUrgent = !isGood(now);
    const bool wanted = isGood(home) ? home : isUrgent && isGood(!home) ? !home : now;
    marker.TakeSide(wanted, isUrgent);
}

// What has befallen the player's ship is told beside it, but not upon those whom he fights.
void KeepWordsOffHulls(const Bar& bar, const std::vector<Bar>& all) {
    constexpr float Little = 0.08f, Room = 30;  // of the words; units, so that they don't come and go
    const Rect words = bar.marker->_pWordsOfPlight();
    const bool isHidden = bar.marker->_pHidesWordsOfPlight();
    bar.marker->HideWordsOfPlight(words.width > 0 && OnHulls(isHidden ? Grown(words, Room) : words, bar, all, false) >
                                                         (isHidden ? 0 : Little));
}

}  // namespace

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
    std::vector<Bar> bars;
    for (const Ref<HUDEntrantMarker>& marker : _activeMarkers) {
        marker->FollowShip();
        const ActorVisualBoat* const ship = marker->_pTarget();
        if (!ship || marker->_pTargetAlpha() == 0 || marker->_pBar().width == 0) continue;
        bars.push_back({marker.Get(), marker->_pHull(), marker->_pWay(), Loudness::Of(LoudnessOf(*marker))});
    }

    std::vector<Rect> taken;
    for (const Bar& bar : bars) {
        HUDEntrantMarker& marker = *bar.marker;
        if (bar.IsPlayers()) ChooseSideOfPlayer(bar, bars);
        marker.SlideTo(bar.IsPlayers() ? Vec2() : ChooseSpot(bar, bars, taken));
        marker.Push(FindWayOff(taken, marker._pShownBar(), [](Vec2 way) { return way.Length(); }));
        if (bar.IsPlayers()) KeepWordsOffHulls(bar, bars);
        const Rect place = marker._pShownBar();
        const bool isHidden = _isAtOwnWreck && &marker != _opponent.Get();
        marker.MakeRoom(
            {isHidden ? 0 : AlphaAt(place, bar, bars), SizeAt(marker._pBar(marker._pIsBelow()), bar, bars)});
        if (isHidden) continue;
        taken.push_back(place);
        if (const Rect plight = marker._pShownPlight(); plight.width > 0) taken.push_back(plight);
    }
    for (const Bar& bar : bars) {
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
    const Rect bar = marker._pShownBar(),
               name = Grown(marker._pShownName(), marker._pHidesName() ? RoomToAppear : Room);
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
