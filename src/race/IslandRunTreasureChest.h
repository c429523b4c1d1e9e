// The chest at the end of the track; an event of the scene opens it.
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
