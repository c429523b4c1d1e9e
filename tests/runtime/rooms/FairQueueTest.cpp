/*
 * Fills a queue with messages of several lines and rooms and checks the order in which they come
 * out. Rooms must share the turns, while the messages of one line keep their order even when they
 * belong to different rooms.
 */
#include "runtime/rooms/FairQueue.h"

#include <gtest/gtest.h>

#include <string>

namespace {

struct Queue : FairQueue<std::string> {
    std::string TakeAll(int count = 1000) {
        std::string all;
        for (; count > 0; --count) {
            const auto next = TakeFirst();
            if (!next) break;
            all += next->message;
        }
        return all;
    }
};

TEST(FairQueueTest, ATalkativeRoomKeepsNobodyWaiting) {
    Queue queue;
    for (int i = 0; i < 200; ++i) queue.Add(i % 2, 1, 16, "x");
    queue.TakeAll(50);
    for (const char* word : {"a", "b", "c"}) queue.Add(5, 2, 16, word);
    queue.Add(6, 3, 1, "d");
    const std::string soon = queue.TakeAll(10);
    // Room 1 still has 150 messages waiting, yet the four words of the other rooms are among the
    // next ten.
    for (const char letter : {'a', 'b', 'c', 'd'}) EXPECT_NE(soon.find(letter), soon.npos) << soon;
    EXPECT_EQ(queue.TakeLast()->message, "x");
    // The ten held four words and so six x, and TakeLast took one more: 143 are left.
    EXPECT_EQ(queue.TakeAll().size(), 200u - 50 - 6 - 1);
}

TEST(FairQueueTest, ALineKeepsItsOrderFromRoomToRoom) {
    Queue queue;
    for (const char* word : {"a", "b", "c"}) queue.Add(1, 1, 10, word);
    for (const char* word : {"d", "e"}) queue.Add(1, 2, 1, word);
    EXPECT_EQ(queue.TakeAll(2), "ab");
    queue.Add(2, 2, 1, "-");
    queue.Add(1, 3, 1, "f");
    std::string rest;
    for (const std::string& word : queue.TakeAllOf(1)) rest += word;
    EXPECT_EQ(rest, "cdef");
    EXPECT_EQ(queue.TakeAll(), "-");
}

}  // namespace
