// Hands out instances of one component from a pool and keeps a list of them.
#pragma once

#include <list>

#include "engine/core/ControllerBase.h"
#include "engine/core/InitialisationProxy.h"
#include "engine/core/InstancePool.h"

namespace TovakEngine {

// Takes an object back.
template <class InstanceT>
class IObjectDestroyer {
public:
    virtual ~IObjectDestroyer() = default;
    virtual void DestroyObject(InstanceT& inst) = 0;
};

// Implemented by the component that is managed.
template <class InstanceT>
class IManagedInstance {
public:
    virtual ~IManagedInstance() = default;
    virtual void _pInstanceDestroyer(IObjectDestroyer<InstanceT>* destroyer) = 0;  // none: it was taken back
    virtual void OnInstanceCreated() = 0;
    virtual void OnDestroyInstance() = 0;
};

// An object from the pool counts as an instance through its InstanceT component. Creating and
// destroying wrap the pool's handing out and taking back with the upkeep of the list and with
// hooks on both the manager and the instance. _initType decides which call leads to DoInitialize:
// OnCreation, BeforeFirstFrame, the start-up job of a proxy, or Initialize by hand.
template <class InstanceT>
class InstanceManager : public Component, public IObjectDestroyer<InstanceT>, public InitialisationProxy::ITarget {
public:
    using IInstance = IManagedInstance<InstanceT>;
    using InstanceList = std::list<Ref<InstanceT>>;

    const InstanceList& _pInstances() const { return _activeList; }  // the oldest first

    void Initialize() {
        if (_initType == EInitializeType::MANUAL) return DoInitialize();
        Log::Error("[InstanceManager] Initialize: Unexpected init type: " + ToText(_initType));
    }
    void SetInstancePool(InstancePool* pool) {
        if (_instancePool == pool) return;
        _instancePool = pool;
        // Before initialisation the pool is only stored, since DoInitialize will connect it;
        // afterwards a new pool has to be connected here.
        if (!_isInitialized) return;
        Log::Warning("[InstanceManager] The instance pool is set up again");
        SetUpPool();
    }

    InstanceT* CreateInstance() {
        SceneObject* const object = _instancePool ? _instancePool->AllocateFromPool() : nullptr;
        InstanceT* const instance = object ? object->Get<InstanceT>() : nullptr;
        if (!instance) return nullptr;
        // Listed and given its destroyer before the hooks run, so that they can find the instance
        // in the list and reach its manager. The manager's hook comes before the instance's own.
        _activeList.push_back(instance);
        instance->_pInstanceDestroyer(this);
        OnInstanceCreated(*instance);
        instance->OnInstanceCreated();
        return instance;
    }
    void DestroyInstance(InstanceT& inst) {
        // An instance that is not in the list is ignored. Removing it first means that the hooks
        // and the return to the pool below run once for each listing.
        if (_activeList.remove(Ref<InstanceT>(inst)) == 0) return;  // its own hook may ask for it again
        inst.OnDestroyInstance();
        OnDestroyInstance(inst);
        // Cleared only after both hooks, which may still need the destroyer, and before the object
        // goes back.
        inst._pInstanceDestroyer(nullptr);
        _instancePool->ReturnToPool(&inst.Object());
    }
    void DestroyAllInstances() {
        // Walks over a copy, because DestroyInstance removes entries from _activeList and would
        // invalidate the iterator.
        for (const auto& instance : InstanceList(_activeList))
            if (instance) DestroyInstance(*instance);
    }
    void DestroyObject(InstanceT& inst) override { DestroyInstance(inst); }

    void OnStartInitialising() override {
        _initialisationState = InitialisationState::INITIALISING;
        if (_initType == EInitializeType::INIT_FACADE) DoInitialize();
        // The work is done within this one call. With another init type nothing is set up here,
        // yet the job still finishes, so that jobs depending on it can go on.
        _initialisationState = InitialisationState::FINISHED;
    }
    InitialisationState OnUpdateInitialising() override { return _initialisationState; }

    void OnCreation() override {
        if (_initType == EInitializeType::AT_CREATION) DoInitialize();
    }
    void BeforeFirstFrame() override {
        if (_initType == EInitializeType::BEFORE_FIRST_FRAME) DoInitialize();
    }

protected:
    virtual void OnInitializeManager() {}
    virtual void OnManagerInitialized() {}
    virtual void OnInstanceCreated(InstanceT& /*inst*/) {}
    virtual void OnDestroyInstance(InstanceT& /*inst*/) {}
    // Together with its counterpart below, this switches the object even when the pool's own
    // default switching is turned off.
    virtual void OnSetInstanceStateAllocated(InstanceT& inst) { inst.Object().SetActive(true); }
    virtual void OnSetInstanceStateFree(InstanceT& inst) { inst.Object().SetActive(false); }

    EInitializeType _initType = EInitializeType::AT_CREATION;
    Ref<InstancePool> _instancePool;

private:
    void DoInitialize() {
        if (_isInitialized) Log::Warning("[InstanceManager] _Initialize: Reinitializing");
        // Runs before the pool is connected, so a derived manager can still choose its pool here.
        // OnManagerInitialized comes after the set-up, when instances can be created.
        OnInitializeManager();
        SetUpPool();
        _isInitialized = true;
        OnManagerInitialized();
    }
    void SetUpPool() {
        if (!_instancePool) return;
        // Both handlers are added before the pool is initialised, because making its instances
        // already raises the free event for each of them. SafeInitialize builds only a MANUAL
        // pool.
        _instancePool->_OnSetInstanceStateAllocated.Add(this, &InstanceManager::OnPoolAllocated);
        _instancePool->_OnSetInstanceStateFree.Add(this, &InstanceManager::OnPoolFreed);
        _instancePool->SafeInitialize();
    }
    void OnPoolAllocated(SceneObject& object) {
        if (InstanceT* const instance = object.Get<InstanceT>()) OnSetInstanceStateAllocated(*instance);
    }
    void OnPoolFreed(SceneObject& object) {
        if (InstanceT* const instance = object.Get<InstanceT>()) OnSetInstanceStateFree(*instance);
    }

    InstanceList _activeList;
    bool _isInitialized = false;

    DESCRIBE_TEMPLATE(InstanceManager, Component, _initType, _instancePool)
};

// The same with one instance of the manager: a second one destroys its own object.
template <class SingletonT, class InstanceT>
class SingleInstanceManager : public ControllerBase<SingletonT, InstanceManager<InstanceT>> {
protected:
    bool TakesPlaceOf(SingletonT& /*first*/) override {
        Destroy(this->Object());
        return false;
    }

private:
    using Base = InstanceManager<InstanceT>;
    DESCRIBE_TEMPLATE(SingleInstanceManager, Base)
};

}  // namespace TovakEngine
