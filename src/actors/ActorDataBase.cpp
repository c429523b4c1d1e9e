/*
 * Keeps the table from id to actor, and makes, finds and removes actors through it. OnCreation
 * settles the id and enters the actor, OnDestruction takes it out, and both mark the id list stale
 * so that it is rebuilt at the next request. Flags travel two ways: SetFlag reports a change to
 * the network part, while _pFlagsBase takes over a whole value and hands the alive bit to the
 * logic part.
 */
#include "actors/ActorDataBase.h"

#include "actors/ActorLogicBase.h"
#include "actors/ActorMessagesBase.h"
#include "net/NetworkConnectionManager.h"
#include "runtime/core/Log.h"
#include "runtime/core/Resources.h"
#include "runtime/core/SceneObject.h"
#include "runtime/rooms/Rooms.h"

DESCRIBE(ActorDataBase, DataBlueprints::DataBlueprintBehaviour, _networkedActor, _healthMaxBase, _speedMoveMax,
         _acceleration, _deceleration, _angVelDeg, _moveSystType, State(_idActor), State(_flags))

// ---- all actors ----

ActorLogicBase* ActorDataBase::FindActor(int idActor) {
    const auto found = _actorsDict.find(idActor);
    return found == _actorsDict.end() ? nullptr : found->second.Get();
}

// The vector is shared and refilled in place: copy it before a loop that may add or remove actors
// and ask for the ids again.
const std::vector<int>& ActorDataBase::_pActorIds() {
    if (std::exchange(_actorListDirty, false)) {
        _actorsIds.clear();
        for (const auto& [id, actor] : _actorsDict) _actorsIds.push_back(id);
    }
    return _actorsIds;
}

ActorLogicBase* ActorDataBase::CreateActor(const std::string& templateName, Vec3 position, Quat rotation,
                                           const DataBlueprint* blueprint) {
    if (templateName.empty()) return nullptr;
    return CreateActor(Resources::Load<SceneObject>(templateName), position, rotation, blueprint);
}

ActorLogicBase* ActorDataBase::CreateActor(SceneObject* actorTemplate, Vec3 position, Quat rotation,
                                           const DataBlueprint* blueprint) {
    if (!actorTemplate || !actorTemplate->Get<ActorLogicBase>()) return nullptr;
    // It wakes when it is taken out: its first hooks find the blueprint in force, and who is copied notices nothing.
    static Ref<SceneObject> cradle;
    if (!cradle) cradle = SceneObject::Create("Cradle");
    cradle->SetActive(false);
    SceneObject* const made = Clone(actorTemplate, position, rotation, cradle.Get());
    if (!made) return nullptr;
    // Must come before the clone leaves the inactive cradle, because OnCreation applies a
    // blueprint only if it is already there.
    if (blueprint)
        if (auto* data = made->Get<ActorDataBase>()) data->_pBlueprint(blueprint);
    made->transform().SetParent(nullptr);
    made->SetActive(true);
    return made->Get<ActorLogicBase>();
}

// A networked actor goes only by the word of one machine: the host for a scene-owned one, the
// owner otherwise. Elsewhere the call does nothing.
void ActorDataBase::DestroyActor(int idActor) {
    const ActorLogicBase* const actor = FindActor(idActor);
    if (!actor || !actor->_pActorData()) return;
    if (!actor->_pActorData()->_networkedActor) return Destroy(actor->Object());
    const ActorMessagesBase* const messages = actor->_pActorMessages();
    const bool isRooms = messages && messages->_pIsSceneOwnedObject();
    if (isRooms ? actor->_pIsOnHostMachine() : actor->_pIsLocalActor()) Rooms::DestroyRoomObject(actor->Object());
}

// ---- this one ----

void ActorDataBase::_pFlagsBase(int value) {
    // From another machine, 3 (in use and alive) makes the logic part alive and 1 makes it dead; 2
    // leaves it alone, as the alive bit counts only together with IN_USE.
    _flags = value;
    // Should this machine take the actor over, it goes on as it is.
    if (_actorLogicBase && !_actorLogicBase->_pIsLocalActor() && CheckFlag(eFlagsActorBase::IN_USE))
        _actorLogicBase->_pIsAlive(CheckFlag(eFlagsActorBase::IS_ALIVE));
}

void ActorDataBase::SetFlag(eFlagsActorBase flag, bool set) {
    if (CheckFlag(flag) != set) ToggleFlag(flag);
    // Reported even when the bit already had the wanted value.
    if (_actorMsgBase) _actorMsgBase->RegisterSyncableDataChange(int(eSyncDataBase::DATA_FLAGS), false);
}

void ActorDataBase::OnCreation() {
    // Reset before the blueprint is applied, or its values would be wiped again.
    _healthMaxBase = -1;
    _moveSystType.clear();
    if (_pHasBlueprintBehaviourInitialised()) InitialiseBlueprintBehaviour();  // given before the object became active
    DataBlueprintBehaviour::OnCreation();
    _actorLogicBase = Object().Get<ActorLogicBase>();
    _actorMsgBase = Object().Get<ActorMessagesBase>();

    // A network id replaces whatever was there; otherwise an id already set stays, and -1 draws
    // the next number: 1001, then 1002.
    if (_networkedActor && _actorMsgBase && NetworkConnectionManager::_pProjectHasMpSupport())
        _idActor = _actorMsgBase->_pIdNetwork();
    else if (_idActor == -1) _idActor = _nextIdActor++;

    // Indexing adds an empty entry for a new id. If the id is taken, the newer actor replaces the
    // older one.
    Ref<ActorLogicBase>& holder = _actorsDict[_idActor];
    if (holder) Log::Warning("Two actors have the id " + ToText(_idActor), this);
    holder = _actorLogicBase;
    _actorListDirty = true;
}

void ActorDataBase::OnDestruction() {
    // A newer actor may hold the id by now.
    const auto found = _actorsDict.find(_idActor);
    if (found != _actorsDict.end() && found->second == _actorLogicBase) {
        _actorsDict.erase(found);
        _actorListDirty = true;
    }
    _idActor = -1;
}
