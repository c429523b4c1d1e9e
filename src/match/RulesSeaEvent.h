// What the weekly events have in common: a clock, a short film at the beginning, and places by one score.
#pragma once

#include "match/BaseSeaGameModeRules.h"
#include "net/UserData.h"
#include "runtime/core/SceneObject.h"

class ActorMessagesBoat;

class RulesSeaEvent : public BaseSeaGameModeRules {
    DESCRIBED(RulesSeaEvent)
public:
    using Users = std::vector<Ref<UserData>>;

    void StartGameMode() override;
    void ResumeGameMode() override {}
    void UpdateRules() override;
    bool CheckEndCondition() override;
    void OnShipSpawned(int) override {}
    void OnPlayerNumberChanged() override {}
    void OnRoomPropertiesUpdated(const RoomTable&) override {}
    Users GetResultsOrder(int team) const override;  // by score; among equals players come before bots
    virtual float Score(const UserData& user) const = 0;
    float Tally(const UserData& user) const override { return Score(user); }
    virtual int FindWinner() const = 0;  // as it stands: a user, or a team in team games; -1: nobody
    std::string ScoreText(const UserData& user) const override;
    Ref<Transform> FindGoal(const ActorLogicBoat&) const override { return nullptr; }

protected:
    static constexpr float _timerFreq = 1;  // seconds from one look at clock and scores to the next

    virtual bool IsOver() const;  // asked on the host
    virtual void UpdateHud() {}   // once a second
    virtual void UpdateIntro();   // each frame of play

    // The place that the player should know of; the ships wait meanwhile.
    static void SwoopTo(const Ref<Transform>& place);
    void ShowTimeRemaining() const;
    static ActorMessagesBoat* SyncedOf(const UserData& user);  // what the machines know of the user's ship

    float _introTime = 0;  // authored: seconds of play in which the ships wait for the film

    float _timeRemaining = 0;  // seconds
    float _timer = 0;

private:
    static constexpr float LAST_ACT = 30;  // seconds, with a music of its own

    void EndIntro();

    bool _isLastAct = false;
    bool _isShowingIntroCam = false;
    float _introTimer = 0;
};
