#include "ships/WideBerth.h"

#include <ranges>

#include "engine/core/PlaneExtensions.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"

namespace {

// A wreck is, too.
bool IsInView(const ActorLogicBoat& ship) {
    return ship._pIsInUse() && !ship._pIsInVisibleToRemotes() &&
           (ship._pIsAlive() || ship._pActorDataBoat()->CheckFlagBoat(eBoatFlags::SINKING));
}
bool IsAfloat(const ActorLogicBoat& ship) { return ship._pIsAlive() && IsInView(ship); }
// Whoever has sunk the player isn't to hide his wreck from him.
bool IsToBePassed(const ActorLogicBoat& ship) { return ship._pIsPlayer() ? IsInView(ship) : IsAfloat(ship); }

auto Others(const ActorLogicBoat& ship, bool (*isThere)(const ActorLogicBoat&)) {
    return ActorDataBoat::_pListBoats() | std::views::filter([&ship, isThere](const Ref<ActorLogicBoat>& other) {
               return other.Get() != &ship && isThere(*other);
           });
}

// Out of all that are so close.
template <class Room>
Vec3 WayOut(const ActorLogicBoat& ship, const HullShape& hull, bool (*isThere)(const ActorLogicBoat&), Room share) {
    Vec3 way;
    for (const Ref<ActorLogicBoat>& other : Others(ship, isThere))
        if (other->_pActorVisBoat() && Distance(other->_pPosition(), ship._pPosition()) < WideBerth::LOOKS_ROUND)
            way += hull.WayOutOf(other->_pActorVisBoat()->Shape()) * share(*other);
    return way;
}

}  // namespace

// Who has somebody astern may turn as he likes.
Vec3 WideBerth::SteerPast(const ActorLogicBoat& ship, Vec3 way) {
    constexpr float Soon = 0.5f;  // seconds
    for (const Ref<ActorLogicBoat>& other : Others(ship, &IsToBePassed)) {
        const Vec3 apart = ship._pPosition() - other->_pPosition();
        const float soon = (apart + (ship._pVelocity() - other->_pVelocity()) * Soon).Length();
        const float close = Clamp01((PASSES_AT - std::min(apart.Length(), soon)) / (PASSES_AT - LEAST));
        const Vec3 off = apart.Normalised();
        if (close <= 0 || Dot(way, off) > 0.5f || Dot(ship._pForward(), off) > 0.7f) continue;
        Vec3 along = Cross(Vec3::Up(), off);
        if (Dot(along, ship._pForward()) < 0) along = -along;
        way = Lerp(way, (along + off * close).Normalised(), close).Normalised();
    }
    return way;
}

// The closer they are, the faster.
Vec3 WideBerth::GlideOff(const ActorLogicBoat& ship) {
    constexpr float Eagerness = 3, Most = 5;  // metres a second: for each metre too near, and at all
    const ActorVisualBoat* const visual = ship._pActorVisBoat();
    if (!visual || ship._pIsPlayer() || ship._pIsLockedInPlace() || ship._pIsInVisibleToRemotes()) return {};
    HullShape hull = visual->Shape();
    hull.halfWidth += WATER;
    const Vec3 way = WayOut(ship, hull, &IsInView, [](const ActorLogicBoat&) { return 1.f; });
    return MoveTowards(Vec3(), way * Eagerness, Most);
}

// As far as this machine sees it. The harder they meet, the farther they are shoved, so that none clings to another.
void WideBerth::Collide(ActorLogicBoat& ship, ActorLogicBoat& other) {
    constexpr float Bounce = 2;  // a share of the speed at which they meet
    const Vec3 toOther = Extensions::Level(other._pPosition() - ship._pPosition()).Normalised();
    const bool keepsCourse = ship._pIsPlayer();
    ActorLogicBoat& yields = keepsCourse ? other : ship;
    const Vec3 off = keepsCourse ? toOther : -toOther;
    const float pressed = std::max(Dot(ship._pVelocity(), toOther), 0.f);
    const float meeting = pressed + std::max(-Dot(other._pVelocity(), toOther), 0.f);
    const float speed = yields._pSpeed() + (keepsCourse ? pressed : 0);
    yields._pPosition(yields._pPosition() + off * (speed * Time::Delta()));
    yields.Shove(off * (Bounce * meeting));
    ActorVisualBoat* const visual = ship._pActorVisBoat();
    if (!keepsCourse || !visual) return;
    if (other._pActorVisBoat()) visual->BumpInto(*other._pActorVisBoat());
    visual->OnCollision();
}

// The player's own gives way less: he steers it.
Vec3 WideBerth::MakeRoom(const ActorLogicBoat& ship) {
    constexpr float Most = 3;  // metres
    if (!IsAfloat(ship) || !ship._pActorVisBoat()) return {};
    const auto share = [&](const ActorLogicBoat& other) {
        return ship._pIsPlayer() ? 0.25f : other._pIsPlayer() ? 0.75f : 0.5f;
    };
    return MoveTowards(Vec3(), WayOut(ship, ship._pActorVisBoat()->Shape().With(WATER_AS_SEEN), &IsAfloat, share),
                       Most);
}
