// Leads those who make the game home, to sea, or into the race on foot.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"
#include "runtime/interface/Label.h"

class ScreenDevFrontEnd : public ScreenBaseProject<ScreenDevFrontEnd> {
    DESCRIBED(ScreenDevFrontEnd)
public:
    void OnBtnFullFlow();
    void OnBtnBattle();
    void OnBtnIsland();
    void StartIslandRunner();  // without a sound

protected:
    void OnShowScreen() override;
    void Tick() override;
    void OnDeviceBackButtonPressed(bool& isHandled) override;

private:
    void ShowInfo();

    Ref<Label> _textInfo;  // authored: about the build
};
