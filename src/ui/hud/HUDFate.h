// The player's ship is gone for this match: who has sunk it, which place that is, what it brings, what to do better, and
// the way home.
#pragma once

#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"

class HUDFate : public Component {
    DESCRIBED(HUDFate)
public:
    void Tell(int avatar);  // of who has sunk it, as MatchDisplay has it

private:
    Ref<Label> _txtPlace, _txtCoins, _txtTrophies;  // authored
    Ref<Label> _txtAdvice;                          // authored
    std::vector<std::string> _advice;               // authored: keys; one is told
    std::string _adviceAfterStorm;                  // authored: key
    Ref<SceneObject> _goCoins, _goTrophies;         // authored
    Ref<SceneObject> _goFoe;                        // authored
    Ref<Image> _imgFoe;                             // authored
    Ref<Sprite> _spriteStorm;                       // authored
};
