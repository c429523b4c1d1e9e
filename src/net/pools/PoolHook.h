// What both hubs of pooled objects are made of.
#pragma once

#include <deque>
#include <map>
#include <string>

#include "runtime/core/SceneObject.h"

class ActorLogicProject;

// A pooled object with its hook below the hub. It is free exactly while it hangs there, inactive.
class PoolHook {
public:
    PoolHook(int id, const std::string& name, SceneObject& object, SceneObject& hub, bool isActor);

    int _pId() const { return _id; }
    int64_t _pUses() const { return _useTick; }
    bool _pInUse() const { return _goHook->transform().ChildCount() == 0; }

    void HangUp();
    // It stays inactive. None when somebody has destroyed it.
    SceneObject* TakeDown(bool initialise);
    void Release();  // switches on what was taken down

private:
    int _id;
    int64_t _useTick = 0;
    Ref<SceneObject> _goHook, _goPooled;
    Ref<ActorLogicProject> _actor;  // none for things without a life of their own
};

// The pools of a hub, by the number of their type.
class PoolHooks {
public:
    PoolHook& Add(int type, PoolHook hook) { return _pools[type].emplace_back(std::move(hook)); }
    bool Has(int type) const { return _pools.contains(type); }
    PoolHook* FindFree(int type);  // the least used one, so that all wear alike
    PoolHook* Find(int id, int type);
    PoolHook* Find(int id);

private:
    std::map<int, std::deque<PoolHook>> _pools;  // a hook keeps its place while others are added
};
