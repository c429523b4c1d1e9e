// The ways of a pirate ashore: to the chest, and home.
#pragma once

#include "ai/navigation/PathTraverser.h"
#include "islands/hopper/BehaveHopper.h"

// Searches a way, follows it, and searches anew when that did not lead there. The last steps need none.
class BehaveHopperMove : public BehaveHopper {
public:
    // Seconds in which he comes no nearer, after which he is fetched: his ship would wait for ever.
    static constexpr float TIME_WITHOUT_PROGRESS_MAX = 25;

    void InitialiseData() override;
    void OnUpdate() override;
    void OnPause() override { Wait(); }
    void OnShutdown() override;

protected:
    virtual bool ChooseGoal() = 0;  // false: there is none, and the behaviour ends
    virtual Vec3 _pGoal() const = 0;
    virtual Vec3 SetUp(PathFinder& finder) = 0;  // the answer is where to look first
    virtual bool UpdateFollowing() = 0;          // false: he needs another way
    virtual void TakeLastSteps() = 0;            // from the place nearest to the goal

    void BeginApproach();  // to another goal
    void Plan(int turns = 0);
    Vec3 _pStart() const;  // of ways
    const PathTraverser& _pTraverser() const { return *_traverser; }
    void TellSteering(bool jumps, float stuck);

    float _timeWithoutProgress = 0;

private:
    enum class eState { WAITING, TRAVERSINGPATH };

    bool DoesComeNearer();
    bool IsThere() const;
    void Wait();
    void UpdateMoving();
    bool DoesPathMiss();
    bool HasFallen(const PathPlot& at) const;
    void Steer(const PathPlot& at);

    eState _stateCurrent = eState::WAITING;
    float _nearest = 0;  // metres from the goal, so far
    int _turns = 0;      // by which the last search looked aside
    bool _isNewPath = false;
    float _heightAtPathPlan = 0;
    std::optional<Vec3> _landing;  // where the jump under way ends
    std::unique_ptr<PathTraverser> _traverser;
};

class BehaveHopperMoveGatherChest : public BehaveHopperMove {
public:
    static constexpr int ID = eBehaviourProject::HOPPER_MOVE_GATHER_CHEST;
    int _pBehaviourType() const override { return ID; }

    void InitialiseData() override;

protected:
    bool ChooseGoal() override;
    Vec3 _pGoal() const override { return _transChest->Position(); }
    Vec3 SetUp(PathFinder& finder) override;
    bool UpdateFollowing() override;
    void TakeLastSteps() override;

private:
    static constexpr float DIST_REPLAN = 1.5f;  // metres that the chest may move
    static constexpr float ARM_LENGTH = 1;      // metres

    Ref<Transform> _transChest;  // or whoever carries it
    Vec3 _posChestAtPathPlan;
};

class BehaveHopperMoveReturnToShip : public BehaveHopperMove {
public:
    static constexpr int ID = eBehaviourProject::HOPPER_MOVE_RETURN_TO_SHIP;
    static constexpr float SHARE_OF_WAY = 0.75f;  // from there his ship takes him aboard
    int _pBehaviourType() const override { return ID; }

protected:
    bool ChooseGoal() override { return true; }
    Vec3 _pGoal() const override;
    Vec3 SetUp(PathFinder& finder) override;
    bool UpdateFollowing() override;
    void TakeLastSteps() override;
};
