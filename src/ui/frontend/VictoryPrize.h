// On the button that leads into the battle: what its winner gets.
#pragma once

#include "runtime/core/SceneObject.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"

class VictoryPrize : public Component {
    DESCRIBED(VictoryPrize)
public:
    void Show();

private:
    // Authored.
    Ref<Label> _txtTrophies, _txtGold;
    Ref<SceneObject> _goCard;  // the sea has one that the player does not have yet
    Ref<Image> _imgFrame;      // tells its rarity
};
