// The chest at the end of the track; the scene's finish line opens it.
#pragma once

#include "runtime/core/Component.h"

class ClipPlayer;

class IslandRunTreasureChest : public Component {
    DESCRIBED(IslandRunTreasureChest)
public:
    void PlayAnimation();

private:
    Ref<ClipPlayer> _endOfLevelAnim;  // authored
};
