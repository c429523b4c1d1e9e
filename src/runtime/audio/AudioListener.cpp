/*
 * Keeps the active listeners in order of activation and answers with the first one's place.
 */
#include "runtime/audio/AudioListener.h"

#include <vector>

#include "runtime/core/Transform.h"

DESCRIBE(AudioListener, Component)

namespace {

std::vector<AudioListener*> listeners;
AudioListener::Ear lastEar;

}  // namespace

AudioListener::Ear AudioListener::Now() {
    if (!listeners.empty()) lastEar = {listeners[0]->transform().Position(), listeners[0]->transform().Rotation()};
    return lastEar;
}
void AudioListener::OnActivation() { listeners.push_back(this); }
void AudioListener::OnDeactivation() {
    // Notes the place while this one is still listed, for when none is left.
    Now();
    std::erase(listeners, this);
}
