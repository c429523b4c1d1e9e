// A sea for tests: a match in play in a room of its own, with rules that can be changed, and plain ships.
#pragma once

#include "TestAssets.h"
#include "TestSaves.h"
#include "match/BaseSeaGameModeRules.h"
#include "match/ControllerNetworkGame.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/BoatController.h"

// Nobody ever wins.
class TrialRules : public BaseSeaGameModeRules {
    DESCRIBED(TrialRules)
public:
    void StartGameMode() override {}
    void ResumeGameMode() override {}
    void UpdateRules() override {}
    void OnShipDied(UserData&, UserData*) override {}
    void OnShipSpawned(int) override {}
    void OnPlayerNumberChanged() override {}
    void OnRoomPropertiesUpdated(const RoomTable&) override {}
    void SetTeams() override {}
    bool CheckEndCondition() override { return false; }
    bool _pIsEndless() const override { return _isEndless; }
    std::vector<Ref<UserData>> GetResultsOrder(int) const override { return {}; }
    int GetPlayersPosition(int) const override { return 0; }

    GameModeData& Data() { return _ruleData; }
    void LockBoats(bool lock) { _lockBoats = lock; }
    void LastForEver() { _isEndless = true; }

private:
    bool _isEndless = false;
};

class TestSea {
public:
    enum class Ships { PLAIN, REAL };  // REAL: the game's own, with its guns and crews

    // The player is the host. `objective` is one of eObjective, or the asset of rules that are tried themselves.
    explicit TestSea(const std::string& objective = "NONE", Ships ships = Ships::PLAIN,
                     const std::function<void()>& enterRoom = EnterOwnRoom);
    ~TestSea();

    // Each user is a team. Plain ships sail 10 metres a second and have 100 health; the loadout adds nothing.
    // Real ones have crews, too. Without a name it is the first of its kind.
    ActorLogicBoat& Launch(Vec3 position, float yaw = 0, const std::string& ship = "",
                           const std::string& crew1 = "Crew04_DocScurvy",
                           const std::string& crew2 = "Crew09_CountLeech");
    ActorLogicBoat& LaunchPlayer(Vec3 position, float yaw = 0, const std::string& ship = "");
    ActorLogicBoat& Launch(UserData& user, Vec3 position, float yaw, const std::string& ship);
    static ActorLogicBoat& HoldStill(ActorLogicBoat& ship);  // it stays where it is, and still fires
    static SceneObject& RaiseIsland(Vec3 position);  // a round rock, 4 metres to each side, and the ring round it

    static void Run(float seconds);  // in steps of 0.02 s
    // For two players in processes of their own: waits until both are in one room of the server at that port.
    static void MeetAnother(int port, bool isFirst);
    static int BallsInTheAir();
    TrialRules& Rules() { return *ControllerNetworkGame::_pInstance()->_pCurrentGameRules().As<TrialRules>(); }

    TestAssets assets;

private:
    static void EnterOwnRoom();
    void WritePlainAssets() const;
    std::string OrFirst(const std::string& ship) const;

    Ships _ships;
    TestSaves _saves;
};

// Steers where it is told.
class TestHelm : public BoatController {
public:
    explicit TestHelm(Vec2 course) : course(course) {}
    Vec2 _pNormMovementInput() const override { return _pIsLocked() ? Vec2() : course; }

    Vec2 course;
};
