// Finds the player a room: the same rules, the same arena, and others who sail about as well.
#pragma once

#include "net/NetworkConnectionManager.h"

class Arena;

class NetworkConnectionManagerProject : public NetworkConnectionManager {
    DESCRIBED(NetworkConnectionManagerProject)
public:
    enum class eSkillSearchAccuracy { HIGH = 0, MEDIUM = 1, LOW = 2 };

    int _pMaxPlayersPerRoom() const override;
    void RequestConnectToServer() override;

    // A room of the game's own, without a server: for matches against bots.
    void CreateOfflineRoom();
    RoomOptions CreateOptionsForCurrentGameMode(bool skillBased);
    std::string GenerateFilter(bool inProgress, bool skillFilter, eSkillSearchAccuracy searchAccuracy) const;

    void OnServiceConnected() override;
    void OnServiceDisconnected(RoomCause cause) override;
    void OnLobbyJoined() override;
    void OnLobbyLeft() override { Log("Left Lobby"); }
    void OnRoomJoined() override { Log("Join room success"); }
    void OnRoomLeft() override { Log("Local User Left Room"); }
    void OnRandomJoinFailed(int code, const std::string& message) override;
    void OnJoinByNameFailed(int code, const std::string& message) override;

private:
    static Ref<Arena> ArenaOfMode();
    void TakeProfileName();

    int _skillThresholdHigh = 25, _skillThresholdMedium = 150;  // authored: how far others may be away
    bool _debug = false;                                        // authored: tells filters and keys
};
