// The player's ship is gone for this match: who has sunk it, which place that is, what it brings, and the way home.
#pragma once

#include "runtime/interface/Image.h"
#include "runtime/interface/RichLabel.h"

class HUDFate : public Component {
    DESCRIBED(HUDFate)
public:
    void Tell(const std::string& story, int avatar);  // of who has sunk it, as MatchDisplay has it

private:
    Ref<Label> _txtPlace, _txtCoins, _txtTrophies;  // authored
    Ref<RichLabel> _txtStory;                       // authored
    Ref<SceneObject> _goCoins, _goTrophies;         // authored
    Ref<SceneObject> _goFoe;                        // authored
    Ref<Image> _imgFoe;                             // authored
    Ref<Sprite> _spriteStorm;                       // authored
};
