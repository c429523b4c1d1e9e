// How the player's ship fares under others' tricks, or which is about to strike: picture and words, over the ship.
#pragma once

#include <vector>

#include "progression/eAbility.h"
#include "runtime/interface/CanvasGroup.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/RectangleTransform.h"

class ActorLogicBoat;

// The name is that of the most urgent one; of the next one there is a picture beside it. What goes on needs no more than its
// picture once it has been read.
class HUDPlight : public Component {
    DESCRIBED(HUDPlight)
public:
    static constexpr float TIME_TO_READ = 1.3f;  // seconds at least; else it goes with what it tells of
    static constexpr float TIME_NAMED = 2;       // seconds, of what goes on
    static constexpr float TIME_METEOR = 2.8f;   // until it has struck
    static constexpr float FADE_DURATION = 0.15f;

    bool _pIsShown() const { return !_plights.empty(); }
    Vec2 _pSize() const { return _plate->Size(); }

    void OnActivation() override;
    void OnDeactivation() override;
    void EachFrame() override;

private:
    // The most urgent first: what one can still escape, what holds the ship, what goes on, what has just hit.
    // A shove that comes with a ball is felt anyway.
    enum class Kind { COMES, HOLDS, HURTS, HAS_HIT, SHOVES };
    struct Plight {
        Kind kind;
        Ref<Sprite> picture;
        std::string name;
        float left;     // seconds
        float age = 0;  // seconds
        int count = 0;  // of seconds that the player is told, 0: none
    };

    void OnMeteor();
    void OnRing(eAbility trick, float time);
    void Look(const ActorLogicBoat& ship);
    void Tell(Kind kind, eAbility ability, float time = 0, float untilFree = 0);
    void Tell(Kind kind, const Ref<Sprite>& picture, const std::string& name, float time = 0, float untilFree = 0);
    void Show() const;
    static bool MeetsIce(const ActorLogicBoat& ship);
    void ExplainIce(int times);  // at most, in this battle

    // Authored.
    Ref<CanvasGroup> _group;
    Ref<RectangleTransform> _plate;  // as wide as the name needs
    Ref<Image> _picture;
    Ref<Label> _name;
    Ref<SceneObject> _goNext;
    Ref<Image> _pictureNext;

    std::vector<Plight> _plights;  // the most urgent first
    int _timesIceExplained = 0;
};
