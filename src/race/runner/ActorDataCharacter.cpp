/*
 * Keeps the registry of runners and the flags of each one. OnCreation enters the runner found on
 * the same object and OnDestruction takes him out, so the static searches cover the runners
 * between those two calls. A flag set through SetFlagCharacter is also registered with the
 * messages component as changed data.
 */
#include "race/runner/ActorDataCharacter.h"

#include "race/runner/ActorLogicCharacter.h"
#include "race/runner/ActorMessagesCharacter.h"
#include "race/runner/ActorVisualCharacter.h"

DESCRIBE(ActorDataCharacter, ActorDataProject, _jumpUpSpeed, _jumpHeightMin, _jumpHeightMax, _gravityUp, _gravityDown)

ActorCharacterInRange::ActorCharacterInRange(ActorLogicCharacter* runner, float dist, Vec3 dirFromPosToThis,
                                             eBoatSides sideOfBoat)
    : ActorProjectInRange(runner, dist, dirFromPosToThis, sideOfBoat), _actorLogicCharacter(runner) {}

ActorLogicCharacter* ActorDataCharacter::FindActorLogicCharacter(int idActor) {
    return _actorLogicCharacters.Find(idActor);
}
ActorLogicCharacter* ActorDataCharacter::FindLocalPlayerCharacterLogic() {
    // The registry also holds runners in their pool, so he must be in use as well as the player.
    return _actorLogicCharacters.Find(
        [](const ActorLogicCharacter& runner) { return runner._pIsInUse() && runner._pIsPlayer(); });
}
ActorVisualCharacter* ActorDataCharacter::FindLocalPlayerCharacterVisual() {
    const ActorLogicCharacter* const runner = FindLocalPlayerCharacterLogic();
    return runner ? runner->_pActorVisCharacter() : nullptr;
}

std::optional<ActorCharacterInRange> ActorDataCharacter::GetNearestCharacterToPos(
    Vec3 pos, std::initializer_list<int> exclusions) {
    // The condition accepts every runner, so on this side only the exclusions narrow the search.
    return _actorLogicCharacters.FindNearest(pos, exclusions, [](const ActorLogicCharacter&) { return true; });
}
std::vector<ActorCharacterInRange> ActorDataCharacter::GetAllCharactersWithinRange(
    Vec3 pos, float range, bool flatRange, std::initializer_list<int> exclusions) {
    return _actorLogicCharacters.FindWithinRange(pos, range, flatRange, exclusions);
}

void ActorDataCharacter::SetFlagCharacter(eCharacterFlags flag, bool set) {
    Switch(_flagsCharacter, int(flag), set);
    // Registered even if the bit already had that value; without a messages component the flag
    // changes on this machine only.
    if (_actorMsgBase) _actorMsgBase->RegisterSyncableDataChange(int(eSyncDataCharacter::DATA_FLAGS), false);
}
void ActorDataCharacter::ClearFlags() {
    ActorDataProject::ClearFlags();
    // Unlike SetFlagCharacter, this registers no change of the character flags.
    _flagsCharacter = 0;
}

void ActorDataCharacter::OnCreation() {
    ActorDataProject::OnCreation();
    // Kept in a member, so that OnDestruction removes the same runner that was added here.
    _actorLogicCharacter = Object().Get<ActorLogicCharacter>();
    _actorLogicCharacters.Add(_actorLogicCharacter);
}
void ActorDataCharacter::OnDestruction() {
    ActorDataProject::OnDestruction();
    _actorLogicCharacters.Remove(_actorLogicCharacter);
}
