// Warns the player of another ship's trick that strikes all around it: a red ring on the water, as wide as it reaches.
#pragma once

#include "runtime/interface/CanvasGroup.h"

class ActorLogicBoat;

class Menace : public Component {
    DESCRIBED(Menace)
public:
    static constexpr float TIME_AHEAD = 0.8f;  // seconds
    static constexpr float TIME_SHOWN = 0.5f;  // seconds at least
    static constexpr float MARGIN = 2;         // metres: who is as near to the ring has to see it, too
    static constexpr float FADES = 5;          // a second

    void EachFrame() override;

private:
    struct Reach {
        float radius = 0;  // metres
        float share = 0;   // of the time that one had
    };
    Reach Threat() const;  // none: no radius

    // Authored.
    Ref<ActorLogicBoat> _ship;
    Ref<CanvasGroup> _ring;  // a metre wide
    Ref<Transform> _growth;  // fills the ring when it strikes

    float _left = 0;  // seconds
};
