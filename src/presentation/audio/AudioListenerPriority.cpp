/*
 * Leaves one sound listener enabled out of all that registered: the running one with the highest
 * priority. Creation and destruction only maintain the shared list; the choice is made in
 * RefreshEnabledInstance.
 */
#include "presentation/audio/AudioListenerPriority.h"

#include "runtime/audio/AudioListener.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(AudioListenerPriority, Component, _priority)

void AudioListenerPriority::OnCreation() {
    _listener = Object().Get<AudioListener>();
    if (_listener) return _instances.push_back(this);
    Log::Error(std::string(LOG_TAG) + "There is no sound listener on this object", &Object());
    Destroy(*this);
}

void AudioListenerPriority::OnDestruction() {
    std::erase_if(_instances, [this](const auto& instance) { return !instance || instance == this; });
}

void AudioListenerPriority::RefreshEnabledInstance() {
    Ref<AudioListenerPriority> winner;
    // The strict comparison lets the earliest registered win a tie.
    for (const auto& instance : _instances)
        if (instance && instance->IsRunning() && (!winner || instance->_priority > winner->_priority))
            winner = instance;
    // Without a winner every listener is switched off.
    for (const auto& instance : _instances)
        if (instance && instance->_listener) instance->_listener->SetEnabled(instance == winner);
}
