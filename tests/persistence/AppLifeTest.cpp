// What is counted and remembered over pauses and restarts.
#include <gtest/gtest.h>

#include <fstream>

#include "FakeCloud.h"
#include "Messages.h"
#include "TestAssets.h"
#include "TestSaves.h"
#include "TestServer.h"
#include "persistence/AppOpenCloseEvents.h"
#include "persistence/AppSessionEvents.h"
#include "persistence/FirstLaunchChecker.h"
#include "persistence/InternetCheckFacade.h"
#include "persistence/InternetTime.h"
#include "persistence/InternetTimeSettings.h"
#include "persistence/SafeTimer.h"
#include "persistence/UserTrackingFacade.h"
#include "runtime/core/Application.h"
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/Device.h"

using namespace TovakEngine;

namespace {

// The game is not started here, so that a test can add its handlers first and hear the very first
// events.
struct AppLifeTest : testing::Test {
    AppLifeTest() {
        assets.UsePackaged("data");
        Clock::Set(DateTime(2024, 3, 5, 10));
    }
    // This runs before the members go, so whatever stopping sets off still finds the assets, the
    // saves and the text of events.
    ~AppLifeTest() override { Game::Stop(); }

    // One absence as a device reports it: the focus goes before the pause and returns after it, so
    // two signals tell of the same thing. The time away is the one long step at the end.
    void Pause(float seconds) {
        Application::SetFocus(false);
        Application::SetPaused(true);
        Game::Step();
        Application::SetPaused(false);
        Application::SetFocus(true);
        Game::Step(seconds);
    }

    TestAssets assets;
    TestSaves saves;
    std::string events;
};

TEST_F(AppLifeTest, EveryChangeIsToldOnce) {
    AppOpenCloseEvents::_pOnAppOpen().Add([&] {
        // There is no closed time at the first opening. Later the span is cut to whole seconds.
        events += AppOpenCloseEvents::_pHasAppClosedTime()
                      ? "open after " + ToText(int(AppOpenCloseEvents::_pAppClosedTimeSpan().TotalSeconds())) + " "
                      : "open ";
    });
    AppOpenCloseEvents::_pOnAppClose().Add([&] { events += "close "; });
    Game::Start();
    Game::RunFor(2);
    Pause(500);
    Game::RunFor(1);
    // 2 seconds before the pause and 1 after it; the 500 between them do not count.
    EXPECT_NEAR(AppOpenCloseEvents::_pAppOpenLength(), 3, 0.1);
    // The stored length is still that of the last close, so the second played since then is
    // missing.
    EXPECT_NEAR(Preferences::GetFloat("AOCE_SAOL"), 2, 0.1);
    Game::Stop();
    // Stopping the game counts as a close as well, although no pause came before it.
    EXPECT_EQ(events, "open close open after 500 close ");
    EXPECT_EQ(Preferences::GetText("AOCE_ACT"), ToText(DateTime::Now()));
}

TEST_F(AppLifeTest, LongAbsencesEndSessions) {
    AppSessionEvents::_pOnBeginSession().Add([&] { events += "begin "; });
    AppSessionEvents::_pOnResumeSession().Add([&] { events += "resume "; });
    // Frame times add up to a little more or less than 10, so half a second is added before
    // cutting: 9.98 becomes 10.48 and then 10, where cutting alone would give 9.
    AppSessionEvents::_pOnEndSession().Add(
        [&] { events += "end after " + ToText(int(AppSessionEvents::_pEndSessionLength() + 0.5f)) + " "; });
    Game::Start();
    Game::RunFor(5);
    Pause(599);
    Game::RunFor(5);
    EXPECT_NEAR(AppSessionEvents::_pSessionLength(), 10, 0.2);
    Pause(602);
    // The limit lies between 599 and 602 seconds. Whether a session is over is known when the
    // player returns, so its end is told right before the next begin. Its length is 5 + 5, without
    // the absence between.
    EXPECT_EQ(events, "begin resume end after 10 begin ");
    EXPECT_NEAR(AppSessionEvents::_pAllSessionsLength(), 10, 0.2);
}

TEST_F(AppLifeTest, TimersRunWhileTheAppIsOpen) {
    Game::Start();
    // The second timer starts halted and stays at 0 through the ten seconds below.
    SafeTimer timer("Play Time!"), paused("Paused", true);
    Game::RunFor(10);
    Pause(100);
    // The space and the exclamation mark have become underscores in the key. The pause has saved
    // the timer, and the 100 seconds away are not in it.
    EXPECT_NEAR(Preferences::GetFloat("SAFETIMER_Play_Time_"), 10, 0.1);
    EXPECT_EQ(paused._pTimeSecs(), 0);
    // Time can be added by hand while a timer is halted.
    paused.AddTime(2);
    EXPECT_EQ(paused._pTimeSecs(), 2);
    // This clears the 2 seconds and sets the timer going, so it shows 1 after the next second.
    paused.Reset(false);
    Game::RunFor(1);
    EXPECT_NEAR(paused._pTimeSecs(), 1, 0.1);
    EXPECT_NEAR(timer._pTimeSecs(), 11, 0.1);
    // A new timer of the same name begins with the saved 10 and not with the 11 that the first one
    // has reached in memory.
    SafeTimer again("Play Time!");
    EXPECT_NEAR(again._pTimeSecs(), 10, 0.1);
}

TEST_F(AppLifeTest, WithoutFocusNobodyPlays) {
    Game::Start();
    SafeTimer timer("Play");
    Game::RunFor(2);
    Application::SetFocus(false);
    // Frames go on here, as the app is not paused, yet neither the timer nor the open length may
    // grow: 2 + 1 are left.
    Game::RunFor(50);
    Application::SetFocus(true);
    Game::RunFor(1);
    EXPECT_NEAR(timer._pTimeSecs(), 3, 0.1);
    EXPECT_NEAR(AppOpenCloseEvents::_pAppOpenLength(), 3, 0.1);
}

TEST_F(AppLifeTest, WhatHappensWithoutFocusIsSavedByAPause) {
    Game::Start();
    Game::RunFor(1);
    Application::SetFocus(false);
    Game::RunFor(1);
    // Added after the focus is gone, so a save made at that moment is not counted. The pause has
    // to save once more, or the second played without focus would be lost.
    SaveDataFacade::_pOnSave.Add([&] { events += "save "; });
    Application::SetPaused(true);
    Game::Step();
    EXPECT_EQ(events, "save ");
}

TEST_F(AppLifeTest, TakingAHandlerOutBringsNothingIntoBeing) {
    // This handler was not added before, and there is no instance yet. Removing has to do without
    // creating one, as tidying up can come when the game is not running.
    AppSessionEvents::_pOnEndSession().Remove([] {});
    EXPECT_FALSE(AppSessionEvents::_pInstance());
}

TEST_F(AppLifeTest, TheFirstLaunchIsKnownAllRunLong) {
    Game::Start();
    SceneObject::Create("checker").Add<FirstLaunchChecker>();
    EXPECT_TRUE(FirstLaunchChecker::_pIsFirstLaunch());
    // Asked twice because the question must not use the first launch up.
    EXPECT_TRUE(FirstLaunchChecker::_pIsFirstLaunch());
    FirstLaunchChecker::SetFirstLaunchValue();  // as the next run does
    EXPECT_FALSE(FirstLaunchChecker::_pIsFirstLaunch());
}

TEST_F(AppLifeTest, TheTimeComesFromTheDateOfAnAnswer) {
    TestServer server;
    // The device's clock is years ahead of the date expected below, so a time taken from it could
    // not pass for the server's.
    Clock::Set(DateTime(2030, 1, 1));
    Game::Start();
    const auto ask = [&](const std::string& page) {
        Resources::Load<InternetTimeSettings>("InternetTimeSettings")->_address = server.address + page;
        bool hasAnswer = false;
        InternetTime::_pEnsureInstance()->Init([&] { hasAnswer = true; });
        // Waits 300 frames at most. The callback has to come without a usable date too, as the
        // first request shows.
        for (int i = 0; i < 300 && !hasAnswer; ++i) Game::Step();
        EXPECT_TRUE(hasAnswer);
    };
    ask("/echo");  // has no date
    EXPECT_FALSE(InternetTime::_pHasInternetTime());
    // Without a date the fallback is the device's clock, while the strict question below gives an
    // empty time and a message.
    EXPECT_EQ(InternetTime::_pFallbackNowUtc(), DateTime::UtcNow());
    Messages messages;
    EXPECT_EQ(InternetTime::_pInternetNowUtc(), DateTime());
    EXPECT_EQ(messages.texts, std::vector<std::string>{"[InternetTime] GetNowUtc: No valid time data"});
    ask("/date");
    Game::RunFor(30);
    // The time runs on from the answer: 30 seconds of play after the date, give or take two.
    EXPECT_NEAR((InternetTime::_pFallbackNowUtc() - DateTime(2024, 3, 5, 10)).TotalSeconds(), 30, 2);
}

TEST_F(AppLifeTest, OneCheckOfTheLineServesAllWhoAsk) {
    Game::Start();
    // There is no checker yet, so the answer comes at once and says offline.
    InternetCheckFacade::RequestInternetCheck([&] { events += "none "; });
    EXPECT_FALSE(InternetCheckFacade::_pIsOnline());
    auto& checker = SceneObject::Create("checker").Add<ReachabilityChecker>();
    // Both requests wait for the next step and are answered there together.
    for (int i = 0; i < 2; ++i)
        InternetCheckFacade::RequestInternetCheck(
            [&] { events += InternetCheckFacade::_pIsOnline() ? "on " : "off "; });
    EXPECT_EQ(events, "none ");
    Game::Step();
    EXPECT_EQ(events, "none on on ");
    // A later change does not call those who asked before; each request is answered once.
    checker.SetStatus(ReachabilityChecker::State::OFFLINE);
    EXPECT_EQ(events, "none on on ");
}

TEST_F(AppLifeTest, TheUserHasOneId) {
    UserTrackingFacade::_OnUserIDChanged.Add([&] { events += "changed "; });
    const SaveText id = UserTrackingFacade::_pUserID();
    EXPECT_TRUE(id);
    EXPECT_EQ(UserTrackingFacade::_pUserID(), id);
    using enum UserTrackingFacade::EUserIDType;
    // A device without an id of its own gets a made one, so the expected type depends on the
    // machine that runs the test.
    EXPECT_EQ(UserTrackingFacade::_pUserIDType(), Device::UniqueId().empty() ? TOVAK_GUID : ENGINE_DEVICE_UID);
    std::string machine;
    std::ifstream("/etc/machine-id") >> machine;
    EXPECT_NE(id, machine);  // that is nobody's business
    Messages messages;
    // Three calls, yet no more than two changes in the whole test, and "anne" is what stays.
    for (const char* other : {"anne", "anne", ""}) UserTrackingFacade::SetAppSpecificUserID(other);
    EXPECT_EQ(UserTrackingFacade::_pUserID(), "anne");
    EXPECT_EQ(events, "changed changed ");
    EXPECT_EQ(messages.texts.size(), 2u);
    EXPECT_FALSE(UserTrackingFacade::IsValidGuid("00000000-0000-0000-0000-000000000000"));
}

// A service whose sign-in ends when the test says so: _SignIn just keeps the callback, and isIn is
// set apart from it, so the moment between the two can be looked at.
struct Account : SignInService {
    bool isIn = false;
    std::vector<Callback<void()>> waiting;

    std::string _pServiceName() const override { return "Account"; }
    std::string _pServiceShortName() const override { return "ACC"; }
    bool _pIsSignedIn() const override { return isIn; }
    std::string _pUserId() const override { return "anne"; }
    std::string _pUserName() const override { return "Anne"; }
    int _pFeatures() const override { return SIGN_OUT; }
    void GetUserImage(const Callback<void(Texture*)>& onResult) override { onResult(nullptr); }
    void _Initialize(const Callback<void()>& onResult) override { onResult(); }
    void _SignIn(bool, const Callback<void()>& onResult) override { waiting.push_back(onResult); }
    void _SignOut() override { isIn = false; }
};

TEST_F(AppLifeTest, WhoWasSignedInIsSignedInAgain) {
    Account first;
    first.Initialize([&] { events += "ready "; });
    first.SignIn(false, [&] { events += "in "; });
    EXPECT_TRUE(first._pIsBusy());
    first.isIn = true;
    // Being signed in is not enough: the service stays busy until the callback has run.
    EXPECT_TRUE(first._pIsBusy());
    first.waiting[0]();
    EXPECT_TRUE(first._pCanSignOut());
    SaveDataFacade::Save();
    // Stands for the next run. It shares the short name and so finds the saved mark of the first.
    Account second;
    second.Initialize([&] { events += "again "; });
    EXPECT_EQ(events, "ready in ");
    // Initialize has started a sign-in by itself and reports only after that ends. isIn is still
    // false here, so it reports even if nobody got in.
    second.waiting[0]();
    EXPECT_EQ(events, "ready in again ");
    first.SignOut();
    EXPECT_TRUE(first._pCanSignIn());
    SaveDataFacade::Save();
    // The key is made from the short name, so two services with the same one would share it.
    EXPECT_FALSE(SaveDataFacade::HasKey("SIGNED_IN_ACC"));
}

}  // namespace
