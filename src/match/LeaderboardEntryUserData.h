// What lists of players show of one of them.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "runtime/core/DateTime.h"
#include "runtime/core/Referable.h"

class UserData;

struct LeaderboardEntryUserData {
    bool _isLocalPlayer = false;
    int _avatarId = 0;
    std::string _nickName = {};
    bool _isBot = false;
    TimeSpan _timeAlive = {};
    int _kills = 0;
    std::string _score = {};   // what the way to fight counts, as text
    Ref<UserData> _data = {};  // none in test data

    // None, and an error, for somebody without a ship.
    static std::optional<LeaderboardEntryUserData> FromNetworkUserData(const Ref<UserData>& userData);
    // Made up, for developers.
    static LeaderboardEntryUserData GetTestData(bool isLocalPlayer);

    std::string _pDisplayName() const;  // bots are marked
};
