/*
 * Fills pools of room objects from the host and keeps the hooks of the machines in step by
 * messages. The host creates the objects, announces the actors among them and, at the end of its
 * list, tells that the filling is over. A hook is added when its message arrives, on the host as
 * well, and the last message opens the pools for requests. Handing out is the host's decision: it
 * takes the object down at once, and the release message does so elsewhere and then switches it
 * on. Objects are matched by view id through RoomObjects, so they must be registered there before
 * their creation message is handled.
 */
#include "net/pools/PoolHubNetwork.h"

#include "actors/ActorMessagesBase.h"
#include "net/NetworkConnectionManager.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"

DESCRIBE(PoolInstantiationRequestNetwork, void, _type, _objectTemplateNames, _isActor, _numberToStore)
DESCRIBE(PoolHubNetwork, NetBehaviourTovak, _instantiateOnFailedRequest, _objectsToInstantiate, _objectsOfThisArena,
         MessageReceive_PoolHost_InformOfPooledObjectCreation, MessageReceive_PoolHost_InitialisationFinished,
         MessageReceive_PoolHost_InformOfPoolRelease, MessageReceive_PoolHost_ReturnPooledActor)

namespace {

std::nullptr_t Warn(const std::string& text) {
    Log::Warning("POOL HUB NETWORK - " + text);
    return nullptr;
}

std::unordered_map<int, Ref<SceneObject>>& RoomObjects() {
    // Never deleted, so objects that unregister while the program shuts down still find the map.
    static auto& objects = *new std::unordered_map<int, Ref<SceneObject>>();
    return objects;
}

}  // namespace

// ---- what the room's objects are known by ----

void IRoomInstantiatedObject::RegisterRoomObject() {
    const auto& part = dynamic_cast<const NetBehaviourTovak&>(*this);
    if (!part._pNetView()) return;
    Ref<SceneObject>& known = RoomObjects()[part._pNetView()->Id()];
    // The first object under a view id keeps the place as long as it exists; after that the next
    // to register takes it over.
    if (!known) known = part.Object();
}

void IRoomInstantiatedObject::UnRegisterRoomObject() {
    const SceneObject& object = dynamic_cast<const NetBehaviourTovak&>(*this).Object();
    // Searched by object and not by view id, so this works even when the view is no longer there.
    std::erase_if(RoomObjects(), [&](const auto& known) { return known.second == &object; });
}

SceneObject* RoomInstantiatedObjectRefs::GetRoomInstantiatedObject(int viewId) {
    const auto found = RoomObjects().find(viewId);
    return found == RoomObjects().end() ? nullptr : found->second.Get();
}

// ---- filling the pools, by the host ----

void PoolHubNetwork::OnCreation() {
    ControllerBase::OnCreation();
    // The arena's own entries come last, so the others are filled first.
    _objectsToInstantiate.insert(_objectsToInstantiate.end(), _objectsOfThisArena.begin(), _objectsOfThisArena.end());
}

// On a machine that is not the host this is asked again each frame, until the pools are there or it has become the host.
void PoolHubNetwork::OnStartInitialising() {
    if (_pInstance() != this) {
        _initialisationState = InitialisationState::FINISHED;
        return;
    }
    if (_pFinishedInit() || !NetworkConnectionManager::_pIsMaster()) return;
    Log::Info("POOL HUB NETWORK - Starting Initialisation of network pool");
    _initialisationState = InitialisationState::INITIALISING;
    // An empty list is not finished here: MakeNext finds its end at once and tells the other
    // machines too.
    if (_objectsToInstantiate.empty()) Warn("No objects to instantiate define, pool will be empty");
}

// Spread over time, not over frames: where these are long nobody waits longer for the battle.
InitialisationState PoolHubNetwork::OnUpdateInitialising() {
    constexpr float secondsEach = 0.005f;
    constexpr int most = 16;
    // A frame of 1/60 s gives 3 steps and one of 0.1 s gives 16 instead of 20; a frame shorter
    // than 5 ms still gives 1.
    const int steps = std::clamp(int(Time::UnscaledDelta() / secondsEach), 1, most);
    const auto isAtWork = [this] {
        // Asked again before each step. The state turns to finished only when the message comes
        // back, so _initDoneBroadcasted keeps the host from sending it again meanwhile.
        return !_pFinishedInit() && !_initDoneBroadcasted && NetworkConnectionManager::_pIsMaster();
    };
    for (int i = 0; i < steps && isAtWork(); ++i) MakeNext();
    return _initialisationState;
}

void PoolHubNetwork::MakeNext() {
    if (_initListIndex >= _objectsToInstantiate.size()) {
        Log::Info("POOL HUB NETWORK - INIT FINISHED");
        return MessageSend_PoolsAll_InitialisaitonFinished();
    }
    Request& request = _objectsToInstantiate[_initListIndex];
    if (request._objectTemplateNames.empty()) Warn("Init List has no object Set: " + ToText(_initListIndex));
    else if (request._numberToStore > 0 && Instantiate(request) != Outcome::UNFIT) {
        // NOT_POOLED counts as made as well, so a failed creation is not repeated for ever. After
        // UNFIT the rest of the entry is dropped, as the code goes on to the next one.
        --request._numberToStore;
        return;
    }
    ++_initListIndex;
}

// ON_ITS_WAY means announced but not yet in a pool: the hook comes with the message. The names
// must not be empty, which both callers check.
PoolHubNetwork::Outcome PoolHubNetwork::Instantiate(const Request& request) {
    const auto& names = request._objectTemplateNames;
    const std::string& name = names[size_t(Random::Int(0, int(names.size())))];
    SceneObject* const object = Rooms::CreateRoomObject(name, {0, 1, 0}, {});
    if (!object) return Outcome::NOT_POOLED;
    object->SetActive(false);
    const auto refuse = [&](const std::string& lack) {
        // It was created for the whole room, so it has to be taken away through Rooms as well.
        Rooms::DestroyRoomObject(*object);
        Warn("Object to pool has no " + lack + ", ignoring: " + name);
        return Outcome::UNFIT;
    };
    if (!object->Get<IRoomInstantiatedObject>()) return refuse("IRoomInstantiatedObject");
    // Without an announcement no machine adds a hook, so such an object can't be requested from
    // the pool.
    if (!request._isActor) return Outcome::NOT_POOLED;
    if (!object->Get<ActorMessagesBase>()) return refuse("actor messages compohnent");
    if (_pNetView())
        _pNetView()->Call("MessageReceive_PoolHost_InformOfPooledObjectCreation", CallTarget::ALL_BUFFERED_VIA_SERVER,
                          true, object->Get<NetView>()->Id(), name, request._type, request._isActor);
    return Outcome::ON_ITS_WAY;
}

void PoolHubNetwork::MessageSend_PoolsAll_InitialisaitonFinished() {
    if (!_pNetView()) return;
    _pNetView()->Call("MessageReceive_PoolHost_InitialisationFinished", CallTarget::ALL_BUFFERED_VIA_SERVER, true);
    _initDoneBroadcasted = true;
}

// ---- on all machines ----

void PoolHubNetwork::MessageReceive_PoolHost_InformOfPooledObjectCreation(int viewId, const std::string& templateName,
                                                                          int type, bool /*isActor*/) {
    SceneObject* const object = RoomInstantiatedObjectRefs::GetRoomInstantiatedObject(viewId);
    if (!object)
        return Log::Error(Format("POOL HUB NETWORK - no room object {0} with the view {1}", templateName, viewId));
    // The view id is the hook's id here, because the later messages name the object by it. Making
    // the hook also hangs the object up on this machine.
    _poolObjectHooks.Add(type, {viewId, "HookNtw_" + templateName, *object, Object(), true});
    // The type may grow again from now on.
    std::erase(_onTheFlyInstantiationPending, ePooledTypeNetwork(type));
    if (NetworkConnectionManager::_pIsMaster()) return;  // it has counted already
    // Should this machine become the host, it goes on from here.
    const auto request = std::ranges::find_if(_objectsToInstantiate, [&](const Request& entry) {
        return entry._type == ePooledTypeNetwork(type) && entry._numberToStore > 0;
    });
    // If an entry began with 3 and one creation was announced, 2 are left here, and a new host
    // makes just those.
    if (request != _objectsToInstantiate.end()) --request->_numberToStore;
}

void PoolHubNetwork::MessageReceive_PoolHost_InitialisationFinished() {
    _initialisationState = InitialisationState::FINISHED;
}

void PoolHubNetwork::MessageReceive_PoolHost_InformOfPoolRelease(int viewId, int type, bool initialise) {
    PoolHook* const hook = _pFinishedInit() ? _poolObjectHooks.Find(viewId, type) : nullptr;
    if (!hook) return;
    // The host took it down in RequestPooledObject. Doing so again would count the use twice and
    // could initialise the actor a second time.
    if (!NetworkConnectionManager::_pIsMaster()) hook->TakeDown(initialise);
    // On the host too the object is switched on only here, so the caller can place it after the
    // request while it is still inactive.
    hook->Release();
}

void PoolHubNetwork::MessageReceive_PoolHost_ReturnPooledActor(int viewId, int type) {
    PoolHook* const hook = _pFinishedInit() ? _poolObjectHooks.Find(viewId, type) : nullptr;
    if (hook) hook->HangUp();
}

// ---- handing out, by the host ----

SceneObject* PoolHubNetwork::RequestPooledObject(ePooledTypeNetwork type, bool initialise) {
    // With one machine choosing, two requests can't be given the same object.
    if (!NetworkConnectionManager::_pIsMaster())
        return Warn("requesting from pool on non-host machine, should not happen");
    if (!_pFinishedInit()) return Warn("request for object instance from pool before pool is set up");
    if (!_poolObjectHooks.Has(int(type))) return Warn("request for object that is not pooled: " + ToText(type));
    PoolHook* const hook = _poolObjectHooks.FindFree(int(type));
    if (!hook) {
        // Unlike in the local hub, growing doesn't serve this request: the new object is free only
        // after its message has arrived, so the caller gets none and has to ask again.
        if (_instantiateOnFailedRequest) AddInstanceOnTheFly(type);
        return nullptr;
    }
    SceneObject* const object = hook->TakeDown(initialise);
    if (_pNetView())
        _pNetView()->Call("MessageReceive_PoolHost_InformOfPoolRelease", CallTarget::ALL_BUFFERED_VIA_SERVER, true,
                          hook->_pId(), type, initialise);
    return object;
}

void PoolHubNetwork::AddInstanceOnTheFly(ePooledTypeNetwork type) {
    // One at a time for each type, or repeated requests would create an object each until the
    // first message is back.
    if (std::ranges::count(_onTheFlyInstantiationPending, type)) return;
    const auto request = std::ranges::find_if(_objectsToInstantiate, [type](const Request& entry) {
        return entry._type == type && !entry._objectTemplateNames.empty();
    });
    if (request == _objectsToInstantiate.end()) {
        Warn("initial request for type not found, cant make new instance.");
        return;
    }
    _onTheFlyInstantiationPending.push_back(type);
    // No message will come for this one to clear the mark, so it is cleared here and a later
    // request may try again.
    if (Instantiate(*request) != Outcome::ON_ITS_WAY) std::erase(_onTheFlyInstantiationPending, type);
}

// Nothing is hung up yet: on each machine the object counts as in use until the message is handled
// there. The caller needn't be the host.
void PoolHubNetwork::MessageSend_PoolsAll_ReturnPooledActor(int viewId, ePooledTypeNetwork type) {
    if (_pNetView())
        _pNetView()->Call("MessageReceive_PoolHost_ReturnPooledActor", CallTarget::ALL_BUFFERED_VIA_SERVER, true,
                          viewId, type);
}
