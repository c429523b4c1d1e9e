/*
 * Runs one change of screens as an IN and an OUT stage, in either order. Init stores the screens
 * and begins a stage, BeginStage moves the layers that have to move, and EndStage goes on to the
 * second stage or runs the completion callback. _stageRun rises whenever a stage begins or is
 * left, so a callback that carries an older number is ignored. Modify and Cancel change a running
 * transition, and which layers must go is judged against the current _screenIn.
 */
#include "presentation/screens/ScreenTransition.h"

#include "presentation/screens/ScreenBase.h"
#include "runtime/core/Log.h"

using TovakEngine::JobCounter;

ScreenTransition::EStage ScreenTransition::_pFirstStage() const {
    if (_order == EOrder::NULL_) return EStage::NULL_;
    return _order == EOrder::OUT_IN ? EStage::OUT : EStage::IN;
}
ScreenTransition::EStage ScreenTransition::_pSecondStage() const {
    if (_order == EOrder::NULL_) return EStage::NULL_;
    return _order == EOrder::OUT_IN ? EStage::IN : EStage::OUT;
}

Ref<ScreenBase> ScreenTransition::_pCurrentScreen() const {
    // Holds in both stages and also after Cancel, which has by then put the old screen into
    // _screenIn; ScreenFlow relies on that to find what is still in place.
    if (_order == EOrder::IN_OUT) return _screenIn;
    if (_currStage == EStage::NULL_) return nullptr;
    return _currStage == EStage::OUT ? _screenOut : _screenIn;
}

// ---- begin ----

void ScreenTransition::Init(const Ref<ScreenFlow>& screenFlow, const Ref<ScreenBase>& screenIn, Action onComplete) {
    Reset();
    _screenFlow = screenFlow;
    _screenIn = screenIn;
    // With this order IN is the second stage, so the transition is complete after it and no OUT
    // stage follows.
    _order = EOrder::OUT_IN;
    _onComplete = std::move(onComplete);
    BeginStage(EStage::IN);
}

void ScreenTransition::Init(const Ref<ScreenFlow>& screenFlow, const Ref<ScreenBase>& screenOut,
                            const Ref<ScreenBase>& screenIn, EOrder order, Action onComplete) {
    Reset();
    if (!screenOut) return Log::Error("[ScreenTransition] Init: Null screenOut");
    if (order == EOrder::NULL_) return Log::Error("[ScreenTransition] Init: Unexpected order: " + ToText(order));
    _screenFlow = screenFlow;
    _screenOut = screenOut;
    _oldLayers = screenOut->_pLayers();
    _screenIn = screenIn;
    _order = order;
    _onComplete = std::move(onComplete);
    BeginStage(_pFirstStage());
}

// ---- layers: those that both screens have stay ----

bool ScreenTransition::IsHere(const ScreenBase& part) const {
    return part._pScreenFlow() == _screenFlow && part._pCurrentTweenType() != ScreenBase::ScreenTweenType::TweenOut;
}

bool ScreenTransition::IsUnwanted(const ScreenBase& part) const {
    // Without a new screen, every layer that is here is unwanted.
    return IsHere(part) && !(_screenIn && _screenIn->HasLayer(part));
}

// Layers that stayed for a new screen which does not have them any more.
void ScreenTransition::ExitUnwantedLayers(bool isImmediate) {
    // Goes through a copy, since a layer's leaving may start another transition, which clears
    // _oldLayers.
    for (const Ref<ScreenBase>& layer : std::vector(_oldLayers))
        if (layer && IsUnwanted(*layer)) layer->ExitScreen(true, isImmediate);
}

// ---- stages ----

void ScreenTransition::BeginStage(EStage stage) {
    _currStage = stage;
    const int run = ++_stageRun;
    const Action end(this, &ScreenTransition::EndStage, run);
    const Ref<ScreenBase> screen = stage == EStage::OUT ? _screenOut : _screenIn;
    // With no screen for this stage, as when nothing is to follow, it ends at once.
    if (!screen) return end();
    const auto move = [this, stage](ScreenBase& part, Action done) {
        if (stage == EStage::OUT) part.ExitScreen(true, false, std::move(done));
        else part.ShowScreen(_screenFlow, true, std::move(done));
    };
    // If A has the layers bg and menu and B has bg and shop, OUT moves only menu and IN only shop.
    const auto isMoving = [this, stage, run](const ScreenBase& layer) {
        if (stage == EStage::OUT) return IsUnwanted(layer);
        return run == _stageRun && !IsHere(layer);  // as it arrived, the screen may have led on to another one
    };
    if (stage == _pSecondStage()) {
        screen->ForEachLayerAsync(true, move, end, isMoving);
        return;
    }
    // Each part blocks the second stage by itself.
    const auto jobs = _currJobs = std::make_shared<JobCounter>(end);
    // This job spans the loop, so that the stage can't end while parts are still being started. If
    // no part blocks, the stage ends with EndJob below.
    jobs->BeginJob();
    screen->ForEachLayer(
        true, [&](ScreenBase& part) { move(part, nullptr); }, isMoving);
    jobs->EndJob();
}

void ScreenTransition::EndStage(int run) {
    // Not after a first IN stage: there the old layers are still waiting to leave in the OUT
    // stage, and this would remove them at once.
    if (run == _stageRun && _pIsInSecondStage()) ExitUnwantedLayers(true);
    if (run != _stageRun) return;  // their leaving may have led on, too
    // Read before LeaveStage, which clears the stage.
    const bool wasFirst = _pIsInFirstStage();
    LeaveStage();
    // The completion callback is taken out of its field before it runs, so it can start a new
    // transition that stores its own.
    if (wasFirst) BeginStage(_pSecondStage());
    else std::exchange(_onComplete, nullptr)();
}

void ScreenTransition::LeaveStage() {
    _currStage = EStage::NULL_;
    _currJobs.reset();
    ++_stageRun;
}

ScreenTransition::Action ScreenTransition::BlockSecondStage() {
    if (_pIsInFirstStage()) {
        _currJobs->BeginJob();
        // The action keeps its own counter. Called after a cancel, it ends a job of the old stage,
        // whose run number no longer counts, and leaves the new stage alone.
        return [jobs = _currJobs] { jobs->EndJob(); };
    }
    Log::Error(_currStage == EStage::NULL_
                   ? "[ScreenTransition] BlockSecondStage: Unexpected call"
                   : "[ScreenTransition] BlockSecondStage: Unexpected stage: " + ToText(_currStage));
    return nullptr;
}

// ---- changes on the way ----

void ScreenTransition::Modify(const Ref<ScreenBase>& screenIn, Action onComplete) {
    if (_currStage != EStage::OUT) return Log::Error("[ScreenTransition] Can only modify transition in OUT stage!");
    _screenIn = screenIn;
    _onComplete = std::move(onComplete);
    // If bg stayed because B has it and C does not, bg has to leave now too, with its tween.
    ExitUnwantedLayers(false);
}

// Returns false if a layer's leaving has begun another stage meanwhile; the caller must then give
// up its own request.
bool ScreenTransition::Cancel() {
    if (_currStage != EStage::IN) {
        Log::Error("[ScreenTransition] Can only cancel transition in IN stage!");
        return true;
    }
    _onComplete = nullptr;
    LeaveStage();
    // Taken after LeaveStage has raised the number, so a difference at the end comes from the
    // calls below.
    const int run = _stageRun;
    // What was to arrive over the old screen leaves it there.
    const Ref<ScreenBase> cancelled = std::exchange(_screenIn, _order == EOrder::IN_OUT ? _screenOut : nullptr);
    // _screenIn is now the old screen, whose layers therefore stay, or null after OUT_IN, where
    // nothing is kept.
    ExitUnwantedLayers(true);
    if (cancelled)
        cancelled->ForEachLayer(true, [this](ScreenBase& part) {
            if (IsUnwanted(part)) part.CancelShowScreen();
        });
    return run == _stageRun;
}

void ScreenTransition::Reset() {
    LeaveStage();
    _screenFlow = nullptr;
    _screenOut = _screenIn = nullptr;
    _oldLayers.clear();
    _order = EOrder::NULL_;
    _onComplete = nullptr;
}
