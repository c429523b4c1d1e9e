// Where several objects could hear, the one of highest priority does.
#pragma once

#include <vector>

#include "runtime/audio/AudioListener.h"
#include "runtime/core/Component.h"

// Stands beside a listener and switches it; of equal ones the first wins.
class AudioListenerPriority : public Component {
    DESCRIBED(AudioListenerPriority)
public:
    static constexpr const char* LOG_TAG = "[AudioListenerPriority] ";

    static void RefreshEnabledInstance();

    void OnCreation() override;
    void OnActivation() override { RefreshEnabledInstance(); }
    void OnDeactivation() override { RefreshEnabledInstance(); }
    void OnDestruction() override;

private:
    int _priority = 0;
    Ref<AudioListener> _listener;
    static inline std::vector<Ref<AudioListenerPriority>> _instances;
};
