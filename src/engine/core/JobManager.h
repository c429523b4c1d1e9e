// Runs jobs that depend on one another, a pass a frame.
#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "runtime/core/Enum.h"
#include "runtime/core/Event.h"

class JobManager {
public:
    enum class EJobState {
        NULL_ = 0,             // registered, not enabled
        WAITING_TO_START = 1,  // for its dependencies or the owner
        RUNNING = 2,
        WAITING_TO_FINISH = 3,  // done, but a dependency is not
        FINISHED = 4,
    };

    class IJob {
    public:
        virtual ~IJob() = default;
        virtual std::string _pName() const = 0;
        virtual bool TryStart() = 0;  // false: not now, ask again
        virtual void Tick() = 0;
        virtual bool _pIsFinished() const = 0;
        virtual bool _pWaitsForPlayer() const { return false; }  // as long as it takes
    };
    class IOwner {
    public:
        virtual ~IOwner() = default;
        virtual std::string _pName() const = 0;
        virtual bool _pCanStartJobs() const = 0;
    };

    explicit JobManager(Ref<IOwner> owner = nullptr) : _owner(std::move(owner)) {}
    JobManager(const JobManager&) = delete;
    ~JobManager();

    void RegisterJob(const Ref<IJob>& job, bool enable);
    void EnableJob(const Ref<IJob>& job);
    void UnregisterJob(const Ref<IJob>& job);
    // Registers a dependency that is unknown yet, without enabling it.
    void AddDependency(const Ref<IJob>& job, const Ref<IJob>& dep);
    void RemoveDependency(const Ref<IJob>& job, const Ref<IJob>& dep);
    void RemoveDependency(const Ref<IJob>& dep);  // from all jobs

    // An exception of a job or handler ends the pass; the next one begins again with the first job.
    void UpdateJobs();

    // Each unfinished job, and what it waits for: "Screens (Sound, Settings), Sound". Without those that wait for the
    // player.
    std::string DescribeUnfinishedJobs() const;
    bool _pHasAllJobsFinished() const { return _numUnfinishedJobs == 0; }
    std::string _pOwnerName() const { return _owner ? _owner->_pName() : "[no owner]"; }
    std::string _pLogTag() const { return "[JobManager:" + _pOwnerName() + "] "; }

    Event<const Ref<IJob>&> _pOnJobStarting, _pOnJobStarted, _pOnJobFinished;
    Event<> _pOnAllJobsFinished;  // each time the last unfinished job has finished

private:
    struct JobData {
        EJobState _state = EJobState::NULL_;
        std::vector<std::shared_ptr<JobData>> _dependencies;  // may run in a circle

        bool _pHasUnfinishedDependencies() const;
    };

    std::shared_ptr<JobData> Find(const Ref<IJob>& job) const;
    void TickJob(const Ref<IJob>& job, JobData& data);
    void TryFinish(const Ref<IJob>& job, JobData& data);

    Ref<IOwner> _owner;
    std::vector<Ref<IJob>> _jobs;  // in order of registration
    std::unordered_map<Ref<IJob>, std::shared_ptr<JobData>> _jobDataDict;
    int _numUnfinishedJobs = 0;  // after the last pass, and those enabled since
};

DESCRIBE_ENUM(JobManager::EJobState, NULL_, WAITING_TO_START, RUNNING, WAITING_TO_FINISH, FINISHED)
