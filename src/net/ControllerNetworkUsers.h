// Everybody in the room, players and bots, and which ship is whose. The host decides; its calls are kept for those who
// come late.
#pragma once

#include <memory>
#include <optional>

#include "engine/core/ControllerBase.h"
#include "net/NetBehaviourTovak.h"
#include "net/UserData.h"
#include "runtime/core/Event.h"

// Lives through changes of scene: it must be there before a room is entered.
class ControllerNetworkUsers : public ControllerBase<ControllerNetworkUsers, NetBehaviourTovak> {
    DESCRIBED(ControllerNetworkUsers)
public:
    using Users = std::vector<Ref<UserData>>;

    static inline std::optional<float> _nextCannonSpawnDelayOverride;  // seconds, for the next pirate in a race
    static inline Event<UserData&> _OnBotAddedToRoom;                  // on the host
    static inline Event<UserData&> _OnBotRemovedFromRoom;

    // ---- questions ----

    static int _pNumberUsersInRoom();  // players and bots
    static bool _pRoomFull();
    static int _pNumberOfUsersWithBoatAssigned();
    static Ref<UserData> _pLocalPlayerUser();  // or none

    // Each answers none when there is no such user.
    Ref<UserData> GetUserDataFromActorId(int actorId) const;
    Ref<UserData> GetUserDataFromNetworkId(int userId) const;
    Ref<ActorLogicProject> GetActorAssignedToNetworkUserId(int userId) const;
    bool IsActorAssignedToBotUser(int actorId) const;
    bool DoesIdBelongToRealPlayer(int userId) const;
    bool _pAnyRealPlayersLeftAlive() const;

    Users _pFullUserList() const;  // players, then bots, each in the order of their coming
    static Users _pUsersWithBoatAssigned();
    Users _pUsersBotInRoom() const;
    Users GetOrderedUsersByID() const;  // the highest first

    void AddUserArrivalTime(int userId, float time);  // the first one counts
    Users GetUsersOrderedByArrival() const;           // those without a time come last

    // Tells the others what the player sails with.
    void UpdateLocalPlayerLoadoutData() const;

    // ---- by the host; none on other machines ----

    // The first player without a ship, or else the first bot; not who is out of the match.
    Ref<UserData> GetNextUserWaitingForBoat() const;
    // None when the room is full, too.
    Ref<UserData> FabricateBotNetworkUserFromLobby(bool showJoinedEventMessage, bool useFtueSettings);
    void InformOfBoatAssignment(int userId, int actorId, int spawnPointIndex) {
        MessageSend_AllBuffered_ActorAssignment(userId, actorId, spawnPointIndex, true);
    }
    void InformOfCharacterAssignment(int userId, int actorId, int spawnPointIndex) {
        MessageSend_AllBuffered_ActorAssignment(userId, actorId, spawnPointIndex, false);
    }

    // To everybody, also to those who come later. Boat: else a pirate who runs over an island.
    void MessageSend_AllBuffered_ActorAssignment(int userId, int actorId, int spawnPointIndex, bool boat);
    void MessageSend_AllBuffered_BotCreated(int networkId, const std::string& nickName,
                                            const std::string& shipInternalId, const std::string& crew1InternalId,
                                            const std::string& crew2InternalId);
    void MessageSend_AllBuffered_BotDestroyed(int networkId, const std::string& nickName);

    void MessageReceive_Master_BotCreated(int networkId, const std::string& nickName, const std::string& shipInternalId,
                                          const std::string& crew1InternalId, const std::string& crew2InternalId);
    void MessageReceive_Master_BotDestroyed(int networkId, const std::string& nickName);
    // Without a match they have no meaning.
    void MessageReceive_Master_BoatAssigment(int userId, int actorId, int spawnPointIndex);
    void MessageReceive_Master_CharacterAssigment(int userId, int actorId, int spawnPointIndex);

    void ReturnBotUser(const UserData& user);  // on this machine only

    void OnServiceConnected() override { UpdateLocalPlayerLoadoutData(); }
    void OnRoomJoined() override;
    void OnRoomLeft() override;
    void OnUserEntered(const NetPlayerPtr& player) override;
    void OnUserLeft(const NetPlayerPtr& player) override;
    void OnPlayerPropertiesChanged(const NetPlayerPtr& player, const RoomTable& changed) override;
    void OnHostSwitched(const NetPlayerPtr& player) override;

protected:
    bool TakesPlaceOf(ControllerNetworkUsers&) override { return true; }  // the newest counts

private:
    template <class T>
    using List = std::vector<std::unique_ptr<T>>;  // in the order of their coming

    template <class T>
    static T* Find(const List<T>& users, int userId);
    template <class Condition>
    Ref<UserData> First(const Condition& fits) const;
    UserDataBot& AddBot(int userId, const std::string& nickName);
    void ChangeMaximum(int seats) const;
    void PutAwayShipsOfLeavers() const;
    void HandOverShips() const;

    List<UserDataPlayer> _usersPlayer;
    List<UserDataBot> _usersBot;
    std::map<int, float> _userArrivalTimes;
    static inline int _nextBotNetworkId = -10;
};
