// A card that stands in the sand of the home port: the player's ship, or one of the two hands.
#pragma once

#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"
#include "runtime/picture/ParticleSystem.h"
#include "ui/frontend/UIPortraits.h"

class HomeScreenCard : public Component {
    DESCRIBED(HomeScreenCard)
public:
    static constexpr float DROP_IN_HEIGHT = 2;  // metres

    void SetLoadoutObject(const Ref<LoadoutObject>& object);
    void DropIn(float delay);  // seconds
    void OnClick();

    void OnCreation() override;
    void OnDestruction() override;

private:
    void OnLevelChanged(std::string id, int level);
    void OnShardsChanged(std::string, int) { UpdateUpgradeArrow(); }
    void OnGoldChanged(double) { UpdateUpgradeArrow(); }
    void UpdateUpgradeArrow() const;

    // Authored.
    Ref<UIPortraits> _portraits;
    Ref<Label> _txtLevelValue;
    Ref<Image> _imgFrame, _imgColoredRect, _imgLevelBadge;
    Ref<ParticleSystem> _pfxSandSplash;
    Ref<SceneObject> _goUpgradeArrow;

    Ref<LoadoutObject> _loadoutObject;
};
