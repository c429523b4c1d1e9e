// The edge of the screen turns red when the player's ship has little health left, and at each hit from then on. Only by
// the last of it does it go on and on, like a heart that beats. In the storm, which takes what is left, it begins earlier, but
// is only heard: there the edge of the screen is the storm's.
#pragma once

#include "runtime/interface/CanvasGroup.h"

class HUDLastHealth : public Component {
    DESCRIBED(HUDLastHealth)
public:
    static constexpr float LAST = 0.12f;          // share of the health
    static constexpr float EARLIER_IN_STORM = 2;  // times the health
    static constexpr float HIT = 0.02f;           // who loses less at once burns, or leaks
    static constexpr float TIME_TO_FADE = 0.5f;   // seconds
    static constexpr float TIME_OF_BEAT = 1.6f;   // from one to the next
    static constexpr float ALPHA_AT_REST = 0.18f, ALPHA_OF_BEAT = 0.65f;

    void EachFrame() override;

private:
    void Alarm(float alpha);

    Ref<CanvasGroup> _group;  // authored
    float _health = 1;        // at the last look; 1: well enough
    float _alarm = 0;         // how red it is for the last hit or beat
    float _untilBeat = 0;     // seconds
};
