// Ships and other actors that all machines of a room share. The host makes them ahead and hands them out; the others,
// and those who come late, follow its calls in their order.
#pragma once

#include "engine/core/ControllerBase.h"
#include "engine/core/InitialisationProxy.h"
#include "net/NetBehaviourTovak.h"
#include "net/pools/PoolHook.h"
#include "progression/ePooledTypeNetwork.h"

// Implemented by the network part (a NetBehaviourTovak) of what the host makes for the room. It calls the first at its
// creation and the second at its destruction; meanwhile the object is found by the number of its view.
class IRoomInstantiatedObject {
public:
    virtual ~IRoomInstantiatedObject() = default;
    void RegisterRoomObject();
    void UnRegisterRoomObject();
};

struct RoomInstantiatedObjectRefs {
    static SceneObject* GetRoomInstantiatedObject(int viewId);  // or none
};

struct PoolInstantiationRequestNetwork {
    DESCRIBED(PoolInstantiationRequestNetwork)

    ePooledTypeNetwork _type = ePooledTypeNetwork::ACTOR_BOAT_DEFAULT;
    std::vector<std::string> _objectTemplateNames;  // one of them by chance for each object
    bool _isActor = true;                           // others are made, but belong to no pool
    int _numberToStore = 0;                         // counts down while they are made
};

// Stands in every arena with a network view, and with an InitialisationProxy before it on the same object.
class PoolHubNetwork : public ControllerBase<PoolHubNetwork, NetBehaviourTovak>, public InitialisationProxy::ITarget {
    DESCRIBED(PoolHubNetwork)
public:
    bool _pFinishedInit() const { return _initialisationState == InitialisationState::FINISHED; }

    // By the host. Place it now; it wakes up on all machines when the server has told them. None when there is no free
    // one: ask again in a later frame.
    SceneObject* RequestPooledObject(ePooledTypeNetwork type, bool initialise);
    // By the machine that owned the actor, or the host: it hangs up again everywhere. An actor's id is that of its view.
    void MessageSend_PoolsAll_ReturnPooledActor(int viewId, ePooledTypeNetwork type);

    void MessageReceive_PoolHost_InformOfPooledObjectCreation(int viewId, const std::string& templateName, int type,
                                                              bool isActor);
    void MessageReceive_PoolHost_InitialisationFinished();
    void MessageReceive_PoolHost_InformOfPoolRelease(int viewId, int type, bool initialise);
    void MessageReceive_PoolHost_ReturnPooledActor(int viewId, int type);

    void OnStartInitialising() override;
    InitialisationState OnUpdateInitialising() override;

    void OnCreation() override;

protected:
    bool TakesPlaceOf(PoolHubNetwork&) override { return false; }  // a second hub stays empty

private:
    using Request = PoolInstantiationRequestNetwork;

    enum class Outcome { ON_ITS_WAY, NOT_POOLED, UNFIT };

    void MakeNext();
    Outcome Instantiate(const Request& request);
    void AddInstanceOnTheFly(ePooledTypeNetwork type);
    void MessageSend_PoolsAll_InitialisaitonFinished();

    // Authored.
    bool _instantiateOnFailedRequest = false;  // a pool without a free object grows
    std::vector<Request> _objectsToInstantiate;
    std::vector<Request> _objectsOfThisArena;  // beside those that all arenas have

    size_t _initListIndex = 0;
    bool _initDoneBroadcasted = false;
    PoolHooks _poolObjectHooks;
    std::vector<ePooledTypeNetwork> _onTheFlyInstantiationPending;  // one of them is on its way
};
