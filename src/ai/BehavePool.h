// The behaviours of all brains: made once, used again and again.
#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "ai/BehaveBase.h"

class BehavePool {
public:
    static BehavePool& _pInstance();

    // Bound to the brain, which makes it if no free one is left. None for a number that it can't make.
    BehaveBase* GetBehaviour(int id, BrainActorBase& ownerBrain);
    // Shuts it down.
    void FreeBehaviour(BehaveBase& behaviour);
    int _pCount() const;  // free ones, too

private:
    struct BehaveData {
        std::unique_ptr<BehaveBase> _behaveInstance;
        bool _inUse = false;
    };
    std::unordered_map<int, std::vector<BehaveData>> _behaves;
};
