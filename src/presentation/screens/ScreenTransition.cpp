#include "presentation/screens/ScreenTransition.h"

#include "presentation/screens/ScreenBase.h"
#include "runtime/core/Log.h"

using TovakEngine::JobCounter;

namespace {

bool Has(const std::vector<Ref<ScreenBase>>& screens, const Ref<ScreenBase>& wanted) {
    return std::find(screens.begin(), screens.end(), wanted) != screens.end();
}

}  // namespace

ScreenTransition::EStage ScreenTransition::_pFirstStage() const {
    if (_order == EOrder::NULL_) return EStage::NULL_;
    return _order == EOrder::OUT_IN ? EStage::OUT : EStage::IN;
}
ScreenTransition::EStage ScreenTransition::_pSecondStage() const {
    if (_order == EOrder::NULL_) return EStage::NULL_;
    return _order == EOrder::OUT_IN ? EStage::IN : EStage::OUT;
}

Ref<ScreenBase> ScreenTransition::_pCurrentScreen() const {
    if (_order == EOrder::IN_OUT) return _screenIn;
    if (_currStage == EStage::NULL_) return nullptr;
    return _currStage == EStage::OUT ? _screenOut : _screenIn;
}

// ---- begin ----

void ScreenTransition::Init(const Ref<ScreenFlow>& screenFlow, const Ref<ScreenBase>& screenIn, Action onComplete) {
    Reset();
    _screenFlow = screenFlow;
    _screenIn = screenIn;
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
    _screenIn = screenIn;
    _order = order;
    FindPersistantLayers();
    _onComplete = std::move(onComplete);
    BeginStage(_pFirstStage());
}

void ScreenTransition::FindPersistantLayers() {
    _keepLayers.clear();
    if (!_screenIn || !_screenOut) return;
    for (const Ref<ScreenBase>& layer : _screenOut->_pLayers())
        if (layer && Has(_screenIn->_pLayers(), layer)) _keepLayers.push_back(layer);
}

bool ScreenTransition::IsKept(const ScreenBase& layer) const {
    return std::any_of(_keepLayers.begin(), _keepLayers.end(),
                       [&](const Ref<ScreenBase>& kept) { return kept == &layer; });
}

// ---- stages ----

void ScreenTransition::BeginStage(EStage stage) {
    _currStage = stage;
    const int run = ++_stageRun;
    const Action end(this, &ScreenTransition::EndStage, run);
    const Ref<ScreenBase> screen = stage == EStage::OUT ? _screenOut : _screenIn;
    if (!screen) return end();
    const auto move = [this, stage](ScreenBase& part, Action done) {
        if (stage == EStage::OUT) part.ExitScreen(true, false, std::move(done));
        else part.ShowScreen(_screenFlow, true, std::move(done));
    };
    // A screen may ask for another one while it arrives: then its layers need not come.
    const auto isWanted = [this, stage, run](const ScreenBase& layer) {
        return !IsKept(layer) && (stage == EStage::OUT || run == _stageRun);
    };
    if (stage == _pSecondStage()) {
        screen->ForEachLayerAsync(true, move, end, isWanted);
        return;
    }
    // Each part blocks the second stage by itself.
    const auto jobs = _currJobs = std::make_shared<JobCounter>(end);
    jobs->BeginJob();
    screen->ForEachLayer(
        true, [&](ScreenBase& part) { move(part, nullptr); }, isWanted);
    jobs->EndJob();
}

void ScreenTransition::EndStage(int run) {
    if (run != _stageRun) return;
    const bool wasFirst = _pIsInFirstStage();
    LeaveStage();
    if (wasFirst) {
        if (_order == EOrder::IN_OUT) FindPersistantLayers();  // the new screen may have chosen others as it arrived
        return BeginStage(_pSecondStage());
    }
    const Action onComplete = std::exchange(_onComplete, nullptr);
    // The new screen may have given up layers while it arrived.
    for (const Ref<ScreenBase>& layer : std::exchange(_keepLayers, {}))
        if (layer && !(_screenIn && Has(_screenIn->_pLayers(), layer))) layer->ExitScreen(false, true);
    onComplete();
}

void ScreenTransition::LeaveStage() {
    _currStage = EStage::NULL_;
    _currJobs.reset();
    ++_stageRun;
}

ScreenTransition::Action ScreenTransition::BlockSecondStage() {
    if (_pIsInFirstStage()) {
        _currJobs->BeginJob();
        return {this, &ScreenTransition::UnblockSecondStage, _stageRun};
    }
    Log::Error(_currStage == EStage::NULL_
                   ? "[ScreenTransition] BlockSecondStage: Unexpected call"
                   : "[ScreenTransition] BlockSecondStage: Unexpected stage: " + ToText(_currStage));
    return nullptr;
}

void ScreenTransition::UnblockSecondStage(int run) {
    if (run != _stageRun) return;
    const auto jobs = _currJobs;  // the last end lets go of it
    jobs->EndJob();
}

// ---- changes on the way ----

void ScreenTransition::Modify(const Ref<ScreenBase>& screenIn, Action onComplete) {
    if (_currStage != EStage::OUT) return Log::Error("[ScreenTransition] Can only modify transition in OUT stage!");
    _screenIn = screenIn;
    _onComplete = std::move(onComplete);
    // Layers that leave already are not kept, even if the new screen has them: it brings them back.
    std::vector<Ref<ScreenBase>> leaving;
    std::erase_if(_keepLayers, [&](const Ref<ScreenBase>& layer) {
        const bool stays = screenIn && Has(screenIn->_pLayers(), layer);
        if (!stays) leaving.push_back(layer);
        return !stays;
    });
    for (const Ref<ScreenBase>& layer : leaving)
        if (layer) layer->ExitScreen(true, false);
}

void ScreenTransition::Cancel() {
    if (_currStage != EStage::IN) return Log::Error("[ScreenTransition] Can only cancel transition in IN stage!");
    _onComplete = nullptr;
    LeaveStage();
    if (!_screenIn) return;
    _screenIn->ForEachLayer(
        true,
        [this](ScreenBase& part) {
            if (part._pScreenFlow() == _screenFlow) part.CancelShowScreen();
        },
        [this](const ScreenBase& layer) { return !IsKept(layer); });
    if (_order == EOrder::IN_OUT) return;  // the old screen is still there, with the layers that were kept
    for (const Ref<ScreenBase>& layer : std::exchange(_keepLayers, {}))
        if (layer) layer->CancelShowScreen();
}

void ScreenTransition::Reset() {
    LeaveStage();
    _screenFlow = nullptr;
    _screenOut = _screenIn = nullptr;
    _order = EOrder::NULL_;
    _keepLayers.clear();
    _onComplete = nullptr;
}
