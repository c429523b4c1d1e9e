// Who has won the race; then all go on to sea.
#pragma once

#include "ui/frontend/ScreenWithCancel.h"

class Label;
class UserData;

class ScreenIslandResults : public ScreenWithCancel<ScreenIslandResults> {
    DESCRIBED(ScreenIslandResults)
public:
    static constexpr float TIME_TO_SHOW = 5;  // seconds

    void SetUpForShow(const Ref<UserData>& winner);  // when the race ends; he may leave before it shows

protected:
    void OnRegisterScreen() override;
    void OnShowScreen() override;
    void Tick() override;

private:
    void OnGameEnd();

    // Authored.
    Ref<Label> _txtWinnerName, _txtTime;

    float _showTimer = 0;  // seconds
    bool _isOver = false;
};
