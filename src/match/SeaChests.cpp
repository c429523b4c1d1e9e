#include "match/SeaChests.h"

#include <algorithm>
#include <cstdio>

#include "net/NetworkConnectionManager.h"
#include "runtime/core/Time.h"
#include "runtime/rooms/Rooms.h"
#include "ships/ActorDataBoat.h"
#include "ships/pickups/ControllerPickupsInArea.h"

namespace {

constexpr const char* KEY_CHESTS = "SBCH";
constexpr int FIRST_FREE_ID = 1000;  // for areas without an authored one

// From the pool it may have come to an island, or into a hold, since it was placed.
bool IsFreeChest(const Ref<PickupBase>& chest) {
    return chest && chest->Object().IsActive() && chest->_pCanBeTaken() && !chest->_pController();
}

}  // namespace

void SeaChests::SetUp() {
    int freeId = FIRST_FREE_ID;  // all machines find the areas in the scene's order
    for (ControllerPickupsInArea* area : SceneObject::FindAll<ControllerPickupsInArea>(true)) {
        if (area->_pIdController() == -1) area->_pIdController(freeId++);
        area->SetUpForUse();
    }
}

void SeaChests::PutAway() {
    for (const Ref<PickupBase>& chest : _pickupsManuallyPlaced)
        if (chest && chest->_pInPlay()) chest->Return();
}

PickupBase* SeaChests::Find(int idPickupArea, Vec3 position) const {
    if (idPickupArea != -1) {
        const ControllerPickupsInArea* const area = ControllerPickupsInArea::Find(idPickupArea);
        return area ? area->_pChest().Get() : nullptr;
    }
    for (const Ref<PickupBase>& chest : _pickupsManuallyPlaced)
        if (IsFreeChest(chest) && Distance(chest->_pPlaced(), position) < 1) return chest.Get();
    return nullptr;
}

// Anybody can let chests rain on a ship. Who asked for all would say more than the server puts up with.
bool SeaChests::MayAsk() {
    constexpr double Apart = 0.2, Ahead = 8;  // seconds: 40 at once
    if (_askedUntil > Time::Now() + Ahead) return false;
    _askedUntil = std::max(_askedUntil, Time::Now()) + Apart;
    return true;
}

// ---- from hand to hand ----

void SeaChests::Take(int idPickupArea, int idShip, Vec3 position) {
    ActorLogicBoat* const ship = ActorDataBoat::FindActorLogicBoat(idShip);
    PickupBase* const chest = Find(idPickupArea, position);
    if (ship && chest) chest->TakenBy(*ship);
    TellAgain();
}

void SeaChests::PutBack(int idPickupArea) {
    if (ControllerPickupsInArea* const area = ControllerPickupsInArea::Find(idPickupArea)) {
        area->ResetChestPickup();
        area->ResetUntrackedPickups();
    }
    TellAgain();
}

void SeaChests::PlaceAtSea(int idPickupArea, Vec3 position) {
    constexpr float Same = 0.1f;  // metres: who has just come hears of it twice
    const PickupBase* const known = idPickupArea == -1 ? Find(-1, position) : nullptr;
    if (known && Distance(known->_pPlaced(), position) < Same) return;
    if (idPickupArea == -1) PlaceFree(position);
    else if (ControllerPickupsInArea* const area = ControllerPickupsInArea::Find(idPickupArea))
        area->PlaceSeaChest(position);
    TellAgain();
}

void SeaChests::PlaceFree(Vec3 position) {
    std::erase_if(_pickupsManuallyPlaced, [](const Ref<PickupBase>& chest) { return !chest || !chest->_pInPlay(); });
    if (std::ranges::count_if(_pickupsManuallyPlaced, &IsFreeChest) >= ControllerPickupsInArea::MOST_FREE_CHESTS) {
        const auto oldest = std::ranges::find_if(_pickupsManuallyPlaced, &IsFreeChest);
        (*oldest)->Return();
        _pickupsManuallyPlaced.erase(oldest);
    }
    if (PickupBase* const chest = ControllerPickupsInArea::PlaceFreeChest(position))
        _pickupsManuallyPlaced.emplace_back(chest);
}

void SeaChests::PlaceOnLand(int idPickupArea, Vec3 position) {
    if (ControllerPickupsInArea* const area = ControllerPickupsInArea::Find(idPickupArea))
        area->PlaceLandChest(position);
    TellAgain();
}

// ---- for those who come late ----

// Anybody's call leads here. Who calls often must not make the host say more than the server puts up with.
void SeaChests::Tell() {
    constexpr double Apart = 1;  // seconds
    if (_areTold || Time::Now() < _toldAt + Apart) return;
    _areTold = true;
    _toldAt = Time::Now();
    std::string chests;
    for (const Ref<ControllerPickupsInArea>& area : ControllerPickupsInArea::_pAll())
        if (area) chests += area->ChestState();
    for (const Ref<PickupBase>& chest : _pickupsManuallyPlaced)
        if (IsFreeChest(chest)) chests += Format("-1@{0:0.00},{1:0.00};", chest->_pPlaced().x, chest->_pPlaced().z);
    NetworkConnectionManager::WriteRoomProperty(KEY_CHESTS, chests);
}

void SeaChests::Recall() {
    const std::string* const chests = Rooms::Properties().Find<std::string>(KEY_CHESTS);
    if (!chests) return;
    for (const std::string& chest : Split(*chests, ';')) {
        int idArea = -1, idShip = -1;
        Vec3 place;
        const bool isCarried = std::sscanf(chest.c_str(), "%d:%d", &idArea, &idShip) == 2;
        const bool floats = !isCarried && std::sscanf(chest.c_str(), "%d@%f,%f", &idArea, &place.x, &place.z) == 3;
        const bool lies = !isCarried && !floats &&
                          std::sscanf(chest.c_str(), "%d_%f,%f,%f", &idArea, &place.x, &place.y, &place.z) == 4;
        ControllerPickupsInArea* const area = ControllerPickupsInArea::Find(idArea);
        ActorLogicBoat* const ship = isCarried ? ActorDataBoat::FindActorLogicBoat(idShip) : nullptr;
        if (floats && place.IsFinite()) PlaceAtSea(idArea, place);
        if (area && lies && place.IsFinite()) area->PlaceLandChest(place);
        if (area && ship && area->_pChest()) area->_pChest()->TakenBy(*ship);
    }
}
