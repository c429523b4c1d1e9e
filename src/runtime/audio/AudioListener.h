// Where the player hears from.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

// Hears from its object. Of several the one switched on first; without one the last place stays.
class AudioListener : public Component {
    DESCRIBED(AudioListener)
public:
    struct Ear {
        Vec3 place;
        Quat facing;
    };
    static Ear Now();
    void OnActivation() override;
    void OnDeactivation() override;
};
