// The piece that a health bar has just lost: white after a blow, violet where the storm takes it, with a thundercloud beside
// the player's own bar. What a ship gets back shows there before the bar grows over it, and the bar shines.
#pragma once

#include "runtime/interface/CanvasGroup.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/RectangleTransform.h"

class ActorVisualBoat;

class HUDLostHealth : public Component {
    DESCRIBED(HUDLostHealth)
public:
    static constexpr float TIME_STANDS = 0.4f;  // seconds after a blow
    static constexpr float SHRINKS = 8,
                           SHRINKS_IN_STORM = 1.1f;  // a second; the storm goes on and on, and so does the piece
    static constexpr float BLOW = 0.02f;             // of the health: the storm takes less at once

    void Forget(float health);                                    // another ship
    void Follow(const ActorVisualBoat& ship, float healthShown);  // each frame

private:
    // Authored.
    Ref<RectangleTransform> _piece;
    Ref<Image> _picture;
    Ref<CanvasGroup> _storm;
    Colour _ofBlow, _ofStorm, _ofHealing;
    Ref<CanvasGroup> _shine;

    float _lost = 1;    // where the piece ends
    float _health = 1;  // in the last frame
    float _stands = 0;  // seconds more
};
