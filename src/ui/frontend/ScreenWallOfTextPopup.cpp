/*
 * Scrolls a long text frame by frame and closes the screen once it has rested at the end.
 * OnShowScreen() resets the state, then Tick() passes through the first delay, the scrolling and
 * the wait at the bottom. The button, the device's back key and the timer all meet in OnBtnBack().
 */
#include "ui/frontend/ScreenWallOfTextPopup.h"

#include "runtime/core/Time.h"
#include "runtime/picture/Input.h"
#include "ui/frontend/ScreenLayerFrontEndCommon.h"

DESCRIBE(ScreenWallOfTextPopup, ScreenBaseProject<ScreenWallOfTextPopup>, _txtTitle, _txtBody, _scrollRect, _closeTime,
         OnBtnBack)

void ScreenWallOfTextPopup::SetText(const std::string& title, const std::string& body) {
    _txtTitle->SetText(title);
    _txtBody->SetText(body);
}

void ScreenWallOfTextPopup::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    _exiting = false;
    _delayCountdown = INITIAL_DELAY_BEFORE_SCROLL_SEC;
    _scrollRect->SetNormalised(1, 1);
    _waitToCloseTimer = 0;
}

void ScreenWallOfTextPopup::Tick() {
    ScreenBaseProject::Tick();
    if (_exiting) return;
    if (_delayCountdown > 0) {
        _delayCountdown -= Time::Delta();
        return;
    }
    if (Input::TouchCount() > 0) {
        // A touch also starts the wait anew, so a finger lifted at the bottom still leaves the
        // full _closeTime to read.
        _waitToCloseTimer = 0;
    } else if (_scrollRect->Normalised().y > 0) {
        _waitToCloseTimer = 0;
        RectangleTransform& content = *_scrollRect->Content();
        // Scaled by the frame time, so the speed doesn't hang on the frame rate: at 60 frames a
        // second it moves 3 units a frame.
        content.SetAnchoredPosition(content.AnchoredPosition() + Vec2{0, AUTO_SCROLL_SPEED * Time::Delta()});
    } else if ((_waitToCloseTimer += Time::Delta()) > _closeTime) OnBtnBack();
}

void ScreenWallOfTextPopup::OnBtnBack() {
    // exchange() returns the old value, so only the first call in a showing ends the flow, even if
    // the timer and a press both come.
    if (!std::exchange(_exiting, true)) EndFlow();
}

void ScreenWallOfTextPopup::OnDeviceBackButtonPressed(bool& isHandled) {
    if (!std::exchange(isHandled, true)) OnBtnBack();
}

void ScreenWallOfTextPopup::ConfigureLayerFrontEndCommon() {
    if (const auto& bar = ScreenLayerFrontEndCommon::_pInstance())
        bar->Configure(true, false, false, false, {this, &ScreenWallOfTextPopup::OnBtnBack}, false);
}
