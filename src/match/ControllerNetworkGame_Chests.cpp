// Who has which chest. Each island has one: it lies there, is carried, is stowed in a ship or floats, on all machines alike.
#include <algorithm>
#include <cstdio>

#include "match/ControllerNetworkGame.h"
#include "net/NetworkConnectionManager.h"
#include "runtime/core/Time.h"
#include "runtime/rooms/Rooms.h"
#include "ships/ActorDataBoat.h"
#include "ships/pickups/ControllerPickupsInArea.h"

// One string for all chests, each entry closed by a semicolon: "7:1203" is area 7's chest in ship
// 1203, "7@x,z" one afloat, "7_x,y,z" one on land. TellChests writes it and RecallChests reads it,
// so both have to change together.
static constexpr const char* KEY_CHESTS = "SBCH";
// An authored id from 1000 up could coincide with one that SetUpChests gives out.
static constexpr int FIRST_FREE_ID = 1000;  // for areas without an authored one
static constexpr int MOST_FREE_CHESTS = 32;

// Of no island. From the pool it may have come to one, or into a hold, since it was placed.
static bool IsFreeChest(const Ref<PickupBase>& chest) {
    return chest && chest->Object().IsActive() && chest->_pCanBeTaken() && !chest->_pController();
}

// Those of no island are known by where they were placed.
PickupBase* ControllerNetworkGame::ChestToTake(int idPickupArea, Vec3 position) const {
    // An unknown area gives null, which callers must expect.
    if (idPickupArea != -1) {
        const ControllerPickupsInArea* const area = ControllerPickupsInArea::Find(idPickupArea);
        return area ? area->_pChest().Get() : nullptr;
    }
    // The position has to be where the chest was placed, not where it is now. The metre of
    // tolerance also covers the rounding in the room's text.
    for (const Ref<PickupBase>& chest : _pickupsManuallyPlaced)
        if (IsFreeChest(chest) && Distance(chest->_pPlaced(), position) < 1) return chest.Get();
    return nullptr;
}

// ---- taken ----

void ControllerNetworkGame::MessageSend_GameManagersAll_TakeChest(int idPickupArea, int idShip, Vec3 position) {
    // Nothing is taken here before the call has come back through the server, so two ships that
    // reach for one chest are heard in the same order everywhere. Without a net view there is
    // nobody to agree with.
    if (!_pNetView()) return MessageReceive_GameManagerAny_TakeChest(idPickupArea, idShip, position);
    _pNetView()->Call("MessageReceive_GameManagerAny_TakeChest", CallTarget::ALL_VIA_SERVER, true, idPickupArea, idShip,
                      position);
}
void ControllerNetworkGame::MessageReceive_GameManagerAny_TakeChest(int idPickupArea, int idShip, Vec3 position) {
    // If the call is kept, the lambda runs after this method has returned, so it copies its
    // arguments. It then enters here again from the top.
    if (KeepUntilPlay([=, this] { MessageReceive_GameManagerAny_TakeChest(idPickupArea, idShip, position); })) return;
    ActorLogicBoat* const ship = ActorDataBoat::FindActorLogicBoat(idShip);
    PickupBase* const chest = ChestToTake(idPickupArea, position);
    if (ship && chest) chest->TakenBy(*ship);
    // Each change clears this, or TellChests would not write the new state for those who come
    // later.
    _areChestsTold = false;
}

// ---- back on its island ----

void ControllerNetworkGame::CallOthers(const char* name, int idPickupArea, Vec3 position) const {
    // The name picks the receiver by text, so it must match a method that takes exactly an id and
    // a position.
    if (_pNetView()) _pNetView()->Call(name, CallTarget::OTHERS, true, idPickupArea, position);
}

void ControllerNetworkGame::MessageSend_GameManagersOther_ResetChest(int idPickupArea) {
    // A call to OTHERS does not come back to its sender, so the sender has to act for itself.
    MessageReceive_GameManagerAny_ResetChest(idPickupArea);
    if (_pNetView())
        _pNetView()->Call("MessageReceive_GameManagerAny_ResetChest", CallTarget::OTHERS, true, idPickupArea);
}
void ControllerNetworkGame::MessageReceive_GameManagerAny_ResetChest(int idPickupArea) {
    if (KeepUntilPlay([=, this] { MessageReceive_GameManagerAny_ResetChest(idPickupArea); })) return;
    if (ControllerPickupsInArea* const area = ControllerPickupsInArea::Find(idPickupArea)) {
        area->ResetChestPickup();
        area->ResetUntrackedPickups();
    }
    _areChestsTold = false;
}

// ---- dropped ----

void ControllerNetworkGame::MessageSend_GameManagersOther_PlaceSeaChest(int idPickupArea, Vec3 position) {
    MessageReceive_GameManagerAny_PlaceSeaChest(idPickupArea, position);
    CallOthers("MessageReceive_GameManagerAny_PlaceSeaChest", idPickupArea, position);
}
void ControllerNetworkGame::MessageReceive_GameManagerAny_PlaceSeaChest(int idPickupArea, Vec3 position) {
    if (KeepUntilPlay([=, this] { MessageReceive_GameManagerAny_PlaceSeaChest(idPickupArea, position); })) return;
    // Without an island a new chest comes from the pool; with one, the island's own chest is
    // moved.
    if (idPickupArea == -1) {
        // The room's text has two decimals: 12.346 comes back as 12.35, still the same chest. One
        // half a metre away is another and gets placed.
        constexpr float Same = 0.1f;  // metres: who has just come hears of it twice
        if (const PickupBase* const chest = ChestToTake(-1, position);
            chest && Distance(chest->_pPlaced(), position) < Same)
            return;
        // Entries out of play go first, so that the list does not grow through the whole match.
        std::erase_if(_pickupsManuallyPlaced,
                      [](const Ref<PickupBase>& chest) { return !chest || !chest->_pInPlay(); });
        // With 32 lying free, the 33rd sends one back before it is placed. Those that can't be
        // taken at the moment do not count.
        if (std::ranges::count_if(_pickupsManuallyPlaced, &IsFreeChest) >= MOST_FREE_CHESTS) {
            // New chests are added at the back, so the first free one is the oldest. The count
            // above guarantees that there is one.
            const auto oldest = std::ranges::find_if(_pickupsManuallyPlaced, &IsFreeChest);
            (*oldest)->Return();
            // The pool may hand the same chest out again, and it would then stand in the list
            // twice.
            _pickupsManuallyPlaced.erase(oldest);
        }
        if (PickupBase* const chest = ControllerPickupsInArea::PlaceFreeChest(position))
            _pickupsManuallyPlaced.emplace_back(chest);
    } else if (ControllerPickupsInArea* const area = ControllerPickupsInArea::Find(idPickupArea))
        area->PlaceSeaChest(position);
    _areChestsTold = false;
}

void ControllerNetworkGame::MessageSend_GameManagersOther_PlaceLandChest(int idPickupArea, Vec3 position) {
    MessageReceive_GameManagerAny_PlaceLandChest(idPickupArea, position);
    CallOthers("MessageReceive_GameManagerAny_PlaceLandChest", idPickupArea, position);
}
void ControllerNetworkGame::MessageReceive_GameManagerAny_PlaceLandChest(int idPickupArea, Vec3 position) {
    if (KeepUntilPlay([=, this] { MessageReceive_GameManagerAny_PlaceLandChest(idPickupArea, position); })) return;
    if (ControllerPickupsInArea* const area = ControllerPickupsInArea::Find(idPickupArea))
        area->PlaceLandChest(position);
    _areChestsTold = false;
}

// ---- for those who come late ----

// Anybody's call leads here. Who calls often must not make the host say more than the server puts up with.
void ControllerNetworkGame::TellChests() {
    constexpr double Apart = 1;  // seconds
    // If a chest is told at 10.0 and another moves at 10.3, calls before 11.0 write nothing, but
    // the flag stays cleared. The first call after that tells the whole state, so this has to be
    // called again and again.
    if (_areChestsTold || Time::Now() < _chestsToldAt + Apart) return;
    _areChestsTold = true;
    _chestsToldAt = Time::Now();
    std::string chests;
    for (const Ref<ControllerPickupsInArea>& area : ControllerPickupsInArea::_pAll())
        if (area) chests += area->ChestState();
    for (const Ref<PickupBase>& chest : _pickupsManuallyPlaced)
        if (IsFreeChest(chest)) chests += Format("-1@{0:0.00},{1:0.00};", chest->_pPlaced().x, chest->_pPlaced().z);
    NetworkConnectionManager::WriteRoomProperty(KEY_CHESTS, chests);
}

void ControllerNetworkGame::SetUpChests() {
    int freeId = FIRST_FREE_ID;  // all machines find the areas in the scene's order
    for (ControllerPickupsInArea* area : SceneObject::FindAll<ControllerPickupsInArea>(true)) {
        // Messages name an area by its id alone, so it must be the same on all machines: areas
        // with -1, 7 and -1 become 1000, 7 and 1001.
        if (area->_pIdController() == -1) area->_pIdController(freeId++);
        area->SetUpForUse();
    }
}

void ControllerNetworkGame::RecallChests() {
    const std::string* const chests = Rooms::Properties().Find<std::string>(KEY_CHESTS);
    // Nothing has been told yet, so the chests stay as SetUpChests left them.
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
        // sscanf also reads "nan" and "inf" as numbers, hence IsFinite. Going through the receiver
        // brings its test for a chest that is there already.
        if (floats && place.IsFinite()) MessageReceive_GameManagerAny_PlaceSeaChest(idArea, place);
        if (area && lies && place.IsFinite()) area->PlaceLandChest(place);
        // If the ship is not found, the chest stays on its island.
        if (area && ship && area->_pChest()) area->_pChest()->TakenBy(*ship);
    }
}
