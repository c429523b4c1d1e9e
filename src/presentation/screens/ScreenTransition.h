// Takes a flow from one screen to the next, in two stages.
#pragma once

#include <memory>
#include <vector>

#include "engine/core/JobCounter.h"
#include "runtime/core/Enum.h"

class ScreenBase;
class ScreenFlow;

// The second stage waits until the screens of the first one have softly completed; the transition is complete when
// those of the second one have completed for good.
class ScreenTransition : public Referable {
public:
    enum class EStage { NULL_ = 0, OUT = 1, IN = 2 };
    // OUT_IN: the old screen leaves, then the new one arrives. IN_OUT: it arrives over the old one.
    enum class EOrder { NULL_ = 0, OUT_IN = 1, IN_OUT = 2 };
    using Action = Callback<void()>;

    void Init(const Ref<ScreenFlow>& screenFlow, const Ref<ScreenBase>& screenIn, Action onComplete);
    void Init(const Ref<ScreenFlow>& screenFlow, const Ref<ScreenBase>& screenOut, const Ref<ScreenBase>& screenIn,
              EOrder order, Action onComplete);
    // Another screen arrives instead, while the old one still leaves.
    void Modify(const Ref<ScreenBase>& screenIn, Action onComplete);
    void Modify(const Ref<ScreenBase>& screenIn) { Modify(screenIn, _onComplete); }
    void Modify(Action onComplete) { ModifyOnComplete(std::move(onComplete)); }
    void ModifyOnComplete(Action onComplete) { _onComplete = std::move(onComplete); }
    // Hides what is arriving. False when that has led on to another screen.
    bool Cancel();
    void Reset();
    // The second stage waits until the answer is called.
    Action BlockSecondStage();

    EOrder _pOrder() const { return _order; }
    EStage _pCurrentStage() const { return _currStage; }
    EStage _pFirstStage() const;
    EStage _pSecondStage() const;
    bool _pIsInFirstStage() const { return _currStage != EStage::NULL_ && _currStage == _pFirstStage(); }
    bool _pIsInSecondStage() const { return _currStage != EStage::NULL_ && _currStage == _pSecondStage(); }
    const Ref<ScreenBase>& _pScreenOut() const { return _screenOut; }
    const Ref<ScreenBase>& _pScreenIn() const { return _screenIn; }
    Ref<ScreenBase> _pCurrentScreen() const;

private:
    void BeginStage(EStage stage);
    void EndStage(int run);
    void LeaveStage();
    bool IsHere(const ScreenBase& part) const;  // in this flow, and does not leave
    bool IsUnwanted(const ScreenBase& part) const;
    void ExitUnwantedLayers(bool isImmediate);

    Ref<ScreenFlow> _screenFlow;
    Ref<ScreenBase> _screenOut, _screenIn;
    std::vector<Ref<ScreenBase>> _oldLayers;  // of the old screen, as it began to leave
    EOrder _order = EOrder::NULL_;
    EStage _currStage = EStage::NULL_;
    int _stageRun = 0;  // tells the running stage from earlier ones, whose ends count no more
    Action _onComplete;
    std::shared_ptr<TovakEngine::JobCounter> _currJobs;  // of the first stage, while it runs
};
DESCRIBE_ENUM(ScreenTransition::EStage, NULL_, OUT, IN)
DESCRIBE_ENUM(ScreenTransition::EOrder, NULL_, OUT_IN, IN_OUT)
