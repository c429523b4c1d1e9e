// One skull, and every ship wants to have it the longest.
#pragma once

#include "match/RulesSeaSoloEvent.h"

class RulesSeaSkullHunt : public RulesSeaSoloEvent {
    DESCRIBED(RulesSeaSkullHunt)
public:
    // Who carries the skull gets slower, by such a share each second, down to this one.
    static constexpr float SKULL_SPEED_FALL_RATE = 0.02f, MIN_SKULL_SPEED = 0.5f;

    void StartGameMode() override;
    void OnShipDied(UserData& deceased, UserData* killer) override;
    void OnGameEnd() override;
    float Score(const UserData& user) const override;  // seconds
    void TakeTally(UserData& user, float tally) override;
    float SpeedOfCarrier(float seconds) const override {
        return Lerp(1, MIN_SKULL_SPEED, seconds * SKULL_SPEED_FALL_RATE);
    }
    std::string ScoreText(const UserData& user) const override { return PrintTime(std::round(Score(user))); }
    Ref<Transform> FindGoal(const ActorLogicBoat& ship) const override;

protected:
    std::string Print(float score) const override;
};
