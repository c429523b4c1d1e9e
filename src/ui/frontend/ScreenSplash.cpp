/*
 * Plays two logos one after the other, then shows the title screen. OnInitialise builds the
 * sequence paused, OnShowScreen restarts it together with a camera move, and its end calls
 * OnSequenceComplete, which hands over to ScreenTitleLogin.
 */
#include "ui/frontend/ScreenSplash.h"

#include "presentation/screens/ScreenFacade.h"
#include "runtime/picture/Camera.h"
#include "ui/frontend/ScreenTitleLogin.h"

DESCRIBE(ScreenSplash, ScreenBaseProject<ScreenSplash>, _cgVistrel, _cgStudioLogo, _texturesToUnload, _cameFrom,
         State(_state))

// Made once: its tweens keep the authored opacity for later shows.
void ScreenSplash::OnInitialise() {
    const auto showLogo = [this](const Ref<CanvasGroup>& logo, float fade, float hold) {
        const auto fadeTo = [&](float alpha) { return Tweens::Fade(logo, alpha, fade).Ease(Ease::InOutSine); };
        _sequence->Append(fadeTo(1).From(0)).Wait(hold).Append(fadeTo(0)).Wait(TIME_BETWEEN_LOGOS);
    };
    // The sequence must exist before showLogo appends to it. Each logo takes 1 s in, 1 s hold, 1 s
    // out and 0.5 s of gap, so both end after 0.1 + 2 * 3.5 = 7.1 s.
    _sequence.emplace().Wait(0.1f);
    showLogo(_cgVistrel, LOGO_FADE_DURATION_VISTREL, LOGO_HOLD_DURATION_VISTREL);
    showLogo(_cgStudioLogo, LOGO_FADE_DURATION, LOGO_HOLD_DURATION);
    _sequence->OnEnd({this, &ScreenSplash::OnSequenceComplete}).Pause();
}

void ScreenSplash::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    _sequence->Restart();
    ComeNearer();
}

// The title's ship comes into view while the logos pass.
void ScreenSplash::ComeNearer() const {
    // Half a second longer than the logos, so the camera is still settling when the title comes.
    constexpr float duration = 7.6f;
    const Camera* const camera = Camera::Main();
    if (!camera) return;
    const Vec3 place = camera->transform().LocalPosition();
    Tweens::MoveLocal(camera->transform(), place, duration).From(place + _cameFrom).Ease(Ease::InOutSine);
}

void ScreenSplash::OnSequenceComplete() {
    _state = eState::WAITING_FOR_USER;
    if (const auto& screens = Facades<ScreenFacade>::Instance()) screens->ShowScreen(ScreenTitleLogin::_pInstance());
}

void ScreenSplash::UnloadTextures() {
    for (const Ref<Sprite>& texture : _texturesToUnload)
        if (texture) texture->Release();
}
