// The logos before the title.
#pragma once

#include <optional>

#include "presentation/screens/ScreenBaseProject.h"
#include "runtime/animation/Tween.h"
#include "runtime/picture/Texture.h"

class ScreenSplash : public ScreenBaseProject<ScreenSplash> {
    DESCRIBED(ScreenSplash)
public:
    enum class eState { ANIMATING = 0, WAITING_FOR_USER = 1, DONE = 2 };

    // Seconds.
    static constexpr float LOGO_HOLD_DURATION_VISTREL = 1, LOGO_FADE_DURATION_VISTREL = 1;
    static constexpr float LOGO_HOLD_DURATION = 1, LOGO_FADE_DURATION = 1;
    static constexpr float TIME_BETWEEN_LOGOS = 0.5f;

    void UnloadTextures();

protected:
    void OnInitialise() override;
    void OnShowScreen() override;

private:
    void ComeNearer() const;
    void OnSequenceComplete();

    Ref<CanvasGroup> _cgVistrel, _cgStudioLogo;  // authored
    std::vector<Ref<Sprite>> _texturesToUnload;  // authored: not needed any more once the player has gone on
    Vec3 _cameFrom;                              // authored: how far from its place the title's camera begins
    eState _state = eState::ANIMATING;
    std::optional<Sequence> _sequence;
};
DESCRIBE_ENUM(ScreenSplash::eState, ANIMATING, WAITING_FOR_USER, DONE)
