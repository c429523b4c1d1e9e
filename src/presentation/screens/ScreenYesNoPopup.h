// A question with two answers.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"
#include "runtime/interface/Label.h"

//     ScreenYesNoPopup::_pInstance()->Configure(question, {this, &Ship::Leave}, nullptr);
//     Facades<ScreenFacade>::Instance()->ShowPopupOverlay(ScreenYesNoPopup::_pInstance());
//
// The answer is told once the pop-up has gone, to whoever asked that question; closed in any other way it answers nothing.
class ScreenYesNoPopup : public ScreenBaseProject<ScreenYesNoPopup> {
    DESCRIBED(ScreenYesNoPopup)
public:
    enum class eYesNo { YES = 0, NO = 1 };

    void Configure(const std::string& message, Action onYes, Action onNo);
    void OnBtnYes() { Answer(eYesNo::YES); }
    void OnBtnNo() { Answer(eYesNo::NO); }

protected:
    void OnCreated() override;
    void OnScreenExitComplete() override;

private:
    void Answer(eYesNo answer);
    void OnMenuVisibilityChanged();
    void ForgetAnswer() { _answer = nullptr; }  // of the player before

    Ref<Label> _txtMessage;  // authored
    Action _onYes, _onNo;
    Action _answer;  // to the question that leaves; another one may be configured meanwhile
};
DESCRIBE_ENUM(ScreenYesNoPopup::eYesNo, YES, NO)
