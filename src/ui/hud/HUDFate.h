// The player's ship is gone for this match: who has sunk it, which place that is, what it brings, what to do better, and
// the way home.
#pragma once

#include "actors/MatchDisplay.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"
#include "ui/hud/HUDHarm.h"

class HUDFate : public Component {
    DESCRIBED(HUDFate)
public:
    void Tell(const MatchDisplay::Foe& foe, eHarm by);  // the last blow

private:
    std::string Advice(eHarm last) const;

    Ref<Label> _txtPlace, _txtCoins, _txtTrophies;  // authored
    Ref<Label> _txtAdvice;                          // authored
    std::string _adviceBetweenTwo, _adviceStill;    // authored: keys, for who was hit by guns
    std::string _adviceFrozen;                      // authored: a key, for who could do nothing
    std::string _adviceTricks;                      // authored: a key, for who has forgotten them
    std::vector<std::string> _advice;               // authored: keys, for who knows all others
    Ref<SceneObject> _goCoins, _goTrophies;         // authored
    Ref<SceneObject> _goFoe;                        // authored
    Ref<Image> _imgFoe;                             // authored
    Ref<Label> _txtFoe;                             // authored; or his face would look like a prize
    Ref<HUDHarm> _by;                               // authored; beside the face
};
