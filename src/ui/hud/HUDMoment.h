// What the player feels when something big happens to him: a breath of a pause, a flash, a sound, a shake of the phone.
#pragma once

#include "presentation/audio/SoundFacade.h"
#include "runtime/interface/CanvasGroup.h"
#include "runtime/interface/Image.h"

// The turns are those of an event: the lead, a flag, a ring.
enum class eMoment {
    FOE_SUNK,
    ANOTHER_FOE_SUNK,
    LAST_FOE_SUNK,
    OWN_SHIP_SUNK,
    VICTORY,
    SECOND_PLACE,
    GOOD_TURN,
    BAD_TURN
};

class HUDMoment : public Component {
    DESCRIBED(HUDMoment)
public:
    void Begin(eMoment moment);

    void EachFrame() override;
    void OnDeactivation() override;

private:
    void HushMusic();

    // Authored: covers the screen, and fades away.
    Ref<Image> _flash;
    Ref<CanvasGroup> _flashGroup;

    float _scale = 1, _seconds = 0, _left = 0;  // the pause, in real time
    Ref<SoundFacade::VolumeMultiplier> _hush;
};
