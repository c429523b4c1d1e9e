/*
 * Fills an area with pooled pickups and keeps them in three groups: tracked ones that may come
 * back, untracked ones placed once, and a single chest. SetUpForUse registers the area and does
 * the first filling, EachFrame refills empty tracked places, and ShutDown gives back what the area
 * still holds. The chest can be carried away, so each method that moves or returns it first takes
 * it from its carrier. Pickups come from TakeFromPool, which may give none, and every caller copes
 * with that.
 */
#include "ships/pickups/ControllerPickupsInArea.h"

#include "islands/hopper/ActorLogicIslandHopper.h"
#include "net/pools/PoolHubLocal.h"
#include "progression/RunningMatch.h"
#include "runtime/core/Random.h"
#include "runtime/core/Text.h"
#include "runtime/core/Time.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"

// Only the authored fields are listed; what changes in play, such as _timerRespawn and
// _pickupIngame, is left out.
DESCRIBE(ControllerPickupsInArea::PickupTypeAndWeight, void, _type, _weight)
DESCRIBE(ControllerPickupsInArea::PickupTracker, void, _types, _transSpawn, _respawn, _timeBeforeReSpawn)
DESCRIBE(ControllerPickupsInArea::PickupsUntracked, void, _types, _locations)
DESCRIBE(ControllerPickupsInArea, Component, _idController, _pickupsUnTracked, _pickupsTracked, _transChestSpawn)

namespace {

ePooledTypeLocal PoolOf(ePickupType type) {
    using enum ePooledTypeLocal;
    switch (type) {
        case ePickupType::CURRENCY_SOFT_GOLD_LAND: return LOCAL_LAND_COIN;
        case ePickupType::CHEST_ISLAND: return LOCAL_CHEST_LAND;
        case ePickupType::CHEST_SEA: return LOCAL_CHEST_SEA;
        case ePickupType::BOOST_HEALTH: return LOCAL_SEA_BOOST_HEALTH;
        case ePickupType::BOOST_SPEED: return LOCAL_SEA_BOOST_SPEED;
        case ePickupType::BOOST_DAMAGE: return LOCAL_SEA_BOOST_DAMAGE;
        // Covers NUM_PICKUPS too, so a choice of nothing ends as no pickup in TakeFromPool.
        default: return INVALID;
    }
}

// In the battle royale there are only power-ups.
bool HasPickups() {
    const eGameModes mode = RunningMatch::_pGameMode();
    return mode != eGameModes::RANKED_MODE && mode != eGameModes::FTUE;
}

// Takes the reference itself and empties it, so the caller's slot is free afterwards. A pickup
// that is no longer in play is only forgotten. One in play is first detached, so that it doesn't
// go back to its pool as a child of the area.
void Return(Ref<PickupBase>& pickup) {
    if (pickup && pickup->_pInPlay()) {
        pickup->transform().SetParent(nullptr);
        pickup->Return();
    }
    pickup = nullptr;
}

}  // namespace

PickupBase* ControllerPickupsInArea::TakeFromPool(ePooledTypeLocal pool) {
    PickupBase* const pickup = pool == ePooledTypeLocal::INVALID ? nullptr : PoolHubLocal::Take<PickupBase>(pool);
    if (!pickup) return nullptr;
    pickup->_pPoolToReturnToLocal(pool);
    // A pooled pickup may still name the area of its last use; TakeChest enters the new one
    // afterwards.
    pickup->_pController(nullptr);
    pickup->Object().SetActive(true);
    return pickup;
}

PickupBase* ControllerPickupsInArea::GetInstanceOfType(ePickupType type) { return TakeFromPool(PoolOf(type)); }

PickupBase* ControllerPickupsInArea::PlaceFreeChest(Vec3 position) {
    PickupBase* const chest = GetInstanceOfType(ePickupType::CHEST_SEA);
    if (chest) {
        chest->SetUp(position, Quat());
        chest->_pPersist(true);
    }
    return chest;
}

// Subtracts the weights from a random share of their sum until nothing is left. With weights 1 and
// 3 and a draw of 2.5, the first leaves 1.5 and the second is chosen. An empty list has the sum 0
// and gives NUM_PICKUPS.
ePickupType ControllerPickupsInArea::ChooseType(const Choice& types) {
    float all = 0;
    for (const PickupTypeAndWeight& type : types) all += type._weight;
    if (all <= 0) return ePickupType::NUM_PICKUPS;
    float left = Random::Float(0, all);
    for (const PickupTypeAndWeight& type : types)
        if ((left -= type._weight) <= 0) return type._type;
    // Rounding can leave a tiny rest after the last weight.
    return types.back()._type;
}

// ---- the whole place ----

ControllerPickupsInArea* ControllerPickupsInArea::Find(int idController) {
    const auto found = std::ranges::find_if(
        _all, [idController](const auto& area) { return area && area->_idController == idController; });
    return found == _all.end() ? nullptr : found->Get();
}

void ControllerPickupsInArea::SetUpForUse() {
    // Drops areas that are gone and this one's earlier entry, so that calling again doesn't list
    // it twice.
    std::erase_if(_all, [this](const auto& area) { return !area || area == this; });
    _all.emplace_back(this);
    const Ref<PoolHubLocal>& pools = PoolHubLocal::_pInstance();
    // An island asks when it is made; once all is ready the match does.
    if (!pools || pools->_pInitialisationState() != InitialisationState::FINISHED) return;
    // A second call starts afresh; otherwise the pickups of the first would stay beside the new
    // ones.
    if (_setUpForUse) ShutDown();
    // Must come before ResetChestPickup, which takes a new chest only when this is set.
    _setUpForUse = true;
    if (!HasPickups()) return;
    if (RunningMatch::_pGameMode() == eGameModes::FREE_MODE) {
        ResetChestPickup();
        ResetUntrackedPickups();
    }
    for (PickupTracker& tracker : _pickupsTracked) Track(tracker);
}

void ControllerPickupsInArea::ShutDown() {
    ReturnUntrackedPickups();
    // Before the chest is returned, because its carrier is found through it.
    ForgetCarrier();
    Return(_pickupChest);
    for (PickupTracker& tracker : _pickupsTracked) Return(tracker._pickupIngame);
    _setUpForUse = false;
}

PickupBase* ControllerPickupsInArea::Place(const Choice& types, const Transform& place, float delay) {
    PickupBase* const pickup = GetInstanceOfType(ChooseType(types));
    if (!pickup) return nullptr;
    // ReturnUntrackedPickups later knows by this parent that the pickup still belongs here.
    pickup->transform().SetParent(&transform());
    pickup->SetUp(place.Position(), place.Rotation(), delay);
    return pickup;
}

void ControllerPickupsInArea::Track(PickupTracker& tracker) {
    Return(tracker._pickupIngame);
    // Restarts even if no pickup can be had, so EachFrame tries again after another full wait.
    tracker._timerRespawn = 0;
    if (tracker._transSpawn) tracker._pickupIngame = Place(tracker._types, *tracker._transSpawn, 0);
}

void ControllerPickupsInArea::EachFrame() {
    // Whoever had the chest has left the match without a word.
    if (_pIsChestCollected() && (!_pickupChest->_pCarrier() || !_pickupChest->_pCarrier()->_pIsInUse()))
        ResetChestPickup();
    for (PickupTracker& tracker : _pickupsTracked) {
        // Emptying the slot is what starts the wait: with a time of 10, the next pickup comes
        // about 10 seconds after this. Without _respawn the place stays empty until the area is
        // set up again.
        if (tracker._pickupIngame && !tracker._pickupIngame->_pInPlay()) tracker._pickupIngame = nullptr;
        if (!_setUpForUse || !HasPickups() || !tracker._respawn || tracker._pickupIngame) continue;
        if ((tracker._timerRespawn += Time::Delta()) >= tracker._timeBeforeReSpawn) Track(tracker);
    }
}

// What has been collected here may lie on another island by now.
void ControllerPickupsInArea::ReturnUntrackedPickups() {
    for (Ref<PickupBase>& pickup : _pickupsUntrackedInPlay)
        if (pickup && pickup->transform().Parent() == &transform()) Return(pickup);
    // Those now under another parent are dropped from the list too, but stay where they are.
    _pickupsUntrackedInPlay.clear();
}

void ControllerPickupsInArea::ResetUntrackedPickups() {
    ReturnUntrackedPickups();
    // The index of the group is also its delay: the first appears at once, the third after 2
    // seconds.
    for (size_t group = 0; group < _pickupsUnTracked.size(); ++group)
        for (const Ref<Transform>& places : _pickupsUnTracked[group]._locations)
            for (const Transform* place : places ? places->Children() : std::vector<Transform*>())
                if (PickupBase* const pickup = Place(_pickupsUnTracked[group]._types, *place, float(group)))
                    _pickupsUntrackedInPlay.emplace_back(pickup);
}

// ---- its chest ----

// It leaves the hands that it was in.
void ControllerPickupsInArea::ForgetCarrier() {
    if (const Ref<ActorLogicBoat> ship = _pickupChest ? _pickupChest->_pCarrier() : nullptr)
        ship->LoseChest(*_pickupChest);
}

// The chest names only the ship that has it. It counts as the pirate's if that ship's hopper names
// the same chest in turn; otherwise the result is null.
const ActorLogicIslandHopper* ControllerPickupsInArea::ChestsPirate() const {
    const ActorLogicBoat* const ship = _pIsChestCollected() ? _pickupChest->_pCarrier().Get() : nullptr;
    const ActorLogicIslandHopper* const pirate =
        ship && ship->_pActorVisBoat() ? ship->_pActorVisBoat()->_pActorHopper() : nullptr;
    return pirate && pirate->_pPickupChest() == _pickupChest ? pirate : nullptr;
}
int ControllerPickupsInArea::_pActorIdCurrentChestOwnerHopper() const {
    return ChestsPirate() ? ChestsPirate()->_pIdActor() : -1;
}
bool ControllerPickupsInArea::_pHasChestOnIsland() const { return HasHopperCollectableChest() || ChestsPirate(); }

std::string ControllerPickupsInArea::ChestState() const {
    if (!_pickupChest || !_pickupChest->_pInPlay()) return "";
    const ActorLogicBoat* const ship = _pickupChest->_pCarrier().Get();
    if (ship) return ship->_pIsInUse() ? Format("{0}:{1};", _idController, ship->_pIdActor()) : "";
    const Vec3 place = _pickupChest->transform().Position();
    if (_pIsChestOnWater()) return Format("{0}@{1:0.0},{2:0.0};", _idController, place.x, place.z);
    if (!_transChestSpawn || SamePoint(place, _transChestSpawn->Position())) return "";
    return Format("{0}_{1:0.0},{2:0.0},{3:0.0};", _idController, place.x, place.y, place.z);
}

void ControllerPickupsInArea::TakeChest(ePickupType type, Vec3 position, Quat rotation) {
    // A chest already held is used again whatever the type asked for, which is why PlaceChest
    // first returns one of another type.
    if (!_pickupChest) _pickupChest = GetInstanceOfType(type);
    if (!_pickupChest) return;
    _pickupChest->_pController(this);
    _pickupChest->Object().SetActive(true);
    _pickupChest->SetUp(position, rotation);
    _pickupChest->_pPersist(true);
}

void ControllerPickupsInArea::ResetChestPickup() {
    // Without a place of its own on land, the area leaves its chest as it is, even one on the
    // water.
    if (!_transChestSpawn) return;
    ForgetCarrier();
    Return(_pickupChest);
    // In an area that is not set up, the old chest goes and no new one comes.
    if (_setUpForUse) TakeChest(ePickupType::CHEST_ISLAND, _transChestSpawn->Position(), _transChestSpawn->Rotation());
}

void ControllerPickupsInArea::PlaceChest(ePickupType type, Vec3 position) {
    ForgetCarrier();
    // A chest of the right type is kept and merely set up at the new position.
    if (_pickupChest && _pickupChest->_pType() != type) Return(_pickupChest);
    TakeChest(type, position, Quat());
}

bool ControllerPickupsInArea::HasHopperCollectableChest() const {
    return _pickupChest && _pickupChest->_pIsLandBased() && !_pickupChest->_pCollected();
}
bool ControllerPickupsInArea::_pIsChestOnWater() const { return _pickupChest && !_pickupChest->_pIsLandBased(); }
bool ControllerPickupsInArea::_pIsChestCollected() const { return _pickupChest && _pickupChest->_pCollected(); }
Ref<Transform> ControllerPickupsInArea::_pTransChest() const {
    return _pickupChest ? &_pickupChest->transform() : nullptr;
}
