// Moves, and the history of steps that come over the line.
#include <gtest/gtest.h>

#include "Messages.h"
#include "TestActors.h"
#include "actors/MovementNoise.h"
#include "actors/MovementSystemProject.h"
#include "runtime/core/Factories.h"
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

namespace {

enum : uint32_t { HOP = 1, LAND, STRIKE, SULK, FALL };

struct TestMove : MoveProject {
    TestMove(MovementSystemBase& system, uint32_t hash, int priority)
        : MoveProject(system), hash(hash), priority(priority) {}

    uint32_t _pHashId() const override { return hash; }
    int _pPriority() const override { return priority; }
    // Longer than 0.1 s, so at 0.02 s a frame a move lasts about five or six frames.
    bool _pHasCompleted() const override { return _timeSinceStart > 0.1f; }
    bool _pCanAbort() const override { return canAbort; }
    // With `wants` set, a move starts without any call of PlayMove.
    bool ShouldStart() const override { return wants || MoveProject::ShouldStart(); }

    uint32_t hash;
    int priority;
    bool canAbort = true, wants = false;
};

struct TestMoves : MovementSystemProject {
    using MovementSystemProject::MovementSystemProject;

    // Each pair starts a chain of its own. LAND has none: it hangs on HOP as its next move, and so
    // plays only after it here.
    void SetUpMoveChains() override {
        for (const auto& [hash, priority] :
             {std::pair{HOP, 0}, {STRIKE, 10}, {SULK, 10}, {FALL, MoveProject::MOVE_PRIORITY_DEATH}})
            AddChain(Make<TestMove>(hash, priority));
        Move(HOP)._pMoveNext(&Make<TestMove>(LAND, 0));
    }
    // Looks through the moves made here, LAND included, and leaves an unknown hash to the base
    // class.
    int GetMovePriority(uint32_t hash) const override {
        for (const auto& move : made)
            if (move->hash == hash) return move->priority;
        return MovementSystemProject::GetMovePriority(hash);
    }
    std::string GetMoveNameFromHash(uint32_t hash) const override { return "move " + std::to_string(hash); }

    // Hides the base's Make, and calls it by its full name, since the plain name would call this
    // one again without end. Each move is also noted in `made`, where GetMovePriority and Move
    // find it.
    template <class T>
    T& Make(uint32_t hash, int priority) {
        T& move = MovementSystemProject::Make<T>(hash, priority);
        made.emplace_back(move);
        return move;
    }
    // The hash must belong to a move already made. For another one find_if gives end(), which must
    // not be dereferenced.
    TestMove& Move(uint32_t hash) {
        return **std::find_if(made.begin(), made.end(), [&](const auto& move) { return move->hash == hash; });
    }

    std::vector<Ref<TestMove>> made;
};

class MovesTest : public testing::Test {
protected:
    MovesTest() {
        WriteRafts(assets);
        Game::Start();
        // The Raft blueprint names "MovementSystemProject" as its system of moves. TestMoves has
        // to be registered under that name before the raft is created, or the raft would not get
        // it and the cast would give null.
        Factories<MovementSystemBase(ActorVisualBase&)>::Add<TestMoves>("MovementSystemProject");
        moves = dynamic_cast<TestMoves*>(ActorDataBase::CreateActor("Raft", {})->_pMovementSystem());
        Game::Step(0.02f);
    }
    ~MovesTest() override { Game::Stop(); }

    // What plays, frame by frame, each only once.
    std::vector<uint32_t> Played(int frames) {
        std::vector<uint32_t> played{moves->_pCurrentMoveHash()};
        while (frames-- > 0) {
            Game::Step(0.02f);
            // Only a change is noted, so HOP, HOP, LAND becomes HOP, LAND. A move that comes again
            // after a pause is listed again, and one that starts and ends within a single step is
            // not seen.
            if (moves->_pCurrentMoveHash() != played.back()) played.push_back(moves->_pCurrentMoveHash());
        }
        return played;
    }

    static constexpr uint32_t NONE = MovementSystemBase::NO_MOVE;
    TestAssets assets;
    Ref<TestMoves> moves;
};

TEST_F(MovesTest, PriorityAndWishDecideWhatInterrupts) {
    // `canAbort` belongs to the move that plays, `abort` and `queue` are what PlayMove is asked
    // with, and `answer` is what it returns.
    struct Case {
        uint32_t playing, asked;
        bool canAbort, abort, queue, answer;
        uint32_t then;
    };
    for (const Case& c : {Case{HOP, STRIKE, true, false, false, true, STRIKE},   // a higher one
                          {STRIKE, SULK, true, false, false, false, STRIKE},     // an equal one
                          {STRIKE, SULK, true, true, false, true, SULK},         // on request
                          {STRIKE, SULK, true, false, true, true, STRIKE},       // waits
                          {STRIKE, FALL, false, true, false, false, STRIKE}}) {  // can't be interrupted
        // All rows share one system, and the fourth leaves STRIKE playing with SULK in the queue.
        // `canAbort` also stays on a move, so each row sets it again.
        moves->ForceStopAllMoves();
        moves->Move(c.playing).canAbort = c.canAbort;
        EXPECT_TRUE(moves->PlayMove(c.playing, false, false));
        // A queued move is answered with true though it does not play yet. In the last row neither
        // the priority of death nor the request to abort helps against a move that refuses.
        EXPECT_EQ(moves->PlayMove(c.asked, c.abort, c.queue), c.answer) << c.playing << c.asked;
        EXPECT_EQ(moves->_pCurrentMoveHash(), c.then);
        EXPECT_EQ(moves->_pHasQueuedMoves(), c.queue);
    }
}

TEST_F(MovesTest, QueuedMovesFollowByPriorityAndOrder) {
    moves->PlayMove(FALL, false, false);
    // SULK and STRIKE both have priority 10 and play in the order asked, HOP with 0 comes last and
    // brings LAND along. The second SULK is accepted, but does not play twice. Between queued
    // moves there is a frame without any, between HOP and LAND there is not.
    for (const uint32_t hash : {HOP, SULK, STRIKE, SULK}) EXPECT_TRUE(moves->PlayMove(hash, false, true));
    // Sixty frames are 1.2 s, more than the five moves need, so a second SULK would have shown
    // itself.
    EXPECT_EQ(Played(60), (std::vector<uint32_t>{FALL, NONE, SULK, NONE, STRIKE, NONE, HOP, LAND, NONE}));
}

TEST_F(MovesTest, AWillingMoveStartsByItselfAndDeathStopsAll) {
    moves->Move(STRIKE).wants = true;
    EXPECT_EQ(Played(2).back(), STRIKE);
    EXPECT_TRUE(moves->_pMoveControllingMovement());
    // No frame passes between the death and the check: the move has to stop within the call
    // itself.
    moves->_pActorLogic()->OnDeath(false, 0, -1);
    EXPECT_EQ(moves->_pCurrentMoveHash(), NONE);
}

TEST_F(MovesTest, AnUnknownMoveStartsNothing) {
    Messages messages;
    EXPECT_FALSE(moves->PlayMove(99, false, false));
    EXPECT_EQ(messages.problems,
              std::vector<std::string>{
                  "MovementSystemBase - StartMove - Move requested not present in dictionary. Move: move 99"});
}

// ---- history ----

class MovementHistoryTest : public testing::Test {
protected:
    MovementHistoryTest() { Game::Start(); }
    ~MovementHistoryTest() override { Game::Stop(); }

    void Add(MovementHistory& history, std::initializer_list<Vec3> steps) {
        for (const Vec3 step : steps) {
            // The clock moves on before each step is added, so the steps lie 0.2 s apart.
            Game::Step(0.2f);
            history.AddHistory(step);
        }
    }
    TestAssets assets;
};

TEST_F(MovementHistoryTest, AveragesTheLastStepsAndBoostsThemWithSpeed) {
    // Three steps are kept, so the leap of 100 drops out. Steps of 1 in 0.2 s are a speed of 5,
    // half of the 10 at which the boost of 0.5 is full, so everything grows by a quarter: 6.25 and
    // 1.25.
    MovementHistory history(3, 0.5f, 10);
    Add(history, {{0, 0, 100}, {0, 0, 1}, {0, 0, 1}, {0, 0, 1}});
    EXPECT_NEAR(history._pAverageDeltaTime(), 0.2f, 1e-4f);
    EXPECT_NEAR(history._pAverageSpeed(), 5 * 1.25f, 1e-3f);
    EXPECT_NEAR(history._pAverageDeltaPos().z, 1.25f, 1e-4f);
    // Now the speed is 45, far above 10, but the boost stops at 0.5: 9 becomes 13.5.
    Add(history, {{0, 0, 9}, {0, 0, 9}, {0, 0, 9}});
    EXPECT_NEAR(history._pAverageDeltaPos().z, 9 * 1.5f, 1e-3f) << "the boost is full";
}

TEST_F(MovementHistoryTest, ATurnForgetsWhatWasBefore) {
    MovementHistory history(3, 0, 10, true);
    // There is room for all three steps, and their plain average would be about (-0.32, 0, 0.33).
    // Only the step after the turn may count, and with a boost of 0 it comes out unchanged.
    Add(history, {{0, 0, 1}, {0.05f, 0, 0}, {-1, 0, 0}});
    EXPECT_EQ(history._pAverageDeltaPos(), (Vec3{-1, 0, 0}));
    EXPECT_EQ(history._pAverageDeltaTime(), 0.25f);
}

TEST_F(MovementHistoryTest, StepsWithinOneFrameHaveNoSpeed) {
    MovementHistory history(2, 0.5f, 10);
    // No game step lies between them, so no time has passed. The speed is then 0 instead of a
    // division by zero, and without speed there is no boost.
    for (int i = 0; i < 4; ++i) history.AddHistory({0, 0, 1});
    EXPECT_EQ(history._pAverageSpeed(), 0);
    EXPECT_EQ(history._pAverageDeltaPos(), (Vec3{0, 0, 1}));
}

// ---- drifting things ----

TEST(MovementNoiseTest, SwaysAboutItsPlaceAndNotInStep) {
    TestAssets assets;
    // The only wave moves by 1 along y. So x has to stay exactly 5, and y within 1 of its place.
    assets.Write("data/Sway.json",
                 R"({ "NoiseProfile": { "_waves": [ { "_move": [0, 1, 0], "_turn": [0, 9, 0] } ] } })");
    assets.WriteScene("Bay", R"({ "objects": [
        { "position": [5, 0, 0], "components": [ { "MovementNoise": { "_noise": "Sway" } } ] },
        { "position": [5, 0, 0], "components": [ { "MovementNoise": { "_noise": "Sway" } } ] } ] })");
    Game::Start();
    const auto buoys = SceneObject::FindAll<MovementNoise>();
    float least = 0, most = 0, apart = 0;
    // 200 steps of 0.05 s are 10 s, time enough to sway well to both sides.
    for (int i = 0; i < 200; ++i) {
        Game::Step(0.05f);
        const Vec3 position = buoys[0]->transform().Position();
        EXPECT_EQ(position.x, 5);
        least = std::min(least, position.y);
        most = std::max(most, position.y);
        // The greatest distance over all frames counts, since two things out of step may still
        // meet at a single moment. Place and profile are the same for both.
        apart = std::max(apart, std::abs(position.y - buoys[1]->transform().Position().y));
    }
    EXPECT_LT(least, -0.3f);
    EXPECT_GT(most, 0.3f);
    EXPECT_GE(least, -1);
    EXPECT_LE(most, 1);
    EXPECT_GT(apart, 0.01f);
    // There is no fixture here to stop the game. The checks above are EXPECTs, which go on after a
    // failure, so this line is still reached.
    Game::Stop();
}

}  // namespace
