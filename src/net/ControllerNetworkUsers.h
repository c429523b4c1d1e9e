// Everybody in the room, players and bots, and which ship is whose. The host decides; its calls are kept for those who
// come late.
#pragma once

#include "engine/core/ControllerBase.h"
#include "net/NetBehaviourTovak.h"
#include "net/UserData.h"
#include "runtime/core/Event.h"

class ControllerNetworkUsers : public ControllerBase<ControllerNetworkUsers, NetBehaviourTovak> {
    DESCRIBED(ControllerNetworkUsers)
public:
    using Users = std::vector<Ref<UserData>>;

    static inline std::optional<float> _nextCannonSpawnDelayOverride;  // seconds, for the next pirate in a race
    static inline Event<UserData&> _OnBotAddedToRoom;                  // on the host
    static inline Event<UserData&> _OnBotRemovedFromRoom;

    // ---- questions ----

    static int _pNumberUsersInRoom();
    static bool _pRoomFull();
    static int _pNumberOfUsersWithBoatAssigned();

    Ref<UserData> _pLocalPlayerUser() const;
    Users _pFullUserList() const;  // players, then bots, each in the order of their coming
    Users _pUsersBotInRoom() const;
    bool _pHasBots() const { return !_usersBot.empty(); }
    Users GetOrderedUsersByID() const;  // the highest first
    Ref<UserData> GetUserDataFromActorId(int actorId) const;
    Ref<UserData> GetUserDataFromNetworkId(int userId) const;
    Ref<ActorLogicProject> GetActorAssignedToNetworkUserId(int userId) const;
    bool IsActorAssignedToBotUser(int actorId) const;
    bool DoesIdBelongToRealPlayer(int userId) const;
    bool _pAnyRealPlayersLeftAlive() const;

    void AddUserArrivalTime(int userId, float time);  // the first one counts
    Users GetUsersOrderedByArrival() const;

    // Tells the others what the player sails with.
    void UpdateLocalPlayerLoadoutData() const;

    // ---- by the host; none on other machines ----

    // The first player without a ship, or else the first bot.
    Ref<UserData> GetNextUserWaitingForBoat() const;
    Ref<UserData> FabricateBotNetworkUserFromLobby(bool showJoinedEventMessage, bool useFtueSettings);
    void InformOfBoatAssignment(int userId, int actorId, int spawnPointIndex) {
        MessageSend_AllBuffered_ActorAssignment(userId, actorId, spawnPointIndex, true);
    }
    void InformOfCharacterAssignment(int userId, int actorId, int spawnPointIndex) {
        MessageSend_AllBuffered_ActorAssignment(userId, actorId, spawnPointIndex, false);
    }

    void MessageSend_AllBuffered_ActorAssignment(int userId, int actorId, int spawnPointIndex, bool boat);
    void MessageSend_AllBuffered_BotCreated(int networkId, const std::string& nickName,
                                            const std::string& shipInternalId, const std::string& crew1InternalId,
                                            const std::string& crew2InternalId);
    void MessageSend_AllBuffered_BotDestroyed(int networkId, const std::string& nickName);

    void MessageReceive_Master_BotCreated(int networkId, const std::string& nickName, const std::string& shipInternalId,
                                          const std::string& crew1InternalId, const std::string& crew2InternalId);
    void MessageReceive_Master_BotDestroyed(int networkId, const std::string& nickName);
    void MessageReceive_Master_BoatAssigment(int userId, int actorId, int spawnPointIndex);
    void MessageReceive_Master_CharacterAssigment(int userId, int actorId, int spawnPointIndex);

    void OnServiceConnected() override { UpdateLocalPlayerLoadoutData(); }
    void OnRoomJoined() override;
    void OnRoomLeft() override;
    void OnUserEntered(const NetPlayerPtr& player) override;
    void OnUserLeft(const NetPlayerPtr& player) override;
    void OnPlayerPropertiesChanged(const NetPlayerPtr& player, const RoomTable& changed) override;

protected:
    bool TakesPlaceOf(ControllerNetworkUsers&) override { return true; }  // the newest counts

private:
    template <class T>
    using List = std::vector<std::unique_ptr<T>>;  // in the order of their coming

    template <class T>
    static T* Find(const List<T>& users, int userId);
    Ref<UserData> First(const std::function<bool(const UserData&)>& fits) const;
    void SetMaximum(int change) const;
    void Introduce(ActorLogicBoat& ship, UserData* user, int spawnPointIndex) const;

    List<UserDataPlayer> _usersPlayer;
    List<UserDataBot> _usersBot;
    std::map<int, float> _userArrivalTimes;
    static inline int _nextBotNetworkId = -10;
};
