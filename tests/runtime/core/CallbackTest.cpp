/*
 * Checks when callbacks count as equal and how an event treats its list of handlers while it runs.
 * Removal rests on that equality: a handler is found again by its object, method and bound
 * arguments, or as a copy of the same callable. Bell writes down its calls in order, so the tests
 * can tell which handlers ran, and when.
 */
#include <gtest/gtest.h>

#include "runtime/core/Event.h"

namespace {

struct Bell : Referable {
    std::vector<int> rung;
    void Ring(int times) { rung.push_back(times); }
    // Packs both numbers into one, so 2 rings at tower 9 give 209.
    void RingTower(int times, int tower) { rung.push_back(times * 100 + tower); }
};

void Free(int) {}
void Other(int) {}

TEST(CallbackTest, EqualWhenTheyNameTheSameThing) {
    using Ring = Callback<void(int)>;
    Bell a, b;
    // A copy equals its source, but two lambdas written apart differ even with the same text.
    const Ring callable = [](int) {};
    const std::vector<std::tuple<Ring, Ring, bool>> cases = {
        {Ring(&a, &Bell::Ring), Ring(&a, &Bell::Ring), true},
        {Ring(&a, &Bell::Ring), Ring(&b, &Bell::Ring), false},
        {Ring(&a, &Bell::RingTower, 1), Ring(&a, &Bell::RingTower, 1), true},
        {Ring(&a, &Bell::RingTower, 1), Ring(&a, &Bell::RingTower, 2), false},
        {Ring(Free), Ring(Free), true},
        {Ring(Free), Ring(Other), false},
        {callable, Ring(callable), true},
        {Ring([](int) {}), Ring([](int) {}), false},
        {Ring(), Ring(nullptr), true},
    };
    for (size_t i = 0; i < cases.size(); ++i)
        EXPECT_EQ(std::get<0>(cases[i]) == std::get<1>(cases[i]), std::get<2>(cases[i])) << i;
}

TEST(EventTest, RunsOnTheListAsItWas) {
    Event<int> event;
    Bell bell;
    // Declared before it is set, so that the lambda can name itself for its own removal.
    Callback<void(int)> once;
    once = [&](int) {
        event.Remove(once);
        event.Add(&bell, &Bell::RingTower, 9);
    };
    event.Add(once);
    event.Add(&bell, &Bell::Ring);
    // The handler that is added during this run waits for the next one, so the bell notes only 1.
    // The second run has Ring first and then the new handler.
    event(1);
    EXPECT_EQ(bell.rung, (std::vector<int>{1}));
    event(2);
    EXPECT_EQ(bell.rung, (std::vector<int>{1, 2, 209}));
}

TEST(EventTest, RemoveTakesTheLastEqualHandler) {
    Event<int> event;
    Bell bell;
    event.Add(&bell, &Bell::Ring);
    event.Add(&bell, &Bell::RingTower, 1);
    event.Add(&bell, &Bell::Ring);
    // Had the first Ring gone instead, the order below would be 301, 3.
    event.Remove(&bell, &Bell::Ring);
    // The bound 5 matches nothing, so the list stays as it is.
    event.Remove(&bell, &Bell::RingTower, 5);
    event(3);
    EXPECT_EQ(bell.rung, (std::vector<int>{3, 301}));
}

TEST(EventTest, SkipsHandlersWhoseObjectIsGone) {
    Event<int&> event;
    auto bell = std::make_unique<Bell>();
    event.Add([&](int& n) {
        ++n;
        bell.reset();
    });
    event.Add([&](int& n) { ++n; });
    Event<> gone;
    struct Counter : Referable {
        void Count() { ADD_FAILURE(); }
    };
    auto counter = std::make_unique<Counter>();
    gone.Add(counter.get(), &Counter::Count);
    counter.reset();
    // A handler whose object is gone doesn't count, even before the event is called again.
    EXPECT_TRUE(gone.IsEmpty());
    gone();
    int calls = 0;
    event(calls);
    EXPECT_EQ(calls, 2);
}

TEST(EventTest, AnExceptionSkipsTheRest) {
    Event<> event;
    bool reached = false;
    event.Add([] { throw std::runtime_error("stop"); });
    event.Add([&] { reached = true; });
    // The event doesn't catch it: the caller gets the exception, and later handlers don't run.
    EXPECT_THROW(event(), std::runtime_error);
    EXPECT_FALSE(reached);
}

}  // namespace
