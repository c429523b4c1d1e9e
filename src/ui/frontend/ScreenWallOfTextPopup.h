// A long text that scrolls by itself, such as the credits, and then closes.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/ScrollView.h"

// A finger on the screen holds it; the player can scroll by hand.
class ScreenWallOfTextPopup : public ScreenBaseProject<ScreenWallOfTextPopup> {
    DESCRIBED(ScreenWallOfTextPopup)
public:
    static constexpr float INITIAL_DELAY_BEFORE_SCROLL_SEC = 1.375f;
    static constexpr float AUTO_SCROLL_SPEED = 180;  // units a second

    void SetText(const std::string& title, const std::string& body);
    void OnBtnBack();

protected:
    void OnShowScreen() override;
    void Tick() override;
    void OnDeviceBackButtonPressed(bool& isHandled) override;
    void ConfigureLayerFrontEndCommon() override;

private:
    Ref<Label> _txtTitle, _txtBody;  // authored
    Ref<ScrollView> _scrollRect;     // authored
    float _closeTime = 0.5f;         // authored: seconds at the bottom

    bool _exiting = false;
    float _delayCountdown = 0;
    float _waitToCloseTimer = 0;
};
