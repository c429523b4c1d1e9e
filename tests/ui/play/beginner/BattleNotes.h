// What is written down of a battle while the player fights it.
#pragma once

#include <string>

#include "apps/simulate_matches/Lulls.h"
#include "net/UserData.h"

class BattleNotes : public Referable {
public:
    explicit BattleNotes(Ref<UserData> player);
    ~BattleNotes() override;

    void Look();         // each frame
    std::string Tell();  // while he is in the room

private:
    void OnDeath(int actor, int killer);

    Ref<UserData> _player;
    int _actor;
    double _begin;  // Time::Now()
    int _tricksBefore;
    double _firstSunk = 0, _firstTrick = 0;  // seconds after the beginning
    std::string _lastBlow;                   // by whom

    Lulls _lulls;
};
