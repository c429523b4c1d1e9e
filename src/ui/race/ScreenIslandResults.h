// Who has won the race; then all go on to sea.
#pragma once

#include "ui/frontend/ScreenWithCancel.h"

class HUDRewards;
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
    void OnExitScreen() override;
    void Tick() override;

private:
    void OnGameEnd();
    void ShowOwnPlace() const;

    // Authored.
    Ref<Label> _txtWinnerName, _txtTime;
    Ref<Label> _txtOwnPlace;           // where the list of the first does not tell it
    Ref<SceneObject> _goWon, _goLost;  // by the player
    Ref<HUDRewards> _rewards;

    float _showTimer = 0;  // seconds
    bool _isOver = false;
};
