/*
 * Lets ships take what floats, by looking for ships in reach every few physics steps and handing
 * each fit one to PickUp. A chest only asks for itself there and is collected later in TakenBy,
 * whereas boosts and drops are collected on the spot. Drops also count down to their own despawn,
 * and once taken they fly to the ship before they go. Floating pickups stand in a static list per
 * kind from Spawn until Return or destruction.
 */
#include "ships/pickups/PickupBoat.h"

#include <array>

#include "actors/MatchDisplay.h"
#include "engine/core/Extensions.h"
#include "net/pools/PoolHubLocal.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/ControllerInventory.h"
#include "progression/ControllerTrophyRoad.h"
#include "progression/Moments.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/SeaMatch.h"

DESCRIBE(PickupBoat, PickupBase, _collisionRadius)
DESCRIBE(PickupBoatChest, PickupBoat)
DESCRIBE(PickupBoatBoost, PickupBoat, _typeBoost, _markerCollectFx)
DESCRIBE(BoatDrop, PickupBoat, _despawnTime, _transParticleSpawn, OnAnimTrigReturn)
DESCRIBE(BoatCoinDrop, BoatDrop)
DESCRIBE(BoatTrophyDrop, BoatDrop)

void PickupBoat::Spawn() {
    PickupBase::Spawn();
    if (auto* const list = ListOfKind()) Extensions::AddExclusive(*list, Ref<PickupBoat>(this));
}

void PickupBoat::Return() {
    Forget();
    PickupBase::Return();
}

void PickupBoat::Forget() {
    // Harmless when repeated, as happens when Return destroys the object and OnDestruction calls
    // this again.
    if (auto* const list = ListOfKind()) std::erase(*list, this);
}

// A ship of another machine sinks here a moment before it is known to be dead; it must not take what it has just lost.
static bool CanPickUp(const ActorLogicBoat& ship) {
    return !ship._pIsDead() && !ship._pActorDataBoat()->CheckFlagBoat(eBoatFlags::SINKING);
}

void PickupBoat::EachPhysicsStep() {
    // With _updateFreq at 3, three steps are skipped and the fourth one looks; coins, at 5, look
    // on every sixth.
    if (++_updateCheck <= _updateFreq) return;
    _updateCheck = 0;
    if (!_pCanBeTaken()) return;
    for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::GetBoatsTouching(transform().Position(), _collisionRadius, 8))
        if (CanPickUp(*ship)) PickUp(*ship);
}

void PickupBoatChest::PickUp(ActorLogicBoat& ship) {
    // Nothing is collected yet, so the chest asks again at later looks while the ship stays in
    // reach; AskFor limits how often.
    if (ship._pIsLocalActor()) AskFor(ship);
}
void PickupBoatChest::TakenBy(ActorLogicBoat& ship) {
    // A second call for the same chest ends here, so it is banked once.
    if (!CollectFor(ship)) return;
    if (ship._pIsPlayer() && !ship._pAssignedToBotUser()) Moments::_OnSeaChestTaken();
    ship.BankChest(*this);
}

void PickupBoatBoost::PickUp(ActorLogicBoat& ship) {
    struct Kind {
        const char* banner;  // none: nothing is told
        ePooledTypeLocal effect;
    };
    // Indexed by eBoostType: the rows must keep the order of that enum, and a new boost needs a
    // row here.
    static constexpr std::array<Kind, 3> Kinds{{{"EVENT_BR_3", ePooledTypeLocal::FX_PICKUP_COLLECT_HEALTH},
                                                {"EVENT_BR_4", ePooledTypeLocal::FX_PICKUP_COLLECT_SPEED},
                                                {nullptr, ePooledTypeLocal::FX_PICKUP_COLLECT_DAMAGE}}};
    if (!Collect()) return;
    PlayCollected(ship._pIsPlayer());
    const Kind& kind = Kinds[size_t(_typeBoost)];
    if (ship._pIsPlayer() && kind.banner) {
        const std::string key = std::string("IN_GAME_MESSAGING.") + kind.banner;
        MatchDisplay::Get()->ShowLocalisedBannerMessage(key + ".TITLE", key + ".SUBTITLE");
    }
    if (ControllerCamera::IsInView(transform().Position()))
        PoolHubLocal::ShowEffect(kind.effect, (_markerCollectFx ? *_markerCollectFx : transform()).Position());
    // The look and sound above play for any ship that takes it, but the boost itself is given only
    // where the ship is simulated.
    if (ship._pIsLocalActor()) ship.PickedUpBoost(_typeBoost);
}

// ---- what sunk ships leave behind ----

void BoatDrop::Spawn() {
    PickupBoat::Spawn();
    _timeLeft = _despawnTime;
    _taker = nullptr;
}

void BoatDrop::EachFrame() {
    if (_taker) {
        // Slow at first, then faster, in an arc: after 0.25 of 0.5 seconds share is 0.5, so it has
        // covered a quarter of the way and is 2 metres up. The target is read anew each frame, so
        // it follows a moving ship.
        const float share = Clamp01((_flight += Time::Delta()) / TIME_FLIGHT);
        transform().SetPosition(Lerp(_takenAt, _taker->_pTargetPos(), share * share) +
                                Vec3::Up() * (2 * std::sin(share * Pi)));
    }
    // After the move, because this call may end the flight in TimeIsUp, which shows its effect at
    // the place reached.
    PickupBoat::EachFrame();
    // A _despawnTime of 0 leaves _timeLeft at 0, and the drop stays.
    if (_pCollected() || _timeLeft <= 0 || (_timeLeft -= Time::Delta()) > 0) return;
    if (!Trigger("Despawn")) Return();
}

void BoatDrop::PickUp(ActorLogicBoat& ship) {
    const bool isPlayers = ship._pIsPlayer() && !ship._pAssignedToBotUser();
    // The time has run out and the despawn animation is playing, so it can't be taken any more.
    const bool isGoing = _despawnTime > 0 && _timeLeft <= 0;
    if (isGoing || !Collect(TIME_FLIGHT)) return;
    FlyTo(ship);
    PlayCollected(isPlayers);
    if (isPlayers) Reward();
}

void BoatDrop::FlyTo(ActorLogicBoat& taker) {
    _taker = taker;
    _takenAt = transform().Position();
    _flight = 0;
}

void BoatDrop::TimeIsUp() {
    PoolHubLocal::ShowEffect(ePooledTypeLocal::FX_LOCAL_DROP_PICKUP,
                             (_transParticleSpawn ? *_transParticleSpawn : transform()).Position());
    Return();
}

void BoatCoinDrop::Reward() {
    if (!SeaMatch::_pIsEndless()) return;
    ControllerInventory& inventory = *ControllerInventory::_pInstance();
    inventory._pCurrencySoft(inventory._pCurrencySoft() + int(_magnitude));
}

void BoatTrophyDrop::Reward() { ControllerTrophyRoad::_pInstance()->AwardTrophies(1); }
