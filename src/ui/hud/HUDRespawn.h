// How long it takes until the player's ship is back.
#pragma once

#include "runtime/interface/Label.h"

class HUDRespawn : public Component {
    DESCRIBED(HUDRespawn)
public:
    static constexpr float UPDATE_FREQ = 1;  // seconds between two steps

    void Begin(float seconds);

    void EachFrame() override;

private:
    void Write() const;

    Ref<Label> _text;  // authored

    float _left = 0, _timer = 0;  // seconds
};
