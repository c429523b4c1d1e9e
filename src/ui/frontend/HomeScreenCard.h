// A card that stands in the sand of the home port: the player's ship, or one of the two hands.
#pragma once

#include "runtime/animation/TweenPlayer.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"
#include "runtime/picture/ParticleSystem.h"
#include "ui/frontend/UIPortraits.h"
#include "ui/frontend/UpgradeBar.h"

class HomeScreenCard : public Component {
    DESCRIBED(HomeScreenCard)
public:
    static constexpr float DROP_IN_HEIGHT = 2;  // metres

    void SetLoadoutObject(const Ref<LoadoutObject>& object);
    void DropIn(float delay);  // seconds
    void OnClick();
    const Ref<LoadoutObject>& _pLoadoutObject() const { return _loadoutObject; }
    void Beckon(bool on);  // it hops: here is something to do

    void OnCreation() override;
    void OnDestruction() override;

private:
    void OnLevelChanged(std::string id, int level);
    void OnShardsChanged(std::string, int) { UpdateUpgrade(); }
    void OnGoldChanged(double) { UpdateUpgrade(); }
    void UpdateUpgrade() const;

    // Authored.
    Ref<UIPortraits> _portraits;
    Ref<Label> _txtLevelValue;
    Ref<Image> _imgFrame, _imgColoredRect, _imgLevelBadge;
    Ref<ParticleSystem> _pfxSandSplash;
    Ref<SceneObject> _goUpgradeArrow;
    Ref<UpgradeBar> _upgradeBar;
    Ref<SceneObject> _goGains;          // by the upgrade that is next
    std::vector<Ref<Label>> _txtGains;  // one for each eStat
    std::vector<Ref<TweenPlayer>> _beckoning;

    Ref<LoadoutObject> _loadoutObject;
};
