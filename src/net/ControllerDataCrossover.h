// A room's seats for play on one machine: who sat where and how it ended, kept from scene to scene.
#pragma once

#include "engine/core/ControllerBase.h"
#include "engine/core/TimePrint.h"
#include "net/UserData.h"
#include "progression/ControllerLoadout.h"

class ActorLogicBoat;

class UserData1stPlayable {
public:
    explicit UserData1stPlayable(int userId) : _userId(userId) {}

    int _userId;  // the seat
    int _actorId = 0;
    bool _wasKilled = false;
    bool _localUser = false;  // the player of this machine
    std::string _name = "INVALID";
    int _battlePlace = 0;
    float _timeAlive = 0;  // seconds
    int _numKills = 0;
    Ref<ActorLogicBoat> _actorBoat;
    std::vector<Ref<LoadoutObject>> _loadout = ControllerLoadout::GetRandomLoadoutList();

    float _pStatSpeed() const { return Stat(eStat::SPEED); }
    float _pStatDamage() const { return Stat(eStat::DAMAGE); }
    float _pStatHealth() const { return Stat(eStat::HEALTH); }
    std::string _pTimeAlivePrint() const { return PrintMinutesAndSeconds(_timeAlive); }  // "01:15"

    // Two are the same when they share the seat or the place.
    bool operator==(const UserData1stPlayable& other) const {
        return _userId == other._userId || _battlePlace == other._battlePlace;
    }
    std::strong_ordering operator<=>(const UserData1stPlayable& other) const { return CompareTo(other) <=> 0; }
    // Negative when this one did better.
    int CompareTo(const UserData1stPlayable& other) const;

private:
    float Stat(eStat stat) const { return ControllerLoadout::GetStatValueFromExternalLoadout(_loadout, stat); }
};

class ControllerDataCrossover : public ControllerBase<ControllerDataCrossover> {
    DESCRIBED(ControllerDataCrossover)
public:
    static const Ref<ControllerDataCrossover>& _pInstance() { return MakeInstance("ControllerDataCrossover"); }

    std::vector<UserData1stPlayable>& _pUsers() { return _users; }
    int _pNumAi() const { return std::max(int(_users.size()) - 1, 0); }

    // None when there is no such seat.
    UserData1stPlayable* _pUserLocal();
    UserData1stPlayable* GetUserDataByIndex(int index);
    UserData1stPlayable* GetUserDataByUserId(int userId);
    void _pUserLocal(const UserData1stPlayable& value);

    void OnCreation() override { _users = LookUpDefaultSafeData(); }

private:
    static std::vector<UserData1stPlayable> LookUpDefaultSafeData();

    std::vector<UserData1stPlayable> _users;
};
