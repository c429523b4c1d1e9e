/*
 * Follows log messages through the places that keep or show them: a ring buffer of limited size, a
 * list of lines with listeners, a file written during a run, and a popup for errors. The buffer,
 * the list and the popup's controller are fed directly, without a game. The file needs a whole run
 * from start to stop, because its last words are written when the run ends.
 */
#include <gmock/gmock.h>

#include "Messages.h"
#include "TestSaves.h"
#include "debug/log/DebugLogPopup.h"
#include "debug/log/DebugLogSerializer.h"
#include "debug/log/LogBuffer.h"
#include "runtime/core/Application.h"

using testing::ElementsAre;

TEST(LogBufferTest, TheOldestEntriesMakeRoom) {
    LogBuffer buffer(LogBuffer::EBufferSize::TEST, false);
    EXPECT_EQ(buffer.ToString(), "");
    buffer.Log("one");
    buffer.LogWarning("two");
    buffer.LogError("three");
    EXPECT_EQ(buffer.ToString(), "one\nWARN: two\nERROR: three\n");
    // The new entry needs more room than the oldest one leaves, so two entries go and the drop
    // count becomes 2.
    buffer.Log("four, round the end");
    EXPECT_EQ(buffer.ToString(), "ERROR: three\nfour, round the end\n");
    EXPECT_EQ(buffer._pDropCount(), 2);
    const Messages messages;
    // With the next message this marks the limit of a TEST buffer: 29 characters are refused, 28
    // are taken. A refused message must not push anything out, so the drop count stays at 2.
    buffer.Log(std::string(29, 'x'));
    EXPECT_THAT(messages.problems, ElementsAre("[LogBuffer] message too long"));
    EXPECT_EQ(buffer._pDropCount(), 2);
    buffer.Log(std::string(28, 'x'));
    EXPECT_EQ(buffer.ToString(), std::string(28, 'x') + "\n");
}

TEST(LogDataTest, ALineThatLeavesIsToldWithItsText) {
    // Two lines at most, with four characters in the short form. "first" is shown as "firs", while
    // its full text is kept for the listener that hears of its removal.
    LogData data(2, 4);
    std::vector<std::string> told;
    data._pOnLineAdded.Add([&](const LogData::Line& line) { told.push_back("+" + line._pPartMessage); });
    data._pOnLineRemoved.Add([&](const LogData::Line& line) { told.push_back("-" + line._pFullMessage); });
    for (const char* text : {"first", "b", "c"}) data.OnLog(text, "", Log::Kind::ERROR);
    // The old line is reported as gone before the new one is reported as added.
    EXPECT_THAT(told, ElementsAre("+firs", "+b", "-first", "+c"));
    EXPECT_EQ(data._pLines().front()->_pFullMessage, "b");
    EXPECT_EQ(data._pLastLine()->_pFullMessage, "c");
    // Logs from within a removal. The nested message must wait until "d" is in its place and then
    // follow it, which pushes out "c" as well. Listening for "b" alone keeps this from calling
    // itself without end.
    data._pOnLineRemoved.Add([&](const LogData::Line& line) {
        if (line._pFullMessage == "b") data.OnLog("b has gone", "", Log::Kind::ERROR);
    });
    data.OnLog("d", "", Log::Kind::ERROR);
    EXPECT_EQ(data._pLines().front()->_pFullMessage, "d");
    EXPECT_EQ(data._pLastLine()->_pFullMessage, "b has gone");
}

TEST(DebugLogSerializerTest, TheFileHoldsTheRun) {
    const TestSaves saves;
    Game::Start("Empty");
    SceneObject::Create("Log").Add<DebugLogSerializer>();
    Log::Info("Hello");
    Log::Exception(std::runtime_error("Ouch"));
    Application::SetFocus(false);
    Game::Step();
    // Has to come before the file is read, since the closing message is written as the game stops.
    Game::Stop();
    // A file that is not there reads as empty text and fails the checks below.
    const std::string text = Files::ReadBytes(saves.folder / "EngineLog.txt").value_or("");
    EXPECT_TRUE(text.starts_with("Hello\r\n")) << text;
    EXPECT_THAT(text, testing::HasSubstr("DebugLogTest.cpp:"));
    EXPECT_THAT(text, testing::HasSubstr("\r\n\r\nException detected! Flushing log file!\r\n\r\n"));
    EXPECT_THAT(text, testing::HasSubstr("Application was paused!\r\n\r\n"));
    EXPECT_TRUE(text.ends_with("External Message Handler destroyed [Quit]\r\n\r\n")) << text;
}

TEST(DebugLogPopupTest, AnErrorShowsItselfOnceWithItsCount) {
    struct Popup : Referable, DebugLogPopupController::IPopup {
        bool _pIsShowing() const override { return !shown.empty(); }
        void Show(const DebugLogPopupController::LogMessage& message) override {
            shown = message._condition, count = message._count;
        }
        void UpdateLogCount(int logCount) override { count = logCount; }
        // The text is cleared before the controller hears of the closing, because the controller
        // shows the next waiting message from within these calls. Cleared afterwards, that message
        // would be lost.
        void Close(DebugLogPopupController::EPopupResult result) {
            shown.clear();
            DebugLogPopupController::OnPopupResult(result);
            DebugLogPopupController::OnPopupClosed();
        }
        std::string shown;
        int count = 0;
    } popup;
    using enum DebugLogPopupController::EPopupResult;
    DebugLogPopupController::_pPopup = popup;
    const auto log = [](const char* text, Log::Kind kind = Log::Kind::ERROR) {
        DebugLogPopupController::OnLogMessageReceived(text, std::string("at ") + text, kind);
    };
    EXPECT_EQ(DebugLogPopupController::GetHashCode("abc"), -34757373);
    log("news", Log::Kind::INFORMATION);
    EXPECT_EQ(popup.shown, "");
    // "a" comes first and holds the popup, its count rising with each repeat. "b" waits and is
    // counted meanwhile, so it appears later with its full 1000.
    for (int i = 0; i < 1000; ++i) log("a"), log("b", Log::Kind::WARNING);
    EXPECT_EQ(popup.shown, "a");
    EXPECT_EQ(popup.count, 1000);
    popup.Close(DONT_SHOWING_THIS);
    EXPECT_EQ(popup.shown, "b");
    EXPECT_EQ(popup.count, 1000);
    popup.Close(DO_SHOWING_THIS);
    log("a");
    EXPECT_EQ(popup.shown, "") << "it was silenced";
    log("b");
    EXPECT_EQ(popup.shown, "b");
    // Arrives while "b" is on show and has to wait. The answer below then silences it before it
    // was ever seen.
    log("c");
    popup.Close(DONT_SHOWING_ANY);
    EXPECT_EQ(popup.shown, "");
}
