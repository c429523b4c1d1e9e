/*
 * Tests the services around the game: the check whether an address can be reached, the Java calls
 * for the vibrator, events, and crash reports. Time passes only through Game::Step and
 * Game::RunFor, so expectations stand before and after these calls to show in which frame
 * something happens. The fixture runs a game without a scene; the test that needs a scene writes
 * it before it starts the game itself. What the services log is caught by Messages, which has to
 * exist before the call in question.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "Messages.h"
#include "TestAssets.h"
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/services/CrashReporter.h"
#include "runtime/services/EventService.h"
#include "runtime/services/Java.h"
#include "runtime/services/ReachabilityChecker.h"

namespace {

// The assets are a member, so they are there before the game starts and go after it has stopped.
struct ServicesTest : testing::Test {
    TestAssets assets;  // no scene
    ServicesTest() { Game::Start(); }
    ~ServicesTest() override { Game::Stop(); }
};

TEST_F(ServicesTest, WithoutAnAddressEverythingIsReached) {
    auto& checker = SceneObject::Create("checker").Add<ReachabilityChecker>();
    EXPECT_EQ(checker.Status(), ReachabilityChecker::State::VERIFIED);
    // A status set by hand holds until the next frame, in which a checker without an address is
    // VERIFIED again.
    checker.SetStatus(ReachabilityChecker::State::PENDING);
    EXPECT_EQ(checker.Status(), ReachabilityChecker::State::PENDING);
    Game::Step();
    EXPECT_EQ(checker.Status(), ReachabilityChecker::State::VERIFIED);
    Messages messages;
    // A second checker earns one message and does not take the place of the first.
    SceneObject::Create("second").Add<ReachabilityChecker>();
    EXPECT_EQ(messages.texts.size(), 1u);
    EXPECT_EQ(ReachabilityChecker::Instance(), &checker);
}

TEST(ReachabilityTest, ChecksGoOnWithoutShowingAsPending) {
    using State = ReachabilityChecker::State;
    TestAssets assets;
    assets.Write("page.txt", "ahoy");
    // A file serves as the page, so the test can change the answer by writing it anew.
    const std::filesystem::path page = Resources::Folder() / "page.txt";
    assets.WriteScene("Start", R"({"objects": [{"name": "Checker", "components": [
        {"ReachabilityChecker": {"_address": "file://)" +
                                   page.string() + R"(", "_expectedAnswer": "ahoy"}}]}]})");
    Game::Start();
    std::vector<State> states;
    ReachabilityChecker::Instance()->OnStatusChanged.Add([&](State state) { states.push_back(state); });
    Game::RunFor(1);
    // The list would begin with PENDING if the first check had shown itself.
    EXPECT_EQ(states, std::vector{State::VERIFIED});
    // The stream is a temporary, closed at the end of the statement, so the text is in the file
    // before the game runs on.
    std::ofstream(page) << "log in first";
    Game::RunFor(32);  // one bad answer says nothing yet
    EXPECT_EQ(states.size(), 1u);
    // Now 39 seconds have passed and the wrong answer shows as MISMATCH; 6 seconds after the page
    // is right again, so is the status.
    Game::RunFor(6);
    std::ofstream(page) << "ahoy";
    Game::RunFor(6);
    EXPECT_EQ(states, (std::vector{State::VERIFIED, State::MISMATCH, State::VERIFIED}));
    Game::Stop();
}

TEST_F(ServicesTest, TheVibratorNotesItsCalls) {
    const JavaRef activity = Java::Class("com.engine.player.EnginePlayer")->Field<JavaRef>("currentActivity");
    const JavaRef vibrator = activity->Call<JavaRef>("getSystemService", std::string("vibrator"));
    vibrator->Call("vibrate", int64_t(20));
    EXPECT_EQ(Java::VibratorCalls(), std::vector<std::string>{"vibrate 20"});
    // A class that is not known, a method that is not known and a result of the wrong type each
    // throw.
    EXPECT_THROW(Java::Class("java.lang.System"), JavaError);
    EXPECT_THROW(vibrator->Call("explode"), JavaError);
    EXPECT_THROW(activity->Call<bool>("getSystemService", std::string("vibrator")), JavaError);
}

TEST_F(ServicesTest, EventsAreAnsweredInTheNextFrame) {
    Messages messages;
    std::string answers;
    EventService::OnSessionConfigured.Add([&](bool) { answers += "configured "; });
    EventService::AskConsentRequired([&](bool isRequired) { answers += isRequired ? "required " : "free "; });
    EventService::Start("me");
    // Nothing is answered inside the call itself; both answers come with the next frame, in the
    // order in which they were asked for.
    EXPECT_EQ(answers, "");
    Game::Step();
    EXPECT_EQ(answers, "free configured ");
    EventService::Record("sunk", {{"ships", 3}, {"by", std::string("Bess")}});
    EXPECT_EQ(messages.texts.back(), "Event sunk ships=3 by=Bess");
}

TEST_F(ServicesTest, ReportsNeverHoldTheKey) {
    Messages messages;
    // The 1 is the number of breadcrumbs kept: of "old" and "new" just the later one is in the
    // report.
    CrashReporter::Configure("secret", 1, true);
    CrashReporter::SetBeforeReport([](CrashReporter::Report& report) {
        report.Add("match", "mode", "royale");
        return true;
    });
    // Before Start nothing is reported, so the one message below is that of "bang". Its whole text
    // is compared, and the key would show there.
    CrashReporter::ReportHandled("early");
    CrashReporter::Start();
    CrashReporter::LeaveBreadcrumb("old");
    CrashReporter::LeaveBreadcrumb("new");
    CrashReporter::ReportHandled("bang");
    ASSERT_EQ(messages.texts.size(), 1u);
    EXPECT_EQ(messages.texts[0], "Reported: bang\n  match.mode = royale\n  - new");
}

}  // namespace
