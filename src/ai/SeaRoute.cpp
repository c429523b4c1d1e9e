/*
 * Searches for a way from a place to a circle round the origin, with the avoidance points of all
 * islands as possible corners. FindWayIn takes up the most promising leg first and returns the
 * corners without the start. Whoever sails the way calls Follow to drop corners, then asks
 * FindMark where to steer and LengthFrom how far it still is.
 */
#include "ai/SeaRoute.h"

#include <algorithm>
#include <queue>

#include "ai/AvoidableIsland.h"
#include "runtime/core/SceneObject.h"

// With room for a hull, which may lie at a coast now.
static bool IsOpen(Vec3 from, Vec3 to) {
    constexpr float Half = 2;  // metres
    // The side lines begin at the same point as the middle one and are 2 m off only at the far
    // end, so a hull close to land can still get away.
    const Vec3 beside = Cross((to - from).Normalised(), Vec3::Up()) * Half;
    return !AvoidableIsland::FindCoast(from, to) && !AvoidableIsland::FindCoast(from, to + beside) &&
           !AvoidableIsland::FindCoast(from, to - beside);
}

static std::vector<Vec3> FindPlacesOffCoasts() {
    std::vector<Vec3> places;
    for (const AvoidableIsland* const island : SceneObject::FindAll<AvoidableIsland>())
        for (const AvoidancePoint& point : island->_pWps()) places.push_back(point._pPosWp());
    return places;
}

// Whether a leg is open is only asked when it would be the next best one.
SeaRoute SeaRoute::FindWayIn(Vec3 from, float radius) {
    struct Leg {
        // Length so far plus the straight rest to the circle. No real way is shorter, so the first
        // leg that arrives belongs to the best one.
        float least;  // metres of any way that begins so
        float length;
        Vec3 to;
        int before;
    };
    const auto isLonger = [](const Leg& a, const Leg& b) { return a.least > b.least; };
    std::priority_queue<Leg, std::vector<Leg>, decltype(isLonger)> legs(isLonger);
    const std::vector<Vec3> places = FindPlacesOffCoasts();
    std::vector<Leg> reached;
    const auto sailOn = [&](Leg leg) {
        const auto add = [&](Vec3 to) {
            const float length = leg.length + Distance(leg.to, to);
            // With 50 m sailed, a place 300 m from the middle and a radius of 100, least is 50 +
            // 200 = 250. The index is the one that this leg gets below, so it must be pushed after
            // its successors are added.
            legs.push({length + std::max(to.Length() - radius, 0.f), length, to, int(reached.size())});
        };
        add(leg.to.Normalised() * std::min(leg.to.Length(), radius));
        for (const Vec3 place : places) add(place);
        reached.push_back(leg);
    };
    SeaRoute route;
    sailOn({0, 0, from, -1});
    constexpr int Patience = 500;  // looks: somebody may lie where no way leads out
    for (int looks = 0; !legs.empty() && looks < Patience;) {
        const Leg leg = legs.top();
        legs.pop();
        // A place is queued once from each place reached; the first open leg to it was the
        // shortest, so later ones are dropped without counting as a look.
        if (std::ranges::find(reached, leg.to, &Leg::to) != reached.end()) continue;
        ++looks;
        if (!IsOpen(reached[size_t(leg.before)].to, leg.to)) continue;
        // A point set on the circle can come out slightly beyond it by rounding.
        constexpr float Almost = 0.1f;  // metres
        if (leg.to.Length() > radius + Almost) {
            sailOn(leg);
            continue;
        }
        // Goes back from the end by the indices; the start has -1 and is left out.
        for (const Leg* at = &leg; at->before >= 0; at = &reached[size_t(at->before)]) route._corners.push_back(at->to);
        std::ranges::reverse(route._corners);
        return route;
    }
    route._corners = {from.Normalised() * radius};
    return route;
}

// The last corner always stays. The loop asks for the farthest corner first: if the third of three
// is open, the two before it go at once.
void SeaRoute::Follow(Vec3 place) {
    constexpr float Reached = 4;  // metres
    if (_corners.size() > 1 && Distance(place, _corners[0]) < Reached &&
        !AvoidableIsland::FindCoast(place, _corners[1]))
        _corners.erase(_corners.begin());
    for (size_t i = _corners.size(); i-- > 1;)
        if (IsOpen(place, _corners[i])) {
            _corners.erase(_corners.begin(), _corners.begin() + ptrdiff_t(i));
            return;
        }
}

Vec3 SeaRoute::FindMark(Vec3 place, float ahead) const {
    // A first corner farther off than asked is returned itself, so that nobody cuts it. Otherwise,
    // with 30 m ahead and the corner at 10, the mark lies 20 m along the next leg.
    if (!_corners.empty() && Distance(place, _corners.front()) > ahead) return _corners.front();
    for (const Vec3 corner : _corners) {
        const float leg = Distance(place, corner);
        if (leg > ahead) return MoveTowards(place, corner, ahead);
        ahead -= leg;
        place = corner;
    }
    return place;
}

float SeaRoute::LengthFrom(Vec3 place) const {
    if (_corners.empty() || AvoidableIsland::FindCoast(place, _corners.front())) return INFINITY;
    float length = 0;
    for (const Vec3 corner : _corners) length += Distance(std::exchange(place, corner), corner);
    return length;
}
