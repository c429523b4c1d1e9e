/*
 * Lends behaviours to brains, kept by their number, and has a new one made only when none of that
 * number is free. What it lends is bound to the brain but not yet initialised, which the brain
 * does when it puts it on a stack.
 */
#include "ai/BehavePool.h"

#include "ai/BrainActorBase.h"
#include "runtime/core/Log.h"

BehavePool& BehavePool::_pInstance() {
    static BehavePool& pool = *new BehavePool();  // outlives the last brain
    return pool;
}

BehaveBase* BehavePool::GetBehaviour(int id, BrainActorBase& ownerBrain) {
    if (id == eBehaviourCore::USE_DEFAULT) return nullptr;
    std::vector<BehaveData>& all = _behaves[id];
    auto free = std::find_if(all.begin(), all.end(), [](const BehaveData& data) { return !data._inUse; });
    if (free == all.end()) {
        auto made = ownerBrain.CreateBehaviour(id);
        if (!made) {
            Log::Warning("BehavePool::GetBehaviour - SETUP ISSUE behave failed to be created");
            return nullptr;
        }
        // The vector may move its entries as it grows, but the behaviours are held by pointer, so
        // those already lent stay where they are.
        free = all.insert(all.end(), {std::move(made)});
    }
    free->_inUse = true;
    free->_behaveInstance->_pBrain(&ownerBrain);
    return free->_behaveInstance.get();
}

void BehavePool::FreeBehaviour(BehaveBase& behaviour) {
    for (BehaveData& data : _behaves[behaviour._pBehaviourType()]) {
        // An entry that is already free is passed over, so freeing one twice doesn't shut it down
        // twice.
        if (data._behaveInstance.get() != &behaviour || !data._inUse) continue;
        behaviour.Shutdown();
        data._inUse = false;
        return;
    }
}

int BehavePool::_pCount() const {
    size_t count = 0;
    for (const auto& [id, all] : _behaves) count += all.size();
    return int(count);
}
