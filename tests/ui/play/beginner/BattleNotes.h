// What is written down of a battle while the player fights it.
#pragma once

#include <string>

#include "apps/simulate_matches/LastShips.h"
#include "apps/simulate_matches/Lulls.h"
#include "apps/simulate_matches/Tangles.h"
#include "net/UserData.h"
#include "ui/play/beginner/Bearings.h"
#include "ui/play/beginner/Blows.h"
#include "ui/play/beginner/Guidance.h"
#include "ui/play/beginner/Gunnery.h"
#include "ui/play/beginner/Helplessness.h"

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

    Gunnery _gunnery;
    Lulls _lulls;
    Helplessness _helplessness;
    Bearings _bearings;
    Guidance _guidance;
    LastShips _lastShips;
    Blows _blows;
    Tangles _tangles;
};
