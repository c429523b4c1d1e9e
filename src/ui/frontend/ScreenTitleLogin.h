// The title. A tap leads on.
#pragma once

#include <optional>

#include "presentation/screens/ScreenBaseProject.h"
#include "runtime/animation/Tween.h"
#include "runtime/interface/CanvasGroup.h"
#include "runtime/interface/Label.h"

// Without exit tweens: whoever loads a scene on the player's tap must find the loading screen showing.
class ScreenTitleLogin : public ScreenBaseProject<ScreenTitleLogin> {
    DESCRIBED(ScreenTitleLogin)
public:
    enum class eState { ANIMATING, WAITING_FOR_USER, DONE };

    static inline Event<> _OnSequenceComplete;  // each time everything has faded in
    static inline Event<> _OnUserContinue;

    void UnloadTextures();

protected:
    void OnInitialise() override;
    void OnShowScreen() override;
    void Tick() override;
    void OnDeviceBackButtonPressed(bool& isHandled) override;  // asks whether to quit

private:
    void OnSequenceEnd();

    Ref<CanvasGroup> _cgTitle;                   // authored
    Ref<Label> _txtTapToContinue;                // authored
    std::vector<Ref<Sprite>> _texturesToUnload;  // authored
    eState _state = eState::ANIMATING;
    std::optional<Sequence> _sequence;
};
DESCRIBE_ENUM(ScreenTitleLogin::eState, ANIMATING, WAITING_FOR_USER, DONE)
