/*
 * Keeps one list shared by all pirates, which the static searches go through, and the flags of
 * this one. A pirate enters the list as he is created and leaves it as he is destroyed, whether he
 * is ashore or not. A change through the flag setters is registered with the messages of his ship,
 * which are reached through his logic actor; toggling his island flags, or writing them as a
 * whole, registers nothing.
 */
#include "islands/hopper/ActorDataIslandHopper.h"

#include "islands/hopper/ActorLogicIslandHopper.h"
#include "islands/hopper/ActorVisualIslandHopper.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/ActorVisualBoat.h"

DESCRIBE(ActorDataIslandHopper, ActorDataProject, _jumpForce, _jumpForceHold, _jumpMaxTime, _angVelOrientDeg,
         _frictionNormal, _frictionIce, _gravityUp, _gravityDown)

ActorIslandHopperInRange::ActorIslandHopperInRange(ActorLogicIslandHopper* hopper, float dist, Vec3 dirFromPosToThis,
                                                   eBoatSides sideOfBoat)
    : ActorProjectInRange(hopper, dist, dirFromPosToThis, sideOfBoat), _actorLogicIslandHopper(hopper) {}

// ---- all of them ----

ActorLogicIslandHopper* ActorDataIslandHopper::FindActorLogicIslandHopper(int idActor) {
    return _actorLogicIslandHoppers.Find(idActor);
}
ActorLogicIslandHopper* ActorDataIslandHopper::FindLocalPlayerIslandHopperLogic() {
    // Both are asked: aboard, the player's pirate is still in the list but not in use.
    return _actorLogicIslandHoppers.Find(
        [](const ActorLogicIslandHopper& hopper) { return hopper._pIsInUse() && hopper._pIsPlayer(); });
}
ActorVisualIslandHopper* ActorDataIslandHopper::FindLocalPlayerIslandHopperVisual() {
    const ActorLogicIslandHopper* const hopper = FindLocalPlayerIslandHopperLogic();
    return hopper ? hopper->_pActorVisIslandHopper() : nullptr;
}
std::optional<ActorIslandHopperInRange> ActorDataIslandHopper::GetNearestIslandHopperToPos(
    Vec3 pos, std::initializer_list<int> exclusions) {
    return _actorLogicIslandHoppers.FindNearest(pos, exclusions, [](const ActorLogicIslandHopper&) { return true; });
}
std::vector<ActorIslandHopperInRange> ActorDataIslandHopper::GetAllIslandHoppersWithinRange(
    Vec3 pos, float range, bool flatRange, std::initializer_list<int> exclusions) {
    return _actorLogicIslandHoppers.FindWithinRange(pos, range, flatRange, exclusions);
}

void ActorDataIslandHopper::OnCreation() {
    ActorDataProject::OnCreation();
    _actorLogicIslandHopper = Object().Get<ActorLogicIslandHopper>();
    _actorLogicIslandHoppers.Add(_actorLogicIslandHopper);
}
void ActorDataIslandHopper::OnDestruction() {
    // Takes out the same reference that OnCreation put in; otherwise the searches would still come
    // upon him.
    _actorLogicIslandHoppers.Remove(_actorLogicIslandHopper);
    ActorDataProject::OnDestruction();
}

// ---- this one ----

ActorMessagesBoat* ActorDataIslandHopper::Messages() const {
    // Without a ship there is nobody to tell, and a flag then changes on this machine alone.
    const ActorVisualBoat* const ship = _actorLogicIslandHopper ? _actorLogicIslandHopper->_pActorBoatOwner() : nullptr;
    return ship ? ship->_pActorMsgsBoat() : nullptr;
}
UserData* ActorDataIslandHopper::_pUserData() const {
    const ActorVisualBoat* const ship = _actorLogicIslandHopper ? _actorLogicIslandHopper->_pActorBoatOwner() : nullptr;
    return ship && ship->_pActorDataBoat() ? ship->_pActorDataBoat()->_pUserData() : nullptr;
}

void ActorDataIslandHopper::SetFlagIslandHopper(eIslandHopperFlags flag, bool set) {
    // The flag is itself the bit, not its index: HAS_CHEST (4) and ON_ICE (8) together make 12.
    Switch(_flagsIslandHopper, int(flag), set);
    if (auto* const messages = Messages())
        messages->RegisterSyncableDataChange(int(eSyncDataBoat::HOPPER_FLAGS), false);
}
void ActorDataIslandHopper::SetFlag(eFlagsActorBase flag, bool set) {
    ActorDataProject::SetFlag(flag, set);
    // The base flags have a key of their own, apart from that of the island flags.
    if (auto* const messages = Messages())
        messages->RegisterSyncableDataChange(int(eSyncDataBoat::HOPPER_FLAGS_BASE), false);
}
void ActorDataIslandHopper::ClearFlags() {
    ActorDataProject::ClearFlags();
    _flagsIslandHopper = 0;
}
