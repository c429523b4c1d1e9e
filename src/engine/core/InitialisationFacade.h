// Runs the start-up jobs of all scenes.
#pragma once

#include <memory>
#include <vector>

#include "engine/core/InitialisationObject.h"
#include "engine/core/TovakComponentSingleton.h"

class InitialisationFacade : public TovakComponentSingleton<InitialisationFacade>, public JobManager::IOwner {
    DESCRIBED(InitialisationFacade)
public:
    // Run once, when all jobs have finished; what is added while they run is dropped with them.
    Event<> _pOnFinished;
    bool _pHasFinished() const { return !_jobManager || _jobManager->_pHasAllJobsFinished(); }

    // Called by the jobs themselves. Adding a known job again hands over the dependencies it has got meanwhile.
    void addToQueue(const Ref<InitialisationObject>& obj);
    void removeFromQueue(const Ref<InitialisationObject>& obj);

    std::string _pName() const override { return "InitialisationFacade"; }
    bool _pCanStartJobs() const override { return _queueStartTime > 0; }

    void OnInitialise() override;
    void BeforeFirstFrame() override;
    void EachFrame() override;

private:
    void DoOrderByNumberPrefix();
    void OnAllJobsFinished();

    bool _orderByNumberPrefix = false;  // authored: "1_Settings" before "2_Screens", each waits for the one before

    double _queueStartTime = 0;  // real time; no job starts before it is set
    float _unreportedTime = 0;
    std::string _lastUnfinished;  // that were told of last
    std::unique_ptr<JobManager> _jobManager;
    std::vector<Ref<InitialisationObject>> _objects;
};
