// What others' tricks do to the player's ship: its picture and name, over the ship.
#pragma once

#include "progression/eAbility.h"
#include "runtime/interface/CanvasGroup.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/RectangleTransform.h"

class ActorLogicBoat;

class HUDPlight : public Component {
    DESCRIBED(HUDPlight)
public:
    static constexpr float TIME_SHOWN = 1.3f;   // seconds at least
    static constexpr float TIME_METEOR = 2.8f;  // until it has struck
    static constexpr float FADE_DURATION = 0.15f;

    bool _pIsShown() const { return _left > 0; }

    void OnActivation() override;
    void OnDeactivation() override;
    void EachFrame() override;

private:
    void OnMeteor();
    void Look(const ActorLogicBoat& ship);
    void Tell(eAbility ability);
    void Tell(const Ref<Sprite>& picture, const std::string& name);

    // Authored.
    Ref<CanvasGroup> _group;
    Ref<RectangleTransform> _plate;  // as wide as the name needs
    Ref<Image> _picture;
    Ref<Label> _name;

    float _left = 0;
};
