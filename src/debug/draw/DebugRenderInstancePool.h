// A pool of things that developers put into the world for one frame: all come back at its end.
#pragma once

#include "engine/core/InstancePool.h"

template <class PoolType, class TemplateType>
class DebugRenderInstancePool : public TovakEngine::OnDemandInstancePool<PoolType, TemplateType> {
public:
    void OnActivation() override { this->Start(TakeAllBack()); }

private:
    Routine TakeAllBack() {
        while (this->IsRunning()) {
            co_await EndOfFrame();
            this->ReturnAllToPool();
        }
    }
};
