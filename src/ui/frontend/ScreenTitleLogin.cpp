#include "ui/frontend/ScreenTitleLogin.h"

#include "presentation/audio/SoundFacade.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/screens/ScreenFacade.h"
#include "presentation/screens/ScreenYesNoPopup.h"
#include "runtime/core/Application.h"
#include "runtime/picture/Input.h"
#include "ui/BackgroundMusic.h"
#include "ui/frontend/ScreenPlayerHome.h"

DESCRIBE(ScreenTitleLogin, ScreenBaseProject<ScreenTitleLogin>, _cgTitle, _txtTapToContinue, _texturesToUnload,
         State(_state))

// Made once: its tweens keep the authored opacity for later shows.
void ScreenTitleLogin::OnInitialise() {
    _sequence.emplace()
        .Wait(0.1f)
        .Append(Tweens::Fade(_cgTitle, 1, 1).Ease(Ease::InOutSine).From(0))
        .Wait(1)
        .Append(Tweens::Fade(_txtTapToContinue, 1, 0.5f).Ease(Ease::InOutSine).From(0))
        .OnEnd({this, &ScreenTitleLogin::OnSequenceEnd})
        .Pause();
}

void ScreenTitleLogin::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    const auto& music = BackgroundMusic::_pInstance();
    if (music) music->SetBackgroundMusic(false, 1);
    // Whoever takes over in port may be on his way to sea.
    if (const auto& home = ScreenPlayerHome::_pInstance()) home->RemoveBGMusicMultiplier();
    _txtTapToContinue->Object().SetActive(false);
    _sequence->Restart();
}

void ScreenTitleLogin::OnSequenceEnd() {
    _txtTapToContinue->Object().SetActive(true);
    _state = eState::WAITING_FOR_USER;
    _OnSequenceComplete();
}

static bool HasTapped() {
    return Input::PointerPressed() || Input::KeyPressed(Key::Space) || Input::KeyPressed(Key::Enter);
}

void ScreenTitleLogin::Tick() {
    ScreenBaseProject::Tick();
    // What is meant for a pop-up or the developers' menu is no tap on the title.
    const auto& screens = Facades<ScreenFacade>::Instance();
    const bool isCovered = Input::IsEditing() || (screens && screens->_pMoreThanOneFlowActive());
    if (!HasTapped() || isCovered) return;
    // While the screen before it still leaves, nothing can lead on.
    const bool isArriving = screens && screens->_pIsAnyScreenTweening();
    if (_state == eState::ANIMATING) _sequence->Complete();
    else if (_state == eState::WAITING_FOR_USER && !isArriving) {
        _txtTapToContinue->Object().SetActive(false);  // it would look out below the loading screen
        _OnUserContinue();
        _state = eState::DONE;
    }
}

void ScreenTitleLogin::OnDeviceBackButtonPressed(bool& isHandled) {
    if (std::exchange(isHandled, true)) return;
    const auto& question = ScreenYesNoPopup::_pInstance();
    const auto& screens = Facades<ScreenFacade>::Instance();
    if (!question || question->_pIsShowing() || screens->_pIsAnyScreenTweening()) return;
    question->Configure(LocalisationFacade::Instance().GetString("QUITGAME_CHECK"), &Application::Quit, nullptr);
    screens->ShowPopupOverlay(question);
}

void ScreenTitleLogin::UnloadTextures() {
    for (const Ref<Sprite>& texture : _texturesToUnload)
        if (texture) texture->Release();
}
