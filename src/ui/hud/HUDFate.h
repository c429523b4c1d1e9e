// The player's ship is gone for this match: who has sunk it, which place that is, what it brings, what to do better, and
// the way home.
#pragma once

#include "actors/MatchDisplay.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"
#include "ui/frontend/RewardGoal.h"
#include "ui/hud/HUDHarm.h"

class ActorLogicBoat;

class HUDFate : public Component {
    DESCRIBED(HUDFate)
public:
    void Tell(const MatchDisplay::Foe& foe, eHarm by, eHarm worst);  // the last blow; what took most
    void EndMatch();                                                 // the results come by themselves

private:
    void OfferWayHome(bool offered);
    std::string Advice(eHarm worst);
    const std::string& NextOf(const std::vector<std::string>& advice);
    std::vector<std::string> AgainstGuns(const ActorLogicBoat& ship) const;

    Ref<Label> _txtPlace, _txtOfAll;     // authored: the third of so many is something to be proud of
    Ref<Label> _txtCoins, _txtTrophies;  // authored
    Ref<Label> _txtAdvice;               // authored
    // Authored: keys, for who was hit by guns. The third one has gone on fighting with next to no health, the fourth one
    // has forgotten what his crew can do.
    std::string _adviceBetweenTwo, _adviceStill, _adviceLow, _adviceTricks;
    std::string _adviceOthers;               // authored: a key, about others who fight
    std::string _adviceFrozen, _adviceHeld;  // authored: keys, for who could do nothing
    std::vector<std::string> _adviceCross;   // authored: keys, good only where a green cross is to be seen
    std::vector<std::string> _advice;        // authored: keys, for who knows all others
    Ref<SceneObject> _goCoins, _goTrophies;  // authored
    Ref<RewardGoal> _nextSea;                // authored
    Ref<SceneObject> _goContinue;            // authored
    float _roomForContinue = 0;              // authored: the panel is so much narrower without it
    Ref<SceneObject> _goFoe;                 // authored
    Ref<Image> _imgFoe;                      // authored
    Ref<Label> _txtFoe;                      // authored; or his face would look like a prize
    Ref<HUDHarm> _by;                        // authored; beside the face

    std::vector<std::string> _told;  // keys of all advice so far, the last one last; also in the battles before
};
