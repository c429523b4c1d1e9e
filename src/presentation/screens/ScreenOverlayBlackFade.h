// Covers everything in black, and uncovers it.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"

class ScreenOverlayBlackFade : public ScreenBaseProject<ScreenOverlayBlackFade> {
    DESCRIBED(ScreenOverlayBlackFade)
public:
    static constexpr float FADE_DURATION = 0.25f;  // seconds

    // It stays black until it is faded from.
    static void FadeToBlack(Action onComplete = nullptr);
    static void FadeFromBlack(Action onComplete = nullptr);

private:
    Routine Fade(float from, float to, Action onComplete);

    Ref<CanvasGroup> _canvasGroup;  // authored
    int _lastFade = 0;
};
