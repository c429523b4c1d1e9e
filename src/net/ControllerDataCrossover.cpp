/*
 * Fills the seats of a room with default users and finds, replaces and ranks them. The lookups
 * hand out pointers into _users, so a pointer holds only until that list grows or is replaced.
 */
#include "net/ControllerDataCrossover.h"

#include "net/NetworkConnectionManager.h"
#include "progression/GameData.h"

DESCRIBE(ControllerDataCrossover, Component)

int UserData1stPlayable::CompareTo(const UserData1stPlayable& other) const {
    // Sharing a seat or a place is enough for a tie, so the ranks are not even asked then.
    if (*this == other) return 0;
    const auto rank = [](const UserData1stPlayable& user) {
        return ResultsRank(user._wasKilled, user._timeAlive, user._numKills, user._userId);
    };
    return rank(*this) < rank(other) ? -1 : 1;
}

std::vector<UserData1stPlayable> ControllerDataCrossover::LookUpDefaultSafeData() {
    const std::vector<std::string>& names = GameData::_pInstance()->_pPlayerNames();
    std::vector<UserData1stPlayable> users;
    for (int seat = 0; seat < NetworkConnectionManager::_pMaxRoomSize(); ++seat) {
        UserData1stPlayable& user = users.emplace_back(seat);
        user._battlePlace = seat;
        user._localUser = seat == 0;
        // A seat beyond the list keeps "INVALID": with three names and four seats that is seat 3.
        if (seat < int(names.size())) user._name = names[size_t(seat)];
    }
    return users;
}

UserData1stPlayable* ControllerDataCrossover::_pUserLocal() {
    const auto found = std::ranges::find(_users, true, &UserData1stPlayable::_localUser);
    return found == _users.end() ? nullptr : &*found;
}

void ControllerDataCrossover::_pUserLocal(const UserData1stPlayable& value) {
    UserData1stPlayable* local = _pUserLocal();
    if (!local) local = &_users.emplace_back(value);
    *local = value;
    // Set after the copy, for the value may come with false and _pUserLocal() would then find
    // nobody.
    local->_localUser = true;
}

UserData1stPlayable* ControllerDataCrossover::GetUserDataByIndex(int index) {
    return index >= 0 && index < int(_users.size()) ? &_users[size_t(index)] : nullptr;
}

UserData1stPlayable* ControllerDataCrossover::GetUserDataByUserId(int userId) {
    const auto found = std::ranges::find(_users, userId, &UserData1stPlayable::_userId);
    return found == _users.end() ? nullptr : &*found;
}
