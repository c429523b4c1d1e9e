// What the player sees and touches while his pirate is ashore.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"
#include "progression/Reward.h"
#include "runtime/animation/ClipPlayer.h"

class ActorLogicIslandHopper;
class DPad;
class HUDRewards;
class Label;

class ScreenIslandHop : public ScreenBaseProject<ScreenIslandHop> {
    DESCRIBED(ScreenIslandHop)
public:
    // Taken off _deltaX by Tick: from a full 0.5 it is back at 0 after about 1.7 seconds.
    static constexpr float DELTA_DECAY_RATE = 0.3f;  // a second
    // How far the player drags the camera round, as a share of the screen: -0.5 to 0.5.
    static inline float _deltaX = 0;

    // May be null: the handlers that use the hopper check for him first, and IsCelebrating is then
    // false.
    void _pActorLocal(const Ref<ActorLogicIslandHopper>& hopper);
    // Gives what was last asked for, not whether the button object is really active.
    bool _pShowShipButton() const { return _showsShipButton; }
    void _pShowShipButton(bool on);
    const Ref<CanvasGroup>& _pScreenCanvasGroup() const { return _cnvsGroup; }
    const Ref<Transform>& _pTransReturnToShipButton() const { return _transReturnToShipBtn; }

    void ShowBannerMessage(const std::string& title, const std::string& subtitle);
    void ShowRewards(const std::vector<Reward>& rewards);

    // ---- by its controls ----

    void OnDragStart(const PointerData& pointer);
    using ScreenBaseProject::OnDragEnd;
    // Ends the stick's drag without needing a pointer, so that leaving the screen and returning to
    // the ship can call it too. Declaring it here would hide the functions of that name in the
    // base class, hence the using line above.
    void OnDragEnd();
    void OnCameraDrag(const PointerData& pointer);
    // A tap drops the turn at once, where Tick would let it run down.
    void OnCameraTap() { _deltaX = 0; }
    void OnBtnJumpPressed();
    void OnBtnJumpReleased();
    void OnBtnAttackPressed();
    void OnBtnReturnToShip();
    void OnBtnLeaveGame();
    void OnBtnCancel();
    // Only makes a sound; OnShowScreen hides the button anyway.
    void OnBtnDev() { PlayGuiSound(eGuiSounds::GUI_DECLINE); }

protected:
    void OnShowScreen() override;
    void OnExitScreen() override;
    void Tick() override;
    void OnDeviceBackButtonPressed(bool& isHandled) override;
    bool _pShowLayerFrontEndCommon() const override { return true; }
    void ConfigureLayerFrontEndCommon() override;

private:
    bool IsCelebrating() const;

    // Authored.
    Ref<DPad> _dpad;
    Ref<SceneObject> _goDevButton, _goShipButton;
    Ref<HUDRewards> _hudRewards;
    Ref<CanvasGroup> _cnvsGroup;
    Ref<Label> _txtBannerMessageTitle, _txtBannerMessageSubtitle;
    Ref<ClipPlayer> _animBannerMessage;
    Ref<Transform> _transReturnToShipBtn;

    Ref<ActorLogicIslandHopper> _actorLocal;
    bool _showsShipButton = false;
};
