/*
 * Moves pooled objects between their hooks and the scene, and finds hooks by type, by id or by how
 * little they were used. No flag says whether a hook is free: its child count does, so a change of
 * parent is also a change of state. TakeDown and HangUp make that change, while Release merely
 * switches the object on.
 */
#include "net/pools/PoolHook.h"

#include "actors/ActorDataBase.h"
#include "actors/ActorLogicProject.h"

PoolHook::PoolHook(int id, const std::string& name, SceneObject& object, SceneObject& hub, bool isActor)
    : _id(id),
      _goHook(SceneObject::Create(name + "_" + std::to_string(id), &hub)),
      _goPooled(object),
      _actor(isActor ? object.Get<ActorLogicProject>() : nullptr) {
    // A new object goes straight onto its hook, so it is free as soon as its pool has it.
    HangUp();
}

void PoolHook::HangUp() {
    if (!_goPooled) return;
    if (_actor) {
        _actor->_pIsAlive(false);
        _actor->_pIsInUse(false);
        _actor->OnActorHungUpInPool();
        // Its owner may have left without a word, and shots would follow it here.
        if (_actor->_pActorData()) _actor->_pActorData()->ClearFlags();
    }
    _goPooled->transform().SetParent(&_goHook->transform());
    _goPooled->transform().SetLocalPosition({});
    _goPooled->SetActive(false);
}

SceneObject* PoolHook::TakeDown(bool initialise) {
    if (!_goPooled) return nullptr;
    ++_useTick;
    // From here on the hook counts as in use, though the object is still inactive.
    _goPooled->transform().SetParent(nullptr);
    if (_actor && initialise) _actor->InitialiseActor();
    return _goPooled.Get();
}

void PoolHook::Release() {
    if (_goPooled) _goPooled->SetActive(true);
}

// ---- pools ----

PoolHook* PoolHooks::FindFree(int type) {
    // Take hooks with 3, 1 and 1 uses, the second of them in use: the third is chosen. Among
    // equals the one added first wins, as only a smaller count replaces it.
    PoolHook* best = nullptr;
    if (const auto pool = _pools.find(type); pool != _pools.end())
        for (PoolHook& hook : pool->second)
            if ((!best || hook._pUses() < best->_pUses()) && !hook._pInUse()) best = &hook;
    return best;
}

PoolHook* PoolHooks::Find(int id, int type) {
    const auto pool = _pools.find(type);
    if (pool == _pools.end()) return nullptr;
    const auto found = std::ranges::find(pool->second, id, &PoolHook::_pId);
    return found == pool->second.end() ? nullptr : &*found;
}

PoolHook* PoolHooks::Find(int id) {
    for (const auto& [type, hooks] : _pools)
        if (PoolHook* hook = Find(id, type)) return hook;
    return nullptr;
}
