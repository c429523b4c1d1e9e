// Three, two, one, go!
#pragma once

#include "presentation/localisation/ThreeLayerText.h"
#include "runtime/animation/StateMachine.h"

// Idle until StartCounting is called; deactivation breaks a count off, and it does not resume by
// itself.
class CountDown : public Component {
    DESCRIBED(CountDown)
public:
    static constexpr float TIME_PER_STAGE = 1;  // seconds
    // The last entry gets the high beep and the go trigger, so a new text belongs before it.
    static constexpr const char* TEXT_NODES[] = {"3", "2", "1", "GO!"};

    void StartCounting();
    bool _pActive() const { return _stageIndex >= 0; }

    void OnCreation() override;
    void EachFrame() override;
    void OnDeactivation() override { End(); }

private:
    void BeginStage();
    void End();

    // Index into TEXT_NODES, or -1 when idle.
    int _stageIndex = -1;
    float _timerStage = 0;
    Ref<ThreeLayerText> _txt2Stroke;
    Ref<StateMachine> _anims;
};
