/*
 * Checks in which order a queue starts and ends its actions, and what cancelling does to them. The
 * fixture writes a mark for each event and each action adds its own letter, so a whole run can be
 * compared as one text: "<a>!" is a start, the action, its end and the end of all. Plain actions
 * end as soon as they have run, while asynchronous ones stay active until their id is reported
 * complete or cancelled. Actions can be given a group, by which they are cancelled and asked about
 * together.
 */
#include "engine/core/ActionQueue.h"

#include <gtest/gtest.h>

namespace {

using TovakEngine::ActionQueue;
using Start = ActionQueue::EActionStart;

struct ActionQueueTest : testing::Test {
    ActionQueueTest() {
        queue._pOnActionStarted.Add([this](int) { calls += "<"; });
        queue._pOnActionEnded.Add([this](int) { calls += ">"; });
        queue._pOnAllActionsEnded.Add([this] { calls += "!"; });
    }
    int Add(char name, bool isAsync = false, Start start = Start::LAST, ActionQueue::GroupId group = {}) {
        return queue.AddAction([this, name] { calls += name; }, nullptr, isAsync, "", group, start);
    }

    ActionQueue queue{"test"};
    std::string calls;
};

TEST_F(ActionQueueTest, RunsInOrderAndIsEmptyThen) {
    Add('a'), Add('b'), Add('c');
    queue.DoActions();
    EXPECT_EQ(calls, "<a><b><c>!");
    EXPECT_EQ(queue._pTotalCount(), 0);
    // An empty action is refused with -1 and gets no id.
    EXPECT_EQ(queue.AddAction(nullptr), -1);
}

TEST_F(ActionQueueTest, NextGoesBeforeWhatWaits) {
    // Each one goes to the very front, so the later comes first: a, then b a, then c b a.
    Add('a'), Add('b', false, Start::NEXT), Add('c', false, Start::NEXT);
    queue.DoActions();
    EXPECT_EQ(calls, "<c><b><a>!");
}

TEST_F(ActionQueueTest, AsynchronousActionsEndWhenTold) {
    const int a = Add('a', true), b = Add('b', true);
    // The number limits how many may be active together. While a is active the second call starts
    // nothing; with a limit of 2, b can start.
    queue.DoActions(1);
    queue.DoActions(1);
    EXPECT_EQ(calls, "<a");
    queue.DoActions(2);
    EXPECT_EQ(calls, "<a<b");
    queue.OnActionComplete(b);
    EXPECT_FALSE(queue._pIsAllActionsEnded());
    // Starts at once, without DoActions.
    Add('c', true, Start::NOW);
    EXPECT_EQ(calls, "<a<b><c");
    queue.OnActionComplete(a);
    EXPECT_EQ(queue._pActiveCount(), 1);
}

TEST_F(ActionQueueTest, ACancelledActionNeitherRunsNorEndsTwice) {
    struct Group : Referable {
    } group, unused;
    const int active = Add('a', true, Start::LAST, group);
    Add('b', false, Start::LAST, group), Add('c');
    queue.DoActions(1);
    queue.CancelActions(group);
    EXPECT_TRUE(queue.IsAllActionsEnded(group));
    EXPECT_TRUE(queue.IsAllActionsEnded(unused));
    const std::string before = calls;
    // Cancelling has already ended this action, so the late report must not write a second ">".
    queue.OnActionComplete(active);
    EXPECT_EQ(calls, before);
    queue.DoActions();
    EXPECT_EQ(calls.find('b'), calls.npos);
    EXPECT_NE(calls.find('c'), calls.npos);
    EXPECT_TRUE(queue._pIsAllActionsEnded());
}

TEST_F(ActionQueueTest, AnActionThatCancelsItselfEndsOnce) {
    int own = -1;
    // The second function gets the id before the action runs, so the action knows what to cancel.
    queue.AddAction([&] { queue.CancelAction(own); }, [&](int id) { own = id; });
    Add('a');
    queue.DoActions();
    EXPECT_EQ(calls, "<><a>!");
}

TEST_F(ActionQueueTest, WhatFollowsTheLastActionRunsToo) {
    queue._pOnAllActionsEnded.Add([this] {
        // The fixture's handler was added first, so the "!" is already written here. The
        // comparison holds just once and keeps b from being added for ever.
        if (calls == "<a>!") Add('b');
    });
    Add('a');
    queue.DoActions();
    EXPECT_EQ(calls, "<a>!<b>!");
    EXPECT_EQ(queue._pTotalCount(), 0);
}

TEST_F(ActionQueueTest, TimeLimitsHowManyStart) {
    for (char c = 'a'; c < 'h'; ++c) Add(c);
    float clock = 0;
    // The clock moves by 0.25 whenever it is asked, so the result does not hang on real time.
    // Three of the seven actions start within the limit of 1.
    queue.DoActions(1.f, [&] { return clock += 0.25f; });
    EXPECT_EQ(calls, "<a><b><c>");
}

TEST_F(ActionQueueTest, GroupsHaveAnyKey) {
    // A literal and a std::string with the same text are the same group.
    Add('a', true, Start::LAST, "downloads"), Add('b', true, Start::LAST, std::string("downloads")),
        Add('c', true, Start::LAST, 7);
    queue.CancelActions("downloads");
    EXPECT_TRUE(queue.IsAllActionsEnded("downloads"));
    EXPECT_FALSE(queue.IsAllActionsEnded(7));
}

TEST_F(ActionQueueTest, WhatIsCancelledAsItIsAddedKeepsNobodyBack) {
    using enum ActionQueue::EActionRemovePolicy;
    for (const auto policy : {ON_ALL_ENDED, ON_ONE_ENDED, UNMANAGED}) {
        queue.Reset();
        queue.SetActionRemovePolicy(policy);
        calls.clear();
        // Cancelled as soon as its id is known and before it starts: it ends with ">" but has
        // neither "<" nor "x", and a still runs under each policy.
        queue.AddAction([this] { calls += "x"; }, [this](int id) { queue.CancelAction(id); }, false, "", {},
                        Start::NOW);
        Add('a');
        queue.DoActions();
        EXPECT_EQ(calls, "><a>!") << int(policy);
    }
}

}  // namespace
