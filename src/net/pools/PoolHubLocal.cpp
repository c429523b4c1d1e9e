/*
 * Makes copies of authored templates ahead of time, hangs them on hooks and lends them out on this
 * machine. Filling goes entry by entry through Step, either one step for each update or all in one
 * update. Until it has finished, requests and returns are both refused. An object handed out is
 * still inactive, and it has to come back through ReturnInstance before it can be lent again.
 */
#include "net/pools/PoolHubLocal.h"

#include "runtime/core/Random.h"
#include "runtime/picture/ParticleSystem.h"

DESCRIBE(PoolInstantiationRequestLocal, void, _type, _objectTemplates, _isActor, _numberToStore)
DESCRIBE(PoolHubLocal, Component, _synchronousInit, _instantiateOnFailedRequest, _objectsToInstantiate)

namespace {

// This matters to a synchronous start alone, since otherwise the loop is left after one step.
constexpr int MostStepsAtOnce = 100000;

// Answers what stands for nothing in each place.
std::nullptr_t Warn(const std::string& text) {
    Log::Warning("POOL HUB LOCAL - " + text);
    return nullptr;
}

}  // namespace

// ---- filling the pools ----

void PoolHubLocal::OnStartInitialising() {
    if (_pInstance() != this) {
        _initialisationState = InitialisationState::FINISHED;
        return;
    }
    Log::Info("POOL HUB LOCAL - Starting Initialisation of local pool");
    _initialisationState = InitialisationState::INITIALISING;
    _initListIndex = 0;
    _initListNumIndex = 0;
    if (!_objectsToInstantiate.empty()) return;
    Warn("No objects to instantiate defined, pool will be empty");
    _initialisationState = InitialisationState::FINISHED;
}

InitialisationState PoolHubLocal::OnUpdateInitialising() {
    for (int steps = 0; _initialisationState != InitialisationState::FINISHED; ++steps) {
        if (steps == MostStepsAtOnce) {
            Log::Error("PoolHubLocal - Initialisation timed out");
            break;
        }
        Step();
        if (!_synchronousInit) return _initialisationState;
    }
    return InitialisationState::FINISHED;
}

// Two entries that store 2 and 0 objects take five steps: make, make, next entry, next entry,
// finished. An entry without templates is passed over in a single step, with a warning.
void PoolHubLocal::Step() {
    if (_initListIndex >= _objectsToInstantiate.size()) {
        _initialisationState = InitialisationState::FINISHED;
        return;
    }
    const Request& request = _objectsToInstantiate[_initListIndex];
    if (request._objectTemplates.empty()) Warn("Init List has no object Set: " + ToText(_initListIndex));
    else if (_initListNumIndex < request._numberToStore) {
        // Counted before the copy is made, so a failed copy uses up its place and is not tried for
        // ever.
        ++_initListNumIndex;
        Instantiate(request);
        return;
    }
    ++_initListIndex;
    _initListNumIndex = 0;
}

PoolHook* PoolHubLocal::Instantiate(const Request& request) {
    // This must not be empty, as one of them is picked by index; both callers check that first.
    const auto& templates = request._objectTemplates;
    SceneObject* const object =
        Clone(templates[size_t(LooksRandom::Int(0, int(templates.size())))], Vec3(0, 1, 0), Quat());
    if (!object) return nullptr;
    object->SetActive(false);
    // The hook is known by the object's own id, which is what PlayFxAndDestroy passes when it
    // gives the object back.
    return &_poolObjectHooks.Add(
        int(request._type), {object->Id(), "HookLcl_" + ToText(request._type), *object, Object(), request._isActor});
}

PoolHook* PoolHubLocal::AddInstanceOnTheFly(ePooledTypeLocal type) {
    const auto request = std::ranges::find_if(_objectsToInstantiate, [type](const Request& entry) {
        return entry._type == type && !entry._objectTemplates.empty();
    });
    if (request == _objectsToInstantiate.end())
        return Warn("initial request for type not found, cant make new instance.");
    PoolHook* const hook = Instantiate(*request);
    return hook ? hook : Warn("On the fly creationfailed.");
}

// ---- handing out and taking back ----

SceneObject* PoolHubLocal::RequestPooledObject(ePooledTypeLocal type, bool initialise) {
    if (_initialisationState != InitialisationState::FINISHED)
        return Warn("request for object instance from pool before pool is set up");
    // A type has a pool from its first hook on. An entry that stores 0 objects is therefore turned
    // down here, before growing is considered.
    if (!_poolObjectHooks.Has(int(type))) return Warn("request for object that is not pooled: " + ToText(type));
    PoolHook* hook = _poolObjectHooks.FindFree(int(type));
    // A pool grown here serves the same request, as the new hook is free at once.
    if (!hook && _instantiateOnFailedRequest) hook = AddInstanceOnTheFly(type);
    return hook ? hook->TakeDown(initialise) : nullptr;
}

bool PoolHubLocal::ReturnInstance(int instanceId, ePooledTypeLocal type) {
    return HangUp(_poolObjectHooks.Find(instanceId, int(type)));
}
bool PoolHubLocal::ReturnInstance(int instanceId) { return HangUp(_poolObjectHooks.Find(instanceId)); }

bool PoolHubLocal::HangUp(PoolHook* hook) const {
    // True means that the hook was found, not that its object had been out.
    if (!hook || _initialisationState != InitialisationState::FINISHED) return false;
    hook->HangUp();
    return true;
}

SceneObject* PoolHubLocal::ShowEffect(ePooledTypeLocal type, Vec3 position, float size, float strength) {
    SceneObject* const effect = _pExists() ? _pInstance()->RequestPooledObject(type, true) : nullptr;
    if (!effect) return nullptr;
    // Place and size come before the switching on, because that is when PlayFxAndDestroy starts
    // the particles.
    effect->transform().SetPosition(position);
    effect->transform().SetLocalScale(Vec3::One() * size);
    effect->SetActive(true);
    if (auto* const particles = effect->Get<ParticleSystem>()) particles->SetStrength(strength);
    return effect;
}
