/*
 * Moves registered jobs through their states, one pass over the list per UpdateJobs call. Each job
 * has a record in the dictionary, and dependencies point to records, not jobs. A job starts once
 * its dependencies have finished and the owner allows it, is ticked while it runs, and is held
 * back at the end if an unfinished dependency was added meanwhile.
 */
#include "engine/core/JobManager.h"

#include <algorithm>

#include "engine/core/Extensions.h"

bool JobManager::JobData::_pHasUnfinishedDependencies() const {
    return std::any_of(_dependencies.begin(), _dependencies.end(),
                       [](const auto& dependency) { return dependency->_state != EJobState::FINISHED; });
}

std::shared_ptr<JobManager::JobData> JobManager::Find(const Ref<IJob>& job) const {
    const auto found = _jobDataDict.find(job);
    return found == _jobDataDict.end() ? nullptr : found->second;
}

JobManager::~JobManager() {
    // Records hold one another by shared pointer, so those in a circle would never be freed unless
    // the links are cut here.
    for (const auto& [job, data] : _jobDataDict) data->_dependencies.clear();
}

void JobManager::RegisterJob(const Ref<IJob>& job, bool enable) {
    if (!job) return;
    if (!Find(job)) {
        _jobs.push_back(job);
        _jobDataDict[job] = std::make_shared<JobData>();
    }
    if (enable) EnableJob(job);
}

void JobManager::EnableJob(const Ref<IJob>& job) {
    const auto data = Find(job);
    // Lets through only a job that is not yet enabled, so a second call neither counts it twice
    // nor runs a finished job again.
    if (!data || data->_state != EJobState::NULL_) return;
    data->_state = EJobState::WAITING_TO_START;
    ++_numUnfinishedJobs;
}

void JobManager::UnregisterJob(const Ref<IJob>& job) {
    // Must come before the record goes: Find needs it to clear the dependents' links, and they
    // could otherwise wait forever on a state that no longer changes.
    RemoveDependency(job);
    std::erase(_jobs, job);
    _jobDataDict.erase(job);
}

void JobManager::AddDependency(const Ref<IJob>& job, const Ref<IJob>& dep) {
    const auto data = Find(job);
    if (!data || !dep) return;
    RegisterJob(dep, false);
    const auto dependency = Find(dep);
    auto& dependencies = data->_dependencies;
    if (std::find(dependencies.begin(), dependencies.end(), dependency) == dependencies.end())
        dependencies.push_back(dependency);
}

void JobManager::RemoveDependency(const Ref<IJob>& job, const Ref<IJob>& dep) {
    const auto data = Find(job), dependency = Find(dep);
    if (data && dependency) std::erase(data->_dependencies, dependency);
}

void JobManager::RemoveDependency(const Ref<IJob>& dep) {
    for (const auto& job : _jobs) RemoveDependency(job, dep);
}

void JobManager::UpdateJobs() {
    const int before = _numUnfinishedJobs;
    int unfinished = 0;
    // Jobs may be added and taken out while the pass runs.
    for (size_t i = 0; i < _jobs.size(); ++i) {
        const Ref<IJob> job = _jobs[i];
        const auto data = Find(job);
        if (!job) {  // destroyed without a word: it was never active
            UnregisterJob(job);
            // At index 0 this wraps round, and the loop's increment brings it back to 0.
            --i;
            continue;
        }
        if (data->_state == EJobState::FINISHED) continue;
        TickJob(job, *data);
        // Jobs not yet enabled count too, so one of them holds back the all-finished event.
        if (data->_state != EJobState::FINISHED) ++unfinished;
    }
    _numUnfinishedJobs = unfinished;
    if (before != 0 && unfinished == 0) _pOnAllJobsFinished();
}

void JobManager::TickJob(const Ref<IJob>& job, JobData& data) {
    const bool mayStart = !_owner || _owner->_pCanStartJobs();
    if (mayStart && data._state == EJobState::WAITING_TO_START && !data._pHasUnfinishedDependencies()) {
        _pOnJobStarting(job);
        if (job->TryStart()) {
            data._state = EJobState::RUNNING;
            _pOnJobStarted(job);
        }
    }
    // A job started just above gets its first tick in the same pass. If A depends on B, B is
    // registered first and finishes at that tick, A can start in this pass too; registered the
    // other way round, A waits for the next.
    if (data._state == EJobState::RUNNING) {
        job->Tick();
        if (job->_pIsFinished()) TryFinish(job, data);
    } else if (data._state == EJobState::WAITING_TO_FINISH) TryFinish(job, data);
}

void JobManager::TryFinish(const Ref<IJob>& job, JobData& data) {
    if (data._pHasUnfinishedDependencies()) {
        data._state = EJobState::WAITING_TO_FINISH;
        return;
    }
    data._state = EJobState::FINISHED;
    _pOnJobFinished(job);
}

std::string JobManager::DescribeUnfinishedJobs() const {
    std::vector<std::string> unfinished;
    for (const Ref<IJob>& job : _jobs) {
        const auto data = Find(job);
        if (!job || !data || data->_state == EJobState::FINISHED || data->_state == EJobState::NULL_) continue;
        if (job->_pWaitsForPlayer()) continue;
        std::vector<std::string> waitsFor;
        // Records carry no names, so the names are found by matching the record of each listed
        // job.
        for (const Ref<IJob>& other : _jobs) {
            const auto dependency = Find(other);
            const auto& all = data->_dependencies;
            if (other && dependency && dependency->_state != EJobState::FINISHED &&
                std::find(all.begin(), all.end(), dependency) != all.end())
                waitsFor.push_back(other->_pName());
        }
        const std::string others = Extensions::StringJoin(waitsFor, ", ");
        unfinished.push_back(job->_pName() + (others.empty() ? "" : " (" + others + ")"));
    }
    return Extensions::StringJoin(unfinished, ", ");
}
