// Things that this machine makes ahead and uses again: shots, effects, pickups.
#pragma once

#include "engine/core/ControllerBase.h"
#include "engine/core/InitialisationProxy.h"
#include "net/pools/PoolHook.h"
#include "net/pools/ePooledTypeLocal.h"
#include "runtime/core/Maths.h"

struct PoolInstantiationRequestLocal {
    DESCRIBED(PoolInstantiationRequestLocal)

    ePooledTypeLocal _type = ePooledTypeLocal::FX_SPLASH;
    std::vector<Ref<SceneObject>> _objectTemplates;  // one of them by chance for each object
    bool _isActor = false;
    int _numberToStore = 0;
};

// Stands in every arena, with an InitialisationProxy before it on the same object.
class PoolHubLocal : public ControllerBase<PoolHubLocal>, public InitialisationProxy::ITarget {
    DESCRIBED(PoolHubLocal)
public:
    // Inactive and without a parent: place it, then switch it on. None when there is no free one, which happens in any
    // match. `initialise` begins an actor's new life.
    SceneObject* RequestPooledObject(ePooledTypeLocal type, bool initialise);
    // The same for whoever wants a part of it, with a new life. None without a hub, too.
    template <class T>
    static T* Take(ePooledTypeLocal type) {
        SceneObject* const object = _pExists() ? _pInstance()->RequestPooledObject(type, true) : nullptr;
        return object ? object->Get<T>() : nullptr;
    }
    // By the object's own id; false when it is not from here.
    bool ReturnInstance(int instanceId, ePooledTypeLocal type);
    bool ReturnInstance(int instanceId);

    // An effect that plays at that place and goes back by itself (PlayFxAndDestroy). None when there is no hub, or no
    // free one.
    static SceneObject* ShowEffect(ePooledTypeLocal type, Vec3 position, float size = 1, float strength = 1);

    void OnStartInitialising() override;
    InitialisationState OnUpdateInitialising() override;

protected:
    bool TakesPlaceOf(PoolHubLocal&) override { return false; }  // a second hub stays empty

private:
    using Request = PoolInstantiationRequestLocal;

    void Step();  // makes one object at most
    PoolHook* Instantiate(const Request& request);
    PoolHook* AddInstanceOnTheFly(ePooledTypeLocal type);
    bool HangUp(PoolHook* hook) const;

    // Authored.
    bool _synchronousInit = false;             // all at once instead of an object each frame
    bool _instantiateOnFailedRequest = false;  // a pool without a free object grows
    std::vector<Request> _objectsToInstantiate;

    size_t _initListIndex = 0;
    int _initListNumIndex = 0;  // objects made for that entry
    PoolHooks _poolObjectHooks;
};
