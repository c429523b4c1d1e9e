// For developers: tries the streaming service by hand. `workshop SdkTest` shows it.
#pragma once

#include "platform/streaming/sdk/VistrelCloudSave.h"
#include "runtime/core/Routine.h"
#include "runtime/core/SceneObject.h"

// Its buttons are found by their names, and show what the service answers in "debugText".
class SdkTester : public Component {
    DESCRIBED(SdkTester)
public:
    void BeforeFirstFrame() override;
    void ShowLeaderboard() { leaderboardsPanel->SetActive(true); }
    void GetSdkVersion();

    static void ShowDebugText(const std::string& text);  // the beginning of a long one

private:
    static constexpr const char* TEST_SLOT_ID = "highscores";
    static constexpr size_t TEST_RANDOM_PAYLOAD_LEN = 50000, TEST_SHOW_PAYLOAD_LEN = 200;
    using Action = Routine (SdkTester::*)();
    struct NamedAction {
        const char* button;
        Action action;
    };
    static const NamedAction ACTIONS[];

    void Run(Action action) { Start((this->*action)()); }
    Routine ShowVistrelUi();
    Routine HideVistrelUi();
    Routine SetLocale();
    Routine SaveSlot();
    Routine ReadSlot();
    Routine DeleteSlot();
    Routine GetSlotIds();
    Routine ResolveConflict();
    Routine SaveReadLoopTest();
    Routine GetCurrentPlayer();
    Routine CallGetPlayerIdentities();

    Ref<SceneObject> leaderboardsPanel;  // authored
};
