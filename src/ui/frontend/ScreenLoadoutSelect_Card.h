// The card of a ship or of somebody of its crew.
#pragma once

#include <array>

#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/Slider.h"
#include "ui/frontend/UIPortraits.h"

// Its object keeps the place in the row; a child moves when the card comes, goes or refuses.
class ScreenLoadoutSelect_Card : public Component {
    DESCRIBED(ScreenLoadoutSelect_Card)
public:
    using Action = Callback<void()>;
    static constexpr float Y_OFFSET_HIDDEN = -1200;
    static constexpr float ALPHA = 192 / 255.f;  // of the panels behind the texts

    static float _pWidth() { return _width; }  // of all cards; 0 until the first one is active

    const Ref<LoadoutObject>& _pLoadoutObject() const { return _loadoutObject; }
    void SetLoadoutObject(const Ref<LoadoutObject>& obj);
    void UpdateLevelAndShards();
    void UpdateAbility();
    void UpdatePortrait();
    void DisableSkulls();

    bool _pIsSelected() const;
    void _pIsSelected(bool isSelected);

    void SetShowing(bool showing, bool doAnimate, float delay = 0, const Action& onComplete = nullptr);
    void Show(bool doAnimate, float delay = 0, const Action& onComplete = nullptr) {
        SetShowing(true, doAnimate, delay, onComplete);
    }
    void Hide(bool doAnimate, float delay = 0, const Action& onComplete = nullptr) {
        SetShowing(false, doAnimate, delay, onComplete);
    }
    void DoDeclineAnim();

    void OnCreation() override;

private:
    void UpdateAvailability();
    void UpdateSkulls();

    // Authored.
    Ref<Label> _txtRarity, _txtName, _txtType;
    Ref<Image> _imgFrame, _imgLevelBadge, _imgAbility, _imgBottomPanelBg, _imgTopPanelBg;
    Ref<UIPortraits> _portraits;
    Ref<Label> _txtLevel;
    Ref<SceneObject> _goSelecedFrame;
    Ref<SceneObject> _goUpgrade;  // in place of the shards, when they and the gold are enough
    Ref<SceneObject> _goLocked, _goComingSoon;
    Ref<Label> _txtTrophyCount;
    Ref<SceneObject> _goShards;
    Ref<Slider> _sliderShardsBar;
    Ref<Label> _txtShardProgress;
    Ref<RectangleTransform> _animationOffsetter;
    std::vector<Ref<Image>> _raritySkulls;
    Ref<Sprite> _spriteCommonSkull, _spriteUnCommonSkull, _spriteRareSkull, _spriteEpicSkull, _spriteLengendarySkull;

    Ref<LoadoutObject> _loadoutObject;
    bool _isLeaving = false;
    static inline float _width = 0;
};
