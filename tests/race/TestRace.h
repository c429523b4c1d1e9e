// A race on foot in play: the player and bots, wherever a test wants them.
#pragma once

#include "TestAssets.h"
#include "TestSaves.h"
#include "TestTrack.h"
#include "islands/hopper/CharacterController.h"
#include "progression/RunningMatch.h"
#include "race/runner/ActorDataCharacter.h"
#include "race/runner/ActorLogicCharacter.h"
#include "race/runner/ActorMessagesCharacter.h"
#include "race/runner/ActorVisualCharacter.h"
#include "runtime/core/Game.h"

// As a race's controller, without its clock, cameras and screens.
class TrialRace : public Component, public RunningMatch {
    DESCRIBED(TrialRace)
public:
    void OnCreation() override { _running = Ref<RunningMatch>(this); }
    void OnCharacterAssigned(int userId, int actorId, int spawnPointIndex) override;

    bool isPlayed = true;

protected:
    bool IsPlayed() const override { return isPlayed; }
    bool IsOnHost() const override { return true; }
    float SecondsPlayed() const override { return 0; }
    eGameModes GameMode() const override { return eGameModes::CUSTOM_GAME; }
};

class TestRace {
public:
    explicit TestRace(const std::function<void()>& enterRoom = EnterOwnRoom);
    ~TestRace();

    ActorLogicCharacter& Launch(Vec3 place);        // a bot's runner
    ActorLogicCharacter& LaunchPlayer(Vec3 place);  // the player's
    static ActorLogicCharacter& Launch(UserData& user, Vec3 place);
    // Something solid on the layer "Ground".
    static SceneObject& Build(Vec3 place, Vec3 size, Vec3 turned = {}, const char* mesh = "islands/blocks#rock");
    static float GroundBelow(Vec3 place) { return Footing::GroundBelow(place).value_or(-100); }
    static void Run(float seconds);  // in steps of 0.02 s
    static void EnterOwnRoom();
    TrialRace& Match() const { return *SceneObject::Find<TrialRace>(); }

    TestAssets assets;
    TestTrack track;

private:
    TestSaves _saves;
};
