/*
 * Drives a JobManager once a frame and tells listeners when the start-up is done. Jobs arrive
 * through addToQueue; _objects remembers them for the ordering by name, while the manager gets
 * their dependencies and runs them. BeforeFirstFrame opens the gate that _pCanStartJobs guards.
 */
#include "engine/core/InitialisationFacade.h"

#include <charconv>

#include "runtime/core/Time.h"

DESCRIBE(InitialisationFacade, TovakComponentSingleton<InitialisationFacade>, _orderByNumberPrefix)

void InitialisationFacade::OnInitialise() {
    _jobManager = std::make_unique<JobManager>(this);
    _jobManager->_pOnAllJobsFinished.Add(this, &InitialisationFacade::OnAllJobsFinished);
}

void InitialisationFacade::EachFrame() {
    if (!_jobManager) return;
    _jobManager->UpdateJobs();
    if (_jobManager->_pHasAllJobsFinished()) {
        _unreportedTime = 0;
        return;
    }
    // A start-up that stands still says what it waits for, once.
    constexpr float LongWait = 10;
    _unreportedTime += Time::UnscaledDelta();
    if (_unreportedTime < LongWait) return;
    _unreportedTime = 0;
    const std::string unfinished = _jobManager->DescribeUnfinishedJobs();
    // The exchange stores the new text and gives back the old, so an unchanged list stays quiet
    // and a changed one is logged.
    if (std::exchange(_lastUnfinished, unfinished) != unfinished && !unfinished.empty())
        Log::Warning("[InitialisationFacade] Still waiting for: " + unfinished);
}

void InitialisationFacade::OnAllJobsFinished() {
    _pOnFinished();
    _pOnFinished.Clear();
}

void InitialisationFacade::addToQueue(const Ref<InitialisationObject>& obj) {
    if (!obj || !obj->_pCanInitialise()) return;
    if (std::find(_objects.begin(), _objects.end(), obj) == _objects.end()) {
        _objects.push_back(obj);
        // Must come before the dependencies are read below, because it may give obj a new one.
        // Later objects may get one too, which reaches the manager when they are added again.
        if (_orderByNumberPrefix) DoOrderByNumberPrefix();
    }
    if (!_jobManager) return;
    // Registered with false and enabled only after the loop, so that the job has its dependencies
    // by then.
    _jobManager->RegisterJob(obj, false);
    for (const auto& dependency : obj->_pInitDepends())
        if (dependency && dependency->_pCanInitialise()) _jobManager->AddDependency(obj, dependency);
    _jobManager->EnableJob(obj);
}

void InitialisationFacade::removeFromQueue(const Ref<InitialisationObject>& obj) {
    if (_jobManager) _jobManager->UnregisterJob(obj);
    std::erase(_objects, obj);
}

// The jobs have entered themselves at their creation; now their dependencies are complete. Jobs on inactive children,
// which have had no creation, join here.
void InitialisationFacade::BeforeFirstFrame() {
    _queueStartTime = Time::RealNow();
    for (const Transform* child : std::vector(transform().Children()))
        addToQueue(child->Object().Get<InitialisationObject>());
}

namespace {

bool BeginsWithDigit(std::string_view name) { return !name.empty() && name[0] >= '0' && name[0] <= '9'; }

// Takes the number from the front; none reads as 0.
uint32_t TakeNumber(std::string_view& name) {
    uint32_t number = 0;
    // Without a digit nothing is cut off and number stays 0. A number too large for 32 bits is cut
    // off whole and counts as the largest.
    const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), number);
    name.remove_prefix(size_t(end - name.data()));
    return error == std::errc::result_out_of_range ? UINT32_MAX : number;
}

bool TakeDot(std::string_view& name) {
    if (!name.starts_with('.')) return false;
    name.remove_prefix(1);
    return true;
}

// By dotted numbers: 1.2 before 1.10, 1 equal to 1.0; names without one come first.
bool ComesBefore(std::string_view a, std::string_view b) {
    if (!BeginsWithDigit(a) || !BeginsWithDigit(b)) return !BeginsWithDigit(a) && BeginsWithDigit(b);
    // For "1" and "1.0" the first round ties at 1; the second reads 0 from the emptied name and 0
    // from the other, so neither comes before.
    while (true) {
        const uint32_t numberA = TakeNumber(a), numberB = TakeNumber(b);
        if (numberA != numberB) return numberA < numberB;
        const bool dotA = TakeDot(a), dotB = TakeDot(b);
        if (!dotA && !dotB) return false;
    }
}

}  // namespace

void InitialisationFacade::DoOrderByNumberPrefix() {
    std::erase_if(_objects, [](const auto& object) { return !object; });
    std::stable_sort(_objects.begin(), _objects.end(),
                     [](const auto& a, const auto& b) { return ComesBefore(a->_pName(), b->_pName()); });
    // Sorting has put names without a number first, so a numbered predecessor means that this one
    // is numbered too. If 2 joins 1 and 3 later, 3 keeps its dependency on 1 and gets one on 2.
    for (size_t i = 1; i < _objects.size(); ++i)
        if (BeginsWithDigit(_objects[i - 1]->_pName())) _objects[i]->AddInitialisationDependency(_objects[i - 1]);
}
