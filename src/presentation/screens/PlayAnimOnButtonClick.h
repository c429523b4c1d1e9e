#pragma once

#include "runtime/animation/ClipPlayer.h"

// A button's click event calls it.
class PlayAnimOnButtonClick : public Component {
    DESCRIBED(PlayAnimOnButtonClick)
public:
    void OnBtnClick();  // plays the clip "BtnClicked"

private:
    Ref<ClipPlayer> _anim;  // authored; by default the one on the own object
};
