// Scene objects cloned ahead, handed out and taken back.
#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/core/ControllerBase.h"
#include "engine/core/EInitializeType.h"
#include "engine/core/ObjectPool.h"
#include "runtime/core/Event.h"
#include "runtime/core/SceneObject.h"

namespace TovakEngine {

// Makes and takes back objects for those who place them.
class IObjectInstantiator {
public:
    virtual ~IObjectInstantiator() = default;
    virtual SceneObject* CreateInstance() = 0;  // or none
    virtual void DestroyInstance(SceneObject* inst) = 0;
    virtual bool _pCanReuseInstances() const = 0;  // may hand out what is still in use elsewhere
};

}  // namespace TovakEngine

class InstancePool : public Component, public TovakEngine::IObjectInstantiator {
    DESCRIBED(InstancePool)
public:
    // What happens when no instance is free.
    enum class EInstantiateFailedPolicy {
        FAIL = 0,
        USE_OLDEST = 1,
        GROW_BY_ONE = 2,
        GROW_BY_ORIG = 3,
        GROW_DOUBLE = 4
    };

    // Implemented by components of pooled objects.
    class IPoolCallbacks {
    public:
        virtual ~IPoolCallbacks() = default;
        virtual void OnInstantiated(InstancePool& pool) = 0;  // once
        virtual void OnAllocatedFromPool() = 0;
        virtual void OnReturnToPool() = 0;
    };

    struct TemplateInfo {
        DESCRIBED(TemplateInfo)
        Ref<SceneObject> _template;
        int _count = 0;
    };

    // One instance, as it is stored with a scene.
    struct InstanceData {
        Ref<SceneObject> _instance, _template;  // no template: grown from another instance
        Array<Ref<Component>> _callbackComponents;
        DESCRIBED(InstanceData)
    };

    // Settings; in code they are set before the pool initialises.
    EInitializeType _initType = EInitializeType::MANUAL;
    Array<TemplateInfo> _templates;
    std::string _instanceName;  // of every instance; the clone's own when empty
    bool _isShuffleInstances = false;
    bool _isCreateOffline = false;                     // instances are made in tools and stored with the scene
    bool _isEnableDefaultInstanceStateSetting = true;  // the pool switches instances on and off and moves them home
    Ref<SceneObject> _instanceContainerOverride;       // parent of free instances; the pool's own object when none
    EInstantiateFailedPolicy _onInstantiateFailed = EInstantiateFailedPolicy::FAIL;
    bool _isGrowOk = false;  // growing is expected: no warning
    bool _isTrackUsage = false;

    Event<SceneObject&> _OnInstanceCreated, _OnSetInstanceStateAllocated, _OnSetInstanceStateFree;

    void Initialize();
    void SafeInitialize();  // only a pool that waits to be told
    bool _pIsInitialised() const { return _isInitialized; }
    int _pPoolSize() const { return int(_instanceDatas.size()); }
    int _pActiveCount() const { return _instancePool ? _instancePool->ActiveCount() : 0; }
    bool _pCanGrow() const { return _onInstantiateFailed >= EInstantiateFailedPolicy::GROW_BY_ONE; }
    bool _pCanReuseInstances() const override { return _onInstantiateFailed == EInstantiateFailedPolicy::USE_OLDEST; }
    SceneObject& _pInstanceContainer() const {
        return _instanceContainerOverride ? *_instanceContainerOverride : Object();
    }

    // None when none can be had. A given parent keeps the instance's place in the world.
    SceneObject* AllocateFromPool(const Vec3* position = nullptr, const Quat* rotation = nullptr,
                                  Transform* parent = nullptr);
    SceneObject* Instantiate() { return AllocateFromPool(); }
    SceneObject* Instantiate(Vec3 position, Quat rotation) { return AllocateFromPool(&position, &rotation); }
    void ReturnToPool(SceneObject* instance);
    void Destroy(SceneObject* instance) { ReturnToPool(instance); }
    void ReturnAllToPool();
    void DestroyAllInstances() { ReturnAllToPool(); }
    void ReportUsage() const;

    // In tools only.
    bool OfflineCreateInstances();
    bool OfflineDestroyInstances();

    SceneObject* CreateInstance() override { return AllocateFromPool(); }
    void DestroyInstance(SceneObject* inst) override { ReturnToPool(inst); }

    void OnCreation() override;
    void BeforeFirstFrame() override;

private:
    struct UsageData {
        int _minFreeCount = 0, _growCount = 0;
    };

    std::string _pLogTag() const { return "[InstancePool:" + Object().Name + "] "; }
    void CreateInstances();
    bool MakeInstance(InstanceData& data, SceneObject& source);
    InstanceData* Allocate();
    bool Grow();
    bool Revive(InstanceData& data);
    InstanceData* GetInstanceData(const SceneObject* instance) const;
    template <class F>
    static void ForEachCallback(const InstanceData& data, F&& call);
    void SetStateFree(SceneObject& instance);

    std::vector<std::shared_ptr<InstanceData>> _instanceDatas;  // in order of creation, shuffled when asked
    std::unordered_map<int, InstanceData*> _instanceDataDict;   // by the objects' ids
    std::vector<InstanceData> _offlineDatas;                    // stored with the scene
    int _origInstanceCount = 0, _growCloneInstanceIdx = 0, _numPooled = 0;
    bool _isInitialized = false;
    std::unique_ptr<TovakEngine::ObjectPool<InstanceData*>> _instancePool;
    UsageData _usageData;
};
DESCRIBE_ENUM(InstancePool::EInstantiateFailedPolicy, FAIL, USE_OLDEST, GROW_BY_ONE, GROW_BY_ORIG, GROW_DOUBLE)

namespace TovakEngine {

// A pool of one template that makes itself at first use and survives scene changes. `_pTemplate` is what it pools.
template <class PoolType, class TemplateType>
class OnDemandInstancePool : public ControllerBase<PoolType, InstancePool> {
public:
    static constexpr int INIT_POOL_SIZE = 16;

    static const Ref<PoolType>& _pInstance() { return OnDemandInstancePool::MakeInstance(TypeOf<PoolType>().Name()); }

    virtual SceneObject* _pTemplate() const = 0;

    TemplateType* InstantiateTyped() {
        SceneObject* const instance = this->AllocateFromPool();
        return instance ? instance->template Get<TemplateType>() : nullptr;
    }
    void Destroy(TemplateType& instance) { this->ReturnToPool(&instance.Object()); }

    void OnCreation() override {
        SceneObject* const source = _pTemplate();
        if (!source) return;
        this->_initType = EInitializeType::MANUAL;
        this->_templates = {{source, INIT_POOL_SIZE}};
        this->_instanceName = source->Name + " (Clone)";
        this->_onInstantiateFailed = InstancePool::EInstantiateFailedPolicy::GROW_DOUBLE;
        this->_isGrowOk = true;
        this->SafeInitialize();
    }

private:
    DESCRIBE_TEMPLATE(OnDemandInstancePool, InstancePool)
};

// Clones and destroys, without a pool.
class BasicInstantiator : public Component, public IObjectInstantiator {
    DESCRIBED(BasicInstantiator)
public:
    Ref<SceneObject> _template;

    SceneObject* CreateInstance() override { return Clone(_template); }
    void DestroyInstance(SceneObject* inst) override { ::Destroy(inst); }
    bool _pCanReuseInstances() const override { return false; }
};

}  // namespace TovakEngine
