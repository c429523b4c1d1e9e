/*
 * Fades one shared overlay by moving the alpha of its canvas group, in unscaled time so that a
 * changed time scale does not affect it. Fades are numbered, so that an older one can tell that a
 * newer one has begun.
 */
#include "presentation/screens/ScreenOverlayBlackFade.h"

#include "engine/core/Easing.h"
#include "presentation/screens/ScreenFacade.h"
#include "runtime/core/Time.h"

DESCRIBE(ScreenOverlayBlackFade, ScreenBaseProject<ScreenOverlayBlackFade>, _canvasGroup)

void ScreenOverlayBlackFade::FadeToBlack(Action onComplete) {
    const Ref<ScreenOverlayBlackFade> fade = _pInstance();
    const auto& facade = Facades<ScreenFacade>::Instance();
    if (facade) facade->ShowPopupOverlay(fade);
    if (fade) fade->Start(fade->Fade(0, 1, std::move(onComplete)));
}

void ScreenOverlayBlackFade::FadeFromBlack(Action onComplete) {
    const Ref<ScreenOverlayBlackFade> fade = _pInstance();
    if (fade) fade->Start(fade->Fade(1, 0, std::move(onComplete)));
}

Routine ScreenOverlayBlackFade::Fade(float from, float to, Action onComplete) {
    const int fade = ++_lastFade;
    for (float t = 0; t < 1; t += Time::UnscaledDelta() / FADE_DURATION) {
        _canvasGroup->SetAlpha(Easing::Ease(Easing::EaseType::EaseInOut, t, 1, from, to));
        co_await NextFrame();
    }
    _canvasGroup->SetAlpha(to);
    onComplete();
    // Checked after onComplete, which may itself start a fade: if fade 1 ends while _lastFade is
    // 2, the overlay stays.
    if (to == 0 && fade == _lastFade) EndFlow();  // unless somebody wants black again
}
