// Shows the way to the flag that the player's team is after, or home with it.
#pragma once

#include "ui/hud/HUDPointer.h"

class HUDFlagPointer : public HUDPointer {
    DESCRIBED(HUDFlagPointer)
public:
    void SetTeamFlag(int team);  // whose flag the icon shows
    void EachFrame() override;

private:
    Ref<Sprite> _spriteRedFlag, _spriteBlueFlag;  // authored
    Ref<Image> _imgIcon;                          // authored
};
