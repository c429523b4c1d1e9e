/*
 * Keeps the active event systems sorted by Order(), so that the front one is the current one and
 * the next takes over when it goes.
 */
#include "runtime/interface/EventSystem.h"

#include <algorithm>
#include <vector>

DESCRIBE(EventSystem, Component)

namespace {
std::vector<EventSystem*> running;
}

EventSystem* EventSystem::Current() { return running.empty() ? nullptr : running.front(); }
void EventSystem::OnActivation() {
    // Goes in before the first with a higher order; among equals, the one activated earlier stays
    // ahead.
    const auto isLater = [this](const EventSystem* other) { return other->Order() > Order(); };
    running.insert(std::find_if(running.begin(), running.end(), isLater), this);
}
void EventSystem::OnDeactivation() { std::erase(running, this); }
