// How the player's ship fares under others' tricks, or which is about to strike: picture and words, over the ship.
#pragma once

#include <vector>

#include "progression/eAbility.h"
#include "runtime/interface/CanvasGroup.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/RectangleTransform.h"

class ActorLogicBoat;

// The name is that of the most urgent one; of the next one there is a picture beside it. Once it has been read the picture
// is enough. What strikes once shows beside the number of what it takes.
class HUDPlight : public Component {
    DESCRIBED(HUDPlight)
public:
    static constexpr float TIME_TO_READ = 1.2f;  // seconds: so long each is named
    static constexpr float FADE_DURATION = 0.15f;
    static constexpr float BEHIND_PICTURE = 48;  // units: a plate of that width isn't seen

    bool _pIsShown() const { return !_plights.empty(); }
    Rect _pPlace() const;         // of the plate and the round pictures at its ends, seen from its middle
    Rect _pPlaceOfWords() const;  // the same, if it is to be read
    void HideWords(bool on) { _hidesWords = on; }  // where they would cover ships the picture has to do
    bool _pHidesWords() const { return _hidesWords; }

    void OnActivation() override;
    void OnDeactivation() override;
    void EachFrame() override;

private:
    // The most urgent first: what one can still escape, what holds the ship, what goes on, and what does so until one leaves.
    enum class Kind { COMES, HOLDS, HURTS, STORM };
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
    void Show();
    Rect PlaceOf(float width) const;

    // Authored.
    Ref<CanvasGroup> _group;
    Ref<RectangleTransform> _plate;  // as wide as the name needs
    Ref<Image> _picture;
    Ref<Label> _name;
    Ref<SceneObject> _goNext;
    Ref<Image> _pictureNext;

    std::vector<Plight> _plights;  // the most urgent first
    bool _hidesWords = false;
    float _widthOfWords = 0;  // of the plate, when there were some last
};
