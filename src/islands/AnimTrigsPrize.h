// What the animation of a treasure pile calls.
#pragma once

#include "runtime/core/Component.h"

class ControllerIslandHopPrize;

// On the animated object, which is the pile or lies below it.
class AnimTrigsPrize : public Component {
    DESCRIBED(AnimTrigsPrize)
public:
    void AnimTrigAudioChestOpen() { Play("GAME_ITEM_COINCHEST_OPEN"); }
    void AnimTrigAudioCollect() { Play("GAME_TREASURE_COLLECT"); }
    void AnimTrigAudioFanfare();  // for the player only
    void AnimTrigComplete() {}

    void OnCreation() override;

private:
    void Play(const char* sound);

    Ref<ControllerIslandHopPrize> _controllerPrize;
};
