// Counters, on/off requests and events.
#include <gtest/gtest.h>

#include "engine/core/AutoEvent.h"
#include "engine/core/BooleanStateRequests.h"
#include "engine/core/JobCounter.h"

namespace {

using namespace TovakEngine;

// Handlers passed to BeginJob are kept until the count falls back to zero. Two begins and one end
// leave the count at 1, so calls is still "("; the second end runs A, then B, then the closing
// handler.
TEST(JobCounterTest, TellsTheFirstBeginningAndTheLastEnd) {
    std::string calls;
    const auto note = [&](char c) { return [&calls, c] { calls += c; }; };
    JobCounter counter(note('('), note(')'));
    counter.BeginJob(note('A'));
    counter.BeginJob(note('B'));
    counter.EndJob();
    EXPECT_EQ(calls, "(");
    counter.EndJob();
    // One end too many must neither run the closing handler again nor push the count below zero,
    // or the next BeginJob would not print "(".
    counter.EndJob();
    EXPECT_EQ(calls, "(AB)");
    counter.BeginJob();
    counter.EndJob();
    EXPECT_EQ(calls, "(AB)()");
}

struct StateRequestsTest : testing::Test {
    // Starts as true so that the write of the default, false, during construction can be seen.
    // state and writes stand before requests because its constructor already calls the lambda that
    // changes them.
    bool state = true;
    int writes = 0;
    BooleanStateRequests requests{[this](bool on) { state = on, ++writes; }, [this] { return state; }};
    BooleanStateRequests::Context a{"a"}, b{"b"}, c{"c"};
};

TEST_F(StateRequestsTest, TheHighestPriorityWins) {
    EXPECT_FALSE(state);
    requests.AddStateRequest(a, 0, true);
    EXPECT_TRUE(state);
    requests.AddStateRequest(b, 1, false);
    EXPECT_FALSE(state);
    requests.AddStateRequest(c, 1, true);  // disagreement at the top: the default
    EXPECT_FALSE(state);
    // The writes are the default, a's true and b's false. c's disagreement gives false again,
    // which is no change and so no write.
    EXPECT_EQ(writes, 3);
    requests.RemoveStateRequest(b);
    EXPECT_TRUE(state);
    requests.RemoveStateRequest(c);
    requests.AddStateRequest(a, 0, false);  // replaces the first
    EXPECT_FALSE(state);
    requests.RemoveStateRequest(a);
    requests.SetDefaultState(true);
    EXPECT_TRUE(state);
}

TEST_F(StateRequestsTest, ARequestMayGoDuringTheWalk) {
    for (auto* source : {&a, &b, &c}) requests.AddStateRequest(*source);
    int count = 0;
    requests.ForEachStateRequest([&](const BooleanStateRequests::Source& source, int, bool) {
        requests.RemoveStateRequest(source);
        ++count;
    });
    EXPECT_EQ(count, 3);
    EXPECT_FALSE(state);
}

TEST(AutoEventTest, OneShotsRunOnceBehindTheLastingOnes) {
    AutoEvent<int> event;
    std::string calls;
    Callback<void(int)> again;
    again = [&](int n) {
        calls += "n" + std::to_string(n);
        // The handler added here must wait for the next event; if it joined the running one,
        // OnEvent(1) would never end.
        event._pOnNextEvent.Add(again);
    };
    event._pOnNextEvent.Add(again);
    event._pOnEvent.Add([&](int n) { calls += "e" + std::to_string(n); });
    event.OnEvent(1);
    event.OnEvent(2);
    EXPECT_EQ(calls, "e1n1e2n2");
    event._pOnNextEvent.Remove(again);
    event.OnEvent(3);
    EXPECT_EQ(calls, "e1n1e2n2e3");
}

}  // namespace
