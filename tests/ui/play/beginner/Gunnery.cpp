/*
 * Books every ball of the player's allegiance to the broadside it left with, and sees what came of
 * it. Look compares each ball with its state in the frame before, so it notices launches and ends;
 * at a launch, FindBroadside joins it to a recent broadside or opens one with what the sights
 * showed at that moment. LookForIce uses the broadside that hit last to judge whether a freeze had
 * been announced.
 */
#include "ui/play/beginner/Gunnery.h"

#include <algorithm>

#include "runtime/core/Text.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/Plight.h"
#include "ships/shots/ActorDataProjectile.h"
#include "ships/shots/ActorLogicProjectile.h"

// A ship lies where the player sees his balls go.
static bool LiesAbeam(const ActorLogicBoat& own, bool isPort) {
    constexpr float Near = 16, HalfWidth = 3;  // metres
    // The search radius of 19 m takes in the whole strip tested below, whose far corners lie about
    // 16.3 m away.
    return std::ranges::any_of(
        ActorDataBoat::GetAllBoatsWithinRange(own._pPosition(), Near + HalfWidth, true, {own._pIdActor()}),
        [&](const ActorBoatInRange& other) {
            const Vec3 way = other._actorLogicBoat->_pPosition() - own._pPosition();
            // Turned round for port, so that a positive distance means the side on which he fired.
            const float out = Dot(way, own._pRight()) * (isPort ? -1.f : 1.f);
            return out > 0 && out < Near && std::abs(Dot(way, own._pForward())) < HalfWidth;
        });
}

Gunnery::Gunnery() : _begin(Time::Now()) {}

void Gunnery::Look() {
    const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    for (const Ref<ActorLogicProjectile>& ball : ActorDataProjectile::_pListProjectiles()) {
        const bool flies = ball->_pIsInUse() && ball->_pIsAlive();
        // The new state is stored before the other tests, so it stays right even for balls that
        // are then passed over. A ball first met when it isn't flying counts as unchanged.
        if (std::exchange(_flies[ball.Get()], flies) == flies || !own || ball->_pAllegiance() != own->_pAllegiance())
            continue;
        if (flies) {
            const size_t broadside = FindBroadside(*own, Dot(ball->_pForward(), own->_pRight()) < 0);
            ++_broadsides[broadside].balls;
            _broadsideOf[ball.Get()] = broadside;
            continue;
        }
        // Counted when the flight ends, so balls still in the air when Tell is called are missing
        // from this number, though their broadside has them.
        ++_fired;
        if (!ball->Object().Get<ActorDataProjectile>()->CheckFlagProjectile(eProjectileFlags::HIT_TARGET)) continue;
        _lastToHit = _broadsideOf[ball.Get()];
        ++_broadsides[_lastToHit].hits;
        if (_hit++ == 0) _first = Time::Now() - _begin;
    }
    // After the balls, so that a hit in this very frame is already in _lastToHit.
    if (own) LookForIce(*own);
}

size_t Gunnery::FindBroadside(const ActorLogicBoat& own, bool isPort) {
    constexpr double Ripple = 0.3;  // seconds
    // Walks back from the newest, since both sides may fire in turn. The time runs from the first
    // ball: with balls at 0, 0.2 and 0.4 s to one side, the third opens a new broadside.
    for (size_t i = _broadsides.size(); i-- > 0 && _broadsides[i].at > Time::Now() - Ripple;)
        if (_broadsides[i].isPort == isPort) return i;
    const ActorVisualBoat& seen = *own._pActorVisBoat();
    _broadsides.push_back({Time::Now(), isPort, isPort ? seen._pHasTargetToPort() : seen._pHasTargetToStarboard(),
                           LiesAbeam(own, isPort), seen._pHasIceInSights()});
    return _broadsides.size() - 1;
}

// By somebody whom he has hit.
void Gunnery::LookForIce(const ActorLogicBoat& own) {
    const bool isFrozen = own._pActorDataBoat()->CheckFlagBoat(eBoatFlags::FROZEN) &&
                          ActorDataBoat::FindActorLogicBoat(own._pPlight()._pFrozenBy());
    // The warning of the frame before, because the one of this frame may already have changed with
    // the freezing. It is stored before the return below, so it is up to date in each frame.
    const bool wasSeen = std::exchange(_seesIce, own._pActorVisBoat()->_pHasIceInSights());
    // Only the frame in which the freezing begins counts. Without any broadside there is none to
    // blame it on.
    if (std::exchange(_isFrozen, isFrozen) || !isFrozen || _broadsides.empty()) return;
    ++_frozen;
    _unwarned += !_broadsides[_lastToHit].isWarned;
    _gone += !wasSeen;
}

std::string Gunnery::Tell() const {
    int promised = 0, kept = 0, balls = 0, hits = 0, golden = 0, abeam = 0;
    for (const Broadside& broadside : _broadsides) {
        promised += broadside.isPromised;
        kept += broadside.isPromised && broadside.hits > 0;
        // Promised and kept broadsides are counted from all of them, the figures below only from
        // those with a ship close abeam.
        if (!broadside.isAbeam) continue;
        ++abeam;
        golden += broadside.isPromised;
        balls += broadside.balls;
        hits += broadside.hits;
    }
    return Format("{0} of {1} balls hit, {2} of {3} broadsides that the sights promised, ", _hit, _fired, kept,
                  promised) +
           Format("{0} of {1} balls at ships close abeam ({2} of {3} promised), the first after {4:0} s; ", hits, balls,
                  golden, abeam, _first) +
           Format("frozen by {0} hits, {1} of them not warned of, the warning was gone when {2} struck", _frozen,
                  _unwarned, _gone);
}
