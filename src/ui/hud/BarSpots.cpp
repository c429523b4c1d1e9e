#include "ui/hud/BarSpots.h"

#include "ui/hud/HUDEntrantMarker.h"

static constexpr float GAP = 4;  // units of the canvas between bars

// Which share of a rectangle the other one covers.
static float Covered(const Rect& a, const Rect& b) {
    const float width = std::min(a.x + a.width, b.x + b.width) - std::max(a.x, b.x),
                height = std::min(a.y + a.height, b.y + b.height) - std::max(a.y, b.y);
    return width > 0 && height > 0 ? width * height / (a.width * a.height) : 0;
}

static Rect Moved(const Rect& a, Vec2 by) { return {a.x + by.x, a.y + by.y, a.width, a.height}; }

// The way on which a bar comes off all others, by what each way costs. Further ways aside may be worth it.
template <class Cost>
static Vec2 FindWayOff(const std::vector<Rect>& taken, const Rect& bar, Cost cost, std::vector<float> aside = {}) {
    constexpr float Far = 250;    // units: it won't be pushed over there
    std::vector<Rect> forbidden;  // ways
    for (const Rect& other : taken) {
        const Vec2 low = other.Minimum() - bar.Maximum(), size = other.Size() + bar.Size();
        const Rect ways = Rect{low.x, low.y, size.x, size.y}.Grown(GAP);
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

std::vector<Rect> BarSpots::Arrange() const {
    std::vector<Rect> taken;
    for (const Bar& bar : _bars) {
        HUDEntrantMarker& marker = *bar.marker;
        if (bar.isPlayers) ChooseSideOfPlayer(bar);
        marker.SlideTo(bar.isPlayers ? Vec2() : ChooseSpot(bar, taken));
        marker.Push(FindWayOff(taken, marker._pShownBar(), [](Vec2 way) { return way.Length(); }));
        if (bar.isPlayers) KeepWordsOffHulls(bar);
        const Rect place = marker._pShownBar();
        marker.MakeRoom({bar.isHidden ? 0 : AlphaAt(place, bar), SizeAt(marker._pBar(marker._pIsBelow()), bar)});
        if (bar.isHidden) continue;
        taken.push_back(place);
        if (const Rect plight = marker._pShownPlight(); plight.width > 0) taken.push_back(plight);
    }
    return taken;
}

// ---- what a place costs ----

float BarSpots::OnHulls(const Rect& place, const Bar& bar, bool ofPlayer, float later) const {
    float most = 0;
    for (const Bar& other : _bars)
        if (&other != &bar && other.isPlayers == ofPlayer)
            most = std::max(most, Covered(place, Moved(other.hull, (other.way - bar.way) * later)));
    return most;
}

float BarSpots::OnHullsSoon(const Rect& place, const Bar& bar, bool ofPlayer) const {
    return std::max(OnHulls(place, bar, ofPlayer), OnHulls(place, bar, ofPlayer, 1));
}

// Clearly: one would take it for that ship's.
bool BarSpots::IsNearerToOther(const Rect& place, const Bar& bar) const {
    constexpr float Clearly = 0.9f;
    const auto away = [&](const Bar& ship) { return (ship.hull.Centre() - place.Centre()).Length(); };
    return std::ranges::any_of(_bars, [&](const Bar& other) { return away(other) < Clearly * away(bar); });
}

// Where a bar would go has to be free with room round it: else it would soon have to move again.
static Rect RoomAt(const Rect& place, bool isBelow, const HUDEntrantMarker& marker) {
    constexpr float Room = 24;
    return isBelow == marker._pIsBelow() ? place : place.Grown(Room);
}

// ---- places ----

// The player's bar leaves its place only for a free one on the other side of his ship: he would have to look for it.
void BarSpots::ChooseSideOfPlayer(const Bar& bar) const {
    constexpr float Little = 0.1f;  // of the bar
    HUDEntrantMarker& marker = *bar.marker;
    const auto isGood = [&](bool isBelow) {
        const Rect place = marker._pBar(isBelow);
        return OnHullsSoon(RoomAt(place, isBelow, marker), bar, false) <= Little && !IsNearerToOther(place, bar);
    };
    const bool now = marker._pIsBelow(), home = marker._pIsAtHomeBelow(), isUrgent = !isGood(now);
    const bool wanted = isGood(home) ? home : isUrgent && isGood(!home) ? !home : now;
    marker.TakeSide(wanted, isUrgent);
}

// Over its ship everybody looks for another's bar first, and it only goes below when it has to. Answers how far aside.
Vec2 BarSpots::ChooseSpot(const Bar& bar, const std::vector<Rect>& taken) const {
    constexpr float Below = 0.08f, Leaving = 0.5f, InTheWay = 0.5f;
    HUDEntrantMarker& marker = *bar.marker;
    const bool wasBelow = marker._pIsBelow();
    const Spot above = FindSpot(false, bar, taken), below = FindSpot(true, bar, taken);
    const Spot& now = wasBelow ? below : above;
    marker.TakeSide(below.cost + Below + (wasBelow ? 0 : Leaving) < above.cost, now.cost > InTheWay);
    return marker._pIsBelow() == wasBelow ? now.aside : FindSpot(!wasBelow, bar, taken).aside;
}

// Off all other bars, and as little as can be on ships.
BarSpots::Spot BarSpots::FindSpot(bool isBelow, const Bar& bar, const std::vector<Rect>& taken) const {
    constexpr float OnPlayer = 3, OnOther = 1, Astray = 1, Way = 0.01f, Turning = 0.004f;  // the last two a unit
    const HUDEntrantMarker& marker = *bar.marker;
    const Rect home = RoomAt(marker._pBarWithSigns(isBelow), isBelow, marker);
    const Vec2 now = isBelow == marker._pIsBelow() ? marker._pAside() : Vec2();
    const auto cost = [&](Vec2 way) {
        const Rect place = Moved(home, way);
        return OnPlayer * OnHullsSoon(place, bar, true) + OnOther * OnHullsSoon(place, bar, false) +
               Astray * float(IsNearerToOther(place, bar)) + Way * way.Length() + Turning * (way - now).Length();
    };
    const Vec2 way = FindWayOff(taken, home, cost, FindWaysOffHulls(home, bar));
    return {way, cost(way)};
}

// Sideways, so that it lies beside another ship and not on it.
std::vector<float> BarSpots::FindWaysOffHulls(const Rect& place, const Bar& bar) const {
    constexpr float Most = 60;  // units: it still hangs at its own
    std::vector<float> ways;
    for (const Bar& other : _bars) {
        const Rect hull = other.hull.Grown(GAP);
        const Vec2 low = hull.Minimum() - place.Maximum(), high = hull.Maximum() - place.Minimum();
        if (&other == &bar || low.y >= 0 || high.y <= 0) continue;
        for (const float way : {low.x, high.x})
            if (std::abs(way) < Most) ways.push_back(way);
    }
    if (!ways.empty()) ways.push_back(bar.marker->_pAside().x);
    return ways;
}

// ---- there ----

// What has befallen the player's ship is told beside it, but not upon those whom he fights.
void BarSpots::KeepWordsOffHulls(const Bar& bar) const {
    constexpr float Little = 0.08f, Room = 30;  // of the words; units, so that they don't come and go
    const Rect words = bar.marker->_pWordsOfPlight();
    const bool isHidden = bar.marker->_pHidesWordsOfPlight();
    const float covered = words.width > 0 ? OnHulls(isHidden ? words.Grown(Room) : words, bar, false) : 0;
    bar.marker->HideWordsOfPlight(covered > (isHidden ? 0 : Little));
}

float BarSpots::AlphaAt(const Rect& place, const Bar& bar) const {
    if (bar.isPlayers) return 1;
    if (OnHulls(place, bar, true) > 0) return HUDEntrantMarker::ALPHA_OVER_PLAYER;
    return bar.loudness.bar;
}

// The player's own one hides as little as it can of who lies under it.
float BarSpots::SizeAt(const Rect& place, const Bar& bar) const {
    const float much = bar.marker->_pRoom().scale < 1 ? 0 : 0.3f;  // of the bar; it doesn't flicker
    const bool isInTheWay = bar.isPlayers && OnHulls(place, bar, false) > much;
    return isInTheWay ? HUDEntrantMarker::SCALE_OF_PLAYER_OVER_OTHERS : bar.loudness.sizeOfBar;
}
