/*
 * Keeps a stock of cloned objects that are handed out and taken back instead of being created and
 * destroyed each time. _instanceDatas owns one record per clone, _instanceDataDict finds the
 * record by the object's id, and _instancePool tracks which records are free. The latter two hold
 * plain pointers, so a record must stay in _instanceDatas while they refer to it. Initialize has
 * to come before AllocateFromPool. A record can outlive its object, in which case Revive puts a
 * new clone into it.
 */
#include "engine/core/InstancePool.h"

#include "engine/core/Extensions.h"
#include "runtime/core/Application.h"
#include "runtime/core/Log.h"

DESCRIBE(InstancePool::TemplateInfo, void, _template, _count)
DESCRIBE(InstancePool::InstanceData, void, _instance, _template, _callbackComponents)
DESCRIBE(InstancePool, Component, _initType, _templates, _instanceName, _isShuffleInstances, _isCreateOffline,
         _isEnableDefaultInstanceStateSetting, _instanceContainerOverride, _onInstantiateFailed, _isGrowOk,
         _isTrackUsage, _offlineDatas)

namespace TovakEngine {
DESCRIBE(BasicInstantiator, Component, _template)
}

void InstancePool::OnCreation() {
    if (_initType == EInitializeType::AT_CREATION) Initialize();
}
void InstancePool::BeforeFirstFrame() {
    if (_initType == EInitializeType::BEFORE_FIRST_FRAME) Initialize();
}
void InstancePool::SafeInitialize() {
    // Lets a user of the pool ask for its set-up without knowing the init type; pools of the other
    // types are left to their own hooks.
    if (_initType == EInitializeType::MANUAL) Initialize();
}

void InstancePool::Initialize() {
    if (_isInitialized) return;
    if (!_isCreateOffline) CreateInstances();
    else
        for (const InstanceData& data : _offlineDatas) _instanceDatas.push_back(std::make_shared<InstanceData>(data));
    // Remembered because growth takes its models from the first records up to this count, and
    // ReportUsage compares against it.
    _origInstanceCount = _pPoolSize();
    for (const auto& data : _instanceDatas)
        if (data->_instance) _instanceDataDict[data->_instance->Id()] = data.get();
    // Each call of the factory gives the next record in order, so _instanceDatas must already hold
    // as many as the pool asks for.
    _instancePool = std::make_unique<TovakEngine::ObjectPool<InstanceData*>>(
        _pPoolSize(), [this] { return _instanceDatas[size_t(_numPooled++)].get(); });
    _usageData._minFreeCount = _instancePool->FreeCount();
    _isInitialized = true;
}

void InstancePool::CreateInstances() {
    for (const TemplateInfo& info : _templates) {
        if (!info._template) continue;
        for (int i = 0; i < info._count; ++i) {
            auto data = std::make_shared<InstanceData>();
            data->_template = info._template;
            if (!MakeInstance(*data, *info._template)) {
                Log::Warning(_pLogTag() + "Failed to instantiate instance from source '" + info._template->Name + "'");
                // Gives up on this template only; the next one is still tried.
                break;
            }
            _instanceDatas.push_back(std::move(data));
        }
    }
    // Shuffled before the pool is built, since the factory takes the records in this order.
    if (_isShuffleInstances) Extensions::Shuffle(_instanceDatas);
}

namespace {

// Switched off, so that no hook of the clone runs before it is handed out.
SceneObject* CloneInactive(SceneObject& source, SceneObject& parent) {
    // The inactive cradle keeps the clone of an active source asleep. The clone is then switched
    // off itself before it moves out, or an active container would wake it, and the cradle is
    // destroyed only once the clone has left it.
    SceneObject& cradle = SceneObject::Create("cradle");
    cradle.SetActive(false);
    SceneObject* const clone = Clone(&source, &cradle);
    if (clone) {
        clone->SetActive(false);
        clone->transform().SetParent(&parent.transform(), false);
    }
    Destroy(cradle);
    return clone;
}

}  // namespace

bool InstancePool::MakeInstance(InstanceData& data, SceneObject& source) {
    SceneObject* const instance = CloneInactive(source, _pInstanceContainer());
    if (!instance) return false;
    if (!_instanceName.empty()) instance->Name = _instanceName;
    // Raised before the components are searched, so callback components that a handler adds are
    // found too.
    _OnInstanceCreated(*instance);
    data._instance = instance;
    // Revive passes a record that has been used before, whose list still names the components of
    // the lost object.
    data._callbackComponents.clear();
    for (const auto& component : instance->Components())
        if (dynamic_cast<IPoolCallbacks*>(component.get())) data._callbackComponents.push_back(*component);
    ForEachCallback(data, [this](IPoolCallbacks& callbacks) { callbacks.OnInstantiated(*this); });
    SetStateFree(*instance);
    return true;
}

// From the last component to the first.
template <class F>
void InstancePool::ForEachCallback(const InstanceData& data, F&& call) {
    for (size_t i = data._callbackComponents.size(); i-- > 0;) {
        const Ref<Component>& component = data._callbackComponents[i];
        // A component that is gone is passed over silently; one that is present without the
        // interface is logged.
        if (auto* callbacks = dynamic_cast<IPoolCallbacks*>(component.Get())) call(*callbacks);
        else if (component)
            Log::Error("[InstancePool] InstanceData.CheckCacheCallbacks: Component[" + std::to_string(i) + "]: '" +
                       ToText(*component) + "' does not inherit IPoolComponents interface");
    }
}

void InstancePool::SetStateFree(SceneObject& instance) {
    // With the default setting off, the object is neither switched nor moved, and the handlers of
    // the event below have to do it.
    if (_isEnableDefaultInstanceStateSetting) {
        instance.SetActive(false);
        instance.transform().SetParent(&_pInstanceContainer().transform(), false);
        instance.transform().SetLocalPosition({});
    }
    _OnSetInstanceStateFree(instance);
}

// ---- handing out ----

SceneObject* InstancePool::AllocateFromPool(const Vec3* position, const Quat* rotation, Transform* parent) {
    if (!_isInitialized) {
        Log::Error(_pLogTag() + "Not initialized");
        return nullptr;
    }
    InstanceData* const data = Allocate();
    if (!data) return nullptr;
    // The lowest number of free records so far, from which ReportUsage tells how many were never
    // needed.
    _usageData._minFreeCount = std::min(_usageData._minFreeCount, _instancePool->FreeCount());
    const Ref<SceneObject> instance = data->_instance;
    if (_isEnableDefaultInstanceStateSetting) instance->SetActive(true);
    _OnSetInstanceStateAllocated(*instance);
    if (position) instance->transform().SetPosition(*position);
    if (rotation) instance->transform().SetRotation(*rotation);
    if (parent) {
        // Puts the local scale back after the change of parent, so a scale of 1 is still 1 under a
        // parent scaled by 2.
        const Vec3 scale = instance->transform().LocalScale();
        instance->transform().SetParent(parent);
        instance->transform().SetLocalScale(scale);
    }
    // Comes last, so that the callbacks see the object active, placed and under its new parent.
    ForEachCallback(*data, [](IPoolCallbacks& callbacks) { callbacks.OnAllocatedFromPool(); });
    return instance.Get();
}

InstancePool::InstanceData* InstancePool::Allocate() {
    if (_instancePool->FreeCount() == 0) {
        // Reuse goes before growth: the record that has been out longest is freed and can be
        // handed out again.
        if (_pCanReuseInstances()) _instancePool->FreeOldest();
        else if (!_pCanGrow() || !Grow()) return nullptr;
    }
    InstanceData* const data = _instancePool->Allocate();
    // Passes on a null from the pool, a record with a living object, or one that Revive could
    // refill. Otherwise the record is freed again and a later call can retry.
    if (!data || (data->_instance && !data->_instance->IsDoomed()) || Revive(*data)) return data;
    _instancePool->Free(data);
    return nullptr;
}

// Somebody else destroyed the instance, with its scene or its parent: a new one takes its place.
bool InstancePool::Revive(InstanceData& data) {
    // Searched by record, because the lost object can no longer be asked for its id.
    std::erase_if(_instanceDataDict, [&](const auto& entry) { return entry.second == &data; });
    Ref<SceneObject> source = data._template;
    // Without a template, the first living instance serves as the source.
    for (const auto& other : _instanceDatas)
        if (!source && other->_instance && !other->_instance->IsDoomed()) source = other->_instance;
    if (!source || !MakeInstance(data, *source)) return false;
    _instanceDataDict[data._instance->Id()] = &data;
    return true;
}

bool InstancePool::Grow() {
    // Also keeps the modulo below from dividing by zero, as an empty pool has an original count of
    // 0.
    if (_instanceDatas.empty()) return false;
    const bool byOne = _onInstantiateFailed == EInstantiateFailedPolicy::GROW_BY_ONE;
    const bool isDoubled = _onInstantiateFailed == EInstantiateFailedPolicy::GROW_DOUBLE;
    // A pool that began with 4 and now has 8 gets 1 more, 8 more when doubling, or 4 more
    // otherwise. The count is fixed before the loop changes the size.
    const int count = byOne ? 1 : isDoubled ? _pPoolSize() : _origInstanceCount;
    for (int i = 0; i < count; ++i) {
        // Goes round the original records and continues there at the next growth, so originals A,
        // A, B are followed by A, A, B and the mix is kept.
        const InstanceData& model = *_instanceDatas[size_t(_growCloneInstanceIdx)];
        const Ref<SceneObject> source = model._template ? model._template : model._instance;
        auto data = std::make_shared<InstanceData>();
        data->_template = model._template;
        if (!source || !MakeInstance(*data, *source)) {
            Log::Warning(_pLogTag() + "Failed to instantiate source '" + (source ? source->Name : "") + "'");
            return false;
        }
        _instanceDataDict[data->_instance->Id()] = data.get();
        _instanceDatas.push_back(std::move(data));
        _growCloneInstanceIdx = (_growCloneInstanceIdx + 1) % _origInstanceCount;
    }
    // Only now, because the pool's factory will fetch the records added above.
    _instancePool->SetSize(_instancePool->Size() + count);
    if (_isTrackUsage) {
        ++_usageData._growCount;
        if (!_isGrowOk)
            Log::Warning(_pLogTag() + Format("- Has grown {0} times; currSize={1}, origSize={2}", _usageData._growCount,
                                             _pPoolSize(), _origInstanceCount));
    }
    Log::Error("Pool size increased: " + Object().Name);
    return true;
}

// ---- taking back ----

InstancePool::InstanceData* InstancePool::GetInstanceData(const SceneObject* instance) const {
    if (!_isInitialized) Log::Error("[InstancePool] GetInstanceData: No instance data dict");
    const auto found = instance ? _instanceDataDict.find(instance->Id()) : _instanceDataDict.end();
    return found == _instanceDataDict.end() ? nullptr : found->second;
}

void InstancePool::ReturnToPool(SceneObject* instance) {
    InstanceData* const data = GetInstanceData(instance);
    if (!data)
        return Log::Error("[InstancePool] ReturnToPool: Unexpected instance: " +
                          (instance ? ToText(*instance) : "none"));
    // The callbacks run while the object is still as its user left it. The record is freed last,
    // so an allocation made by a callback does not take this one from the free records.
    ForEachCallback(*data, [](IPoolCallbacks& callbacks) { callbacks.OnReturnToPool(); });
    SetStateFree(*instance);
    _instancePool->Free(data);
}

void InstancePool::ReturnAllToPool() {
    if (!_isInitialized) return;
    // A copy, because callbacks may hand out or return instances and so change the active list
    // during the walk.
    const std::vector<InstanceData*> active(_instancePool->ActiveList().begin(), _instancePool->ActiveList().end());
    for (const InstanceData* data : active)
        ForEachCallback(*data, [](IPoolCallbacks& callbacks) { callbacks.OnReturnToPool(); });
    // A separate pass, so that all callbacks have run before the first object is switched off. A
    // record whose object is gone is skipped here but still freed.
    for (const InstanceData* data : active)
        if (data->_instance) SetStateFree(*data->_instance);
    _instancePool->FreeAll();
}

void InstancePool::ReportUsage() const {
    if (!_isTrackUsage || _instanceDatas.empty()) return;
    std::string text;
    // Growth is reported first, then a stock that was used up. Otherwise, with 10 instances and at
    // most 7 out at once, the text names 3.
    if (_pPoolSize() > _origInstanceCount)
        text = Format("- Has grown {0} times; currSize={1}, origSize={2}", _usageData._growCount, _pPoolSize(),
                      _origInstanceCount);
    else if (_usageData._minFreeCount <= 0) text = "- Has Used ALL Allocations, Consider Raising";
    else text = Format("- Has NOT Used Some Allocations: {0}", _usageData._minFreeCount);
    Log::Info(_pLogTag() + text);
}

// ---- tools ----

bool InstancePool::OfflineCreateInstances() {
    const char* const problem = Application::IsPlaying() ? "Offline create not allowed when playing"
                                : !_isCreateOffline      ? "Offline create not allowed by settings"
                                                         : nullptr;
    if (problem) {
        Log::Error(_pLogTag() + problem);
        return false;
    }
    CreateInstances();
    // CreateInstances fills the run-time list, so the records are copied to the offline list and
    // the former is emptied; Initialize later fills it from the offline records.
    for (const auto& data : _instanceDatas) _offlineDatas.push_back(*data);
    _instanceDatas.clear();
    return true;
}

bool InstancePool::OfflineDestroyInstances() {
    const char* const problem = Application::IsPlaying() ? "Offline destroy not allowed when playing"
                                : !_isCreateOffline      ? "Offline destroy not allowed by settings"
                                                         : nullptr;
    if (problem) {
        Log::Error(_pLogTag() + problem);
        return false;
    }
    // The exchange empties the offline list before the first object is destroyed, and the loop
    // walks over the records taken out of it.
    for (const InstanceData& data : std::exchange(_offlineDatas, {})) ::Destroy(data._instance);
    return true;
}
