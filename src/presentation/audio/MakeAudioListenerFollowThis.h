// Sounds are heard from its object, from its creation on.
#pragma once

#include "runtime/core/Component.h"

class MakeAudioListenerFollowThis : public Component {
    DESCRIBED(MakeAudioListenerFollowThis)
public:
    void OnCreation() override;
};
