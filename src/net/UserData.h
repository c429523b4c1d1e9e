// Who takes part: a player in the room, or a bot.
#pragma once

#include <compare>
#include <map>
#include <tuple>

#include "progression/LoadoutObject.h"
#include "progression/eStat.h"
#include "runtime/core/Enum.h"
#include "runtime/rooms/NetPlayer.h"

class ActorLogicProject;
enum class eLoadOutObject;

enum class eGameEnvironment { NONE = 0, SEA = 1, ISLAND = 2 };
DESCRIBE_ENUM(eGameEnvironment, NONE, SEA, ISLAND)

enum class eCharacterType { PLAYER = 0, AI = 1 };
DESCRIBE_ENUM(eCharacterType, PLAYER, AI)

// The lower, the better: still afloat, longer afloat, more ships sunk, the lower id.
inline auto ResultsRank(bool wasKilled, float timeAlive, int numKills, int userId) {
    return std::tuple(wasKilled, -timeAlive, -numKills, userId);
}

class UserData : public Referable {
public:
    using Loadout = std::map<eLoadOutObject, Ref<LoadoutObject>>;

    explicit UserData(int userId) : _userId(userId) {}

    int _pUserId() const { return _userId; }  // a player's number in the room; bots have -10, -11 and so on
    virtual bool _pIsUserPlayer() const = 0;
    bool _pIsUserBot() const { return !_pIsUserPlayer(); }
    virtual bool _pIsMasterClient() const { return false; }
    virtual bool _pIsLocalClient() const { return false; }
    bool _pIsUserLocalPlayer() const { return _pIsLocalClient() && _pIsUserPlayer(); }  // the human at this machine
    virtual const std::string& _pNickName() const;

    // ---- the ship that the user has in this match, or the pirate in a race ----

    int _pAssignedActorId() const { return _assignedActorId; }  // -1: none
    void _pAssignedActorId(int id) { _assignedActorId = id; }
    Ref<ActorLogicProject> _pActorAssigned() const;
    bool _pHasActorAssigned() const { return bool(_pActorAssigned()); }

    // ---- what the user sails with ----

    const Loadout& _pLoadout() const { return _loadout; }
    void _pLoadout(Loadout loadout) { _loadout = std::move(loadout); }
    Ref<LoadoutObject> GetLoadoutDataInstance(eLoadOutObject type) const;  // none for an empty slot
    std::string GetLoadoutInternalId(eLoadOutObject type) const;           // "INVALID" for an empty slot
    void ManualSetLoadoutObjectType(eLoadOutObject type, const std::string& internalId);
    int GetLoadoutLevel(eLoadOutObject type) const;
    virtual void SetCurrentLoadoutLevels(int crew1, int crew2, int ship) = 0;
    std::vector<Ref<LoadoutObject>> _pLoadoutList() const;
    float _pStatSpeed() const { return Stat(eStat::SPEED); }
    float _pStatDamage() const { return Stat(eStat::DAMAGE); }
    float _pStatHealth() const { return Stat(eStat::HEALTH); }
    int _pShipSkin() const { return _shipSkin; }
    int _pAvatarId() const { return _avatarId; }
    void _pAvatarId(int avatar) { _avatarId = avatar; }

    int _pTeamId() const { return _teamId; }  // -1: none
    virtual void SetTeam(int team) = 0;
    eGameEnvironment _pCurrentGameEnvironment() const { return _currentGameEnvironment; }
    virtual void SetCurrentEnvironment(eGameEnvironment environment) = 0;

    // ---- how the match goes ----

    int _pNumKills() const { return _numKills; }
    void _pNumKills(int kills) { _numKills = kills; }
    bool _pWasKilledAtSea() const { return _wasKilledAtSea; }
    void _pWasKilledAtSea(bool value) { _wasKilledAtSea = value; }
    float _pTimeAlive() const { return _timeAlive; }  // seconds
    void _pTimeAlive(float seconds) { _timeAlive = seconds; }
    std::string _pTimeAlivePrint() const;  // "01:15"
    bool _pWonIslandRun() const { return _wonIslandRun; }
    void _pWonIslandRun(bool value) { _wonIslandRun = value; }

    // Negative when this one did better.
    int CompareTo(const UserData& other) const;
    std::strong_ordering operator<=>(const UserData& other) const { return CompareTo(other) <=> 0; }
    bool operator==(const UserData& other) const { return _userId == other._userId; }

protected:
    float Stat(eStat stat) const;
    void TakeTeam(int team);  // with the ship

    const int _userId;
    int _assignedActorId = -1;
    mutable Ref<ActorLogicProject> _actorProjectCache;
    Loadout _loadout;
    int _shipSkin = 0, _avatarId = 0;
    int _numKills = 0;
    bool _wasKilledAtSea = false, _wonIslandRun = false;
    float _timeAlive = 0;
    int _teamId = -1;
    int _lvlCrew1 = 1, _lvlCrew2 = 1, _lvlShip = 1;
    eGameEnvironment _currentGameEnvironment = eGameEnvironment::NONE;
};

// Follows what the player's machine tells of itself.
class UserDataPlayer : public UserData {
public:
    UserDataPlayer(int userId, const NetPlayerPtr& player);

    const NetPlayerPtr& _pPlayer() const { return _player; }  // none: the player of a game without others
    void _pPlayer(const NetPlayerPtr& player);
    void UpatePlayerCustomData(const RoomTable& properties);

    bool _pIsUserPlayer() const override { return true; }
    bool _pIsMasterClient() const override;
    bool _pIsLocalClient() const override;
    const std::string& _pNickName() const override;
    void SetTeam(int team) override;
    void SetCurrentEnvironment(eGameEnvironment environment) override;
    void SetCurrentLoadoutLevels(int crew1, int crew2, int ship) override;

private:
    NetPlayerPtr _player;
};

class UserDataBot : public UserData {
public:
    UserDataBot(int userId, std::string nickName);  // with a loadout by chance

    bool _pIsUserPlayer() const override { return false; }
    const std::string& _pNickName() const override { return _nickName; }
    void SetTeam(int team) override { TakeTeam(team); }
    void SetCurrentEnvironment(eGameEnvironment environment) override { _currentGameEnvironment = environment; }
    void SetCurrentLoadoutLevels(int crew1, int crew2, int ship) override;

private:
    std::string _nickName;
};
