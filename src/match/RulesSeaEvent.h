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
    void UpdateCountDown() override { UpdateIntro(); }
    void UpdateRules() override;
    bool CheckEndCondition() override;
    void OnShipSpawned(int) override {}
    void OnPlayerNumberChanged() override {}
    void OnRoomPropertiesUpdated(const RoomTable&) override {}
    Users GetResultsOrder(int team) const override;  // by score; among equals players come before bots
    virtual float Score(const UserData& user) const = 0;
    std::optional<float> ExactScore(const UserData& user) const override { return Score(user); }
    std::string ScoreText(const UserData& user) const override;
    Ref<Transform> FindGoal(const ActorLogicBoat&) const override { return nullptr; }
    virtual int FindLeader() const { return -1; }  // a user, or a team in team games; -1: nobody is ahead of all others

protected:
    static constexpr float _timerFreq = 1;  // seconds from one look at clock and scores to the next

    virtual bool IsOver() const;                // asked on the host
    virtual int FindWinner() = 0;               // a user, or a team in team games; -1: nobody
    virtual void UpdateHud() {}                 // once a second
    virtual int OwnSide() const { return -1; }  // the side of the player at this machine, as FindLeader tells it
    virtual void WarnOfTheEnd();

    // The place that the player should know of; the ships wait meanwhile.
    static void SwoopTo(const Ref<Transform>& place);
    void ShowTimeRemaining() const;
    static Ref<Transform> FindNearestFoe(const ActorLogicBoat& ship);  // however far
    static void Crown(const Users& users);                             // nobody else
    static const ActorMessagesBoat* SyncedOf(const UserData& user);    // what the machines know of the user's ship

    int _timeRemainToShowMsg = 30;  // authored: seconds before the end in which the player is told that it comes
    float _introTime = 0;           // authored: seconds of the film, from the countdown on; the ships wait for it

    float _timeRemaining = 0;  // seconds
    float _timer = 0;

private:
    static constexpr float LAST_BEATS = 10;      // seconds before the end
    static constexpr double BETWEEN_LEADS = 10;  // seconds: who is level with another loses and wins it all the time

    void UpdateIntro();
    void EndIntro();
    void TellOfEnd();
    void TellOfLead();

    int _leader = -1;  // as it was told last
    double _nextLead = 0;
    bool _hasToldOfEnd = false, _hasToldOfLastBeats = false;
    bool _isShowingIntroCam = false;
    float _introTimer = 0;
};
