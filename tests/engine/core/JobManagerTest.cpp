/*
 * Checks in which pass a job manager starts and finishes its jobs. Each call of UpdateJobs walks
 * the jobs in the order they were registered, and a job waits until its dependencies have
 * finished. Listeners write finished jobs into notes, with "all" once none is left. The fake jobs
 * and the fake owner have switches for refusing to start and for finishing later.
 */
#include "engine/core/JobManager.h"

#include <gtest/gtest.h>

namespace {

std::vector<std::string> notes;

struct Job : Referable, JobManager::IJob {
    explicit Job(std::string name) : name(std::move(name)) {}
    std::string _pName() const override { return name; }
    bool TryStart() override {
        ++asked;
        // Set even when the job declines, so a refused start must not count as finished.
        isFinished = isFinished || finishesAtOnce;
        return mayStart;
    }
    void Tick() override {}
    bool _pIsFinished() const override { return isFinished; }

    std::string name;
    bool mayStart = true, finishesAtOnce = true, isFinished = false;
    int asked = 0;
};

struct Owner : Referable, JobManager::IOwner {
    std::string _pName() const override { return "harbour"; }
    bool _pCanStartJobs() const override { return canStart; }
    bool canStart = true;
};

class JobManagerTest : public testing::Test {
protected:
    JobManagerTest() {
        manager._pOnJobFinished.Add([](const Ref<JobManager::IJob>& job) { notes.push_back(job->_pName()); });
        manager._pOnAllJobsFinished.Add([] { notes.push_back("all"); });
    }
    std::vector<std::string> Pass() {
        // Empties the notes as it hands them back, so each expectation sees a single pass.
        manager.UpdateJobs();
        return std::exchange(notes, {});
    }
    void Register(std::initializer_list<Job*> jobs) {
        for (Job* job : jobs) manager.RegisterJob(job, true);
    }

    Owner owner;
    JobManager manager{&owner};
    Job a{"a"}, b{"b"}, c{"c"};
};

using Notes = std::vector<std::string>;

// The walk reaches a before c, so c finds its dependency already met. A further pass does not
// report "all" again.
TEST_F(JobManagerTest, ADependencyEarlierInTheListIsMetInTheSamePass) {
    Register({&a, &b, &c});
    manager.AddDependency(&c, &a);
    EXPECT_EQ(Pass(), (Notes{"a", "b", "c", "all"}));
    EXPECT_EQ(Pass(), Notes());
}

TEST_F(JobManagerTest, ADependencyLaterInTheListIsMetInTheNextPass) {
    Register({&a, &b, &c});
    manager.AddDependency(&a, &c);
    // The walk passes a before c has finished and does not go back to it.
    EXPECT_EQ(Pass(), (Notes{"b", "c"}));
    EXPECT_EQ(Pass(), (Notes{"a", "all"}));
    Job late("late");
    Register({&late});
    // A new job reopens a manager that was done, and "all" is reported a second time.
    EXPECT_FALSE(manager._pHasAllJobsFinished());
    EXPECT_EQ(Pass(), (Notes{"late", "all"}));
}

TEST_F(JobManagerTest, AJobThatDeclinesIsAskedInEveryPass) {
    a.mayStart = false;
    Register({&a});
    int starting = 0;
    manager._pOnJobStarting.Add([&](const Ref<JobManager::IJob>&) { ++starting; });
    Pass();
    Pass();
    EXPECT_EQ(a.asked, 2);
    // Listeners hear of a start before the job is asked, so a refusal counts here too. An owner
    // that may not start jobs stops the asking altogether.
    EXPECT_EQ(starting, 2);
    owner.canStart = false;
    Pass();
    EXPECT_EQ(a.asked, 2);
}

TEST_F(JobManagerTest, ADependencyAddedWhileRunningHoldsTheFinishBack) {
    a.finishesAtOnce = b.finishesAtOnce = false;
    Register({&a, &b});
    Pass();
    manager.AddDependency(&a, &b);
    a.isFinished = true;
    // Job a is done by its own account but has to wait for b. As a stands before b in the list,
    // its finish comes one pass after that of b.
    EXPECT_EQ(Pass(), Notes());
    b.isFinished = true;
    EXPECT_EQ(Pass(), (Notes{"b"}));
    EXPECT_EQ(Pass(), (Notes{"a", "all"}));
}

TEST_F(JobManagerTest, AnUnknownDependencyWaitsUntilItIsEnabledOrGone) {
    Register({&a});
    manager.AddDependency(&a, &b);
    EXPECT_EQ(Pass(), Notes());
    {
        Job neverActive("never");
        // This job is destroyed at the end of the block without ever being registered, and from
        // then on a no longer waits for it. Job b still lives, so it holds a back until it is
        // enabled and finished.
        manager.AddDependency(&a, &neverActive);
    }
    manager.EnableJob(&b);
    EXPECT_EQ(Pass(), (Notes{"b"}));
    EXPECT_EQ(Pass(), (Notes{"a", "all"}));
}

}  // namespace
