// Shows the way to the flag that the player's team is after, or home with it. Another one shows where its own flag is.
#pragma once

#include "runtime/interface/Image.h"
#include "ui/hud/HUDPointer.h"

class HUDFlagPointer : public HUDPointer {
    DESCRIBED(HUDFlagPointer)
public:
    void SetTeamFlag(int team);  // whose flag the icon shows
    static bool IsOwnFlagAway();

    void EachFrame() override;

private:
    // Authored.
    Ref<Sprite> _spriteRedFlag, _spriteBlueFlag, _spriteHome;
    Ref<Image> _imgIcon;
    Ref<Image> _imgBadge;  // only of the one for the own flag
    Colour _colourAtHome, _colourAway;
};
