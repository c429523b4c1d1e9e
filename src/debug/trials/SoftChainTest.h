// A rope by itself, to find its settings by: what is changed here counts at once. `workshop SoftChainTest` shows it.
#pragma once

#include "engine/physics/SoftChain.h"
#include "runtime/core/Component.h"

class SoftChainTest : public Component {
    DESCRIBED(SoftChainTest)
public:
    const TovakEngine::Physics::SoftChain& _pChain() const { return *_chain; }

    void OnCreation() override { _chain = std::make_unique<TovakEngine::Physics::SoftChain>(_chainParameters); }
    void BeforeFirstFrame() override;
    void EachPhysicsStep() override;
    void EachFrame() override;

private:
    TovakEngine::Physics::SoftChain::Parameters _chainParameters;  // authored
    float _bendAngleDeg = 0;                                       // authored: at first
    float _timeStep = 0.005f;                                      // authored: seconds

    std::unique_ptr<TovakEngine::Physics::SoftChain> _chain;
    float _timeAcc = 0;
};
