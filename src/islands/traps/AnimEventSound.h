// Lets a clip be heard: an event calls PlaySound with the name of a group.
#pragma once

#include <string>

#include "runtime/core/Component.h"

// Beside the animated object's player. It is heard while it is in view.
class AnimEventSound : public Component {
    DESCRIBED(AnimEventSound)
public:
    void PlaySound(const std::string& soundGroup);
};
