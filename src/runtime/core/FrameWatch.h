// Tells developers' tools which part of the frame begins. Without anybody who listens that costs nothing.
#pragma once

struct FrameWatch {
    static inline void (*OnPart)(const char* name) = nullptr;
    static void Begin(const char* name) {
        if (OnPart) OnPart(name);
    }
};
