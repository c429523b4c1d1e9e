/*
 * Sends moments and direct calls through the analytics facades and compares what is logged, or
 * what a listener notes, with exact texts. Create writes a template whose root carries the event
 * service and both facades, and clones it; StartUp then steps the game until the facade has
 * finished initialising. Events takes the logged event lines and empties the record, so each check
 * sees only what came since the last one. Where the facade's treatment of single systems matters,
 * AnalyticsListener objects join as children and keep lists of their own.
 */
#include "analytics/AnalyticsSystem_EventService.h"
#include "analytics/AnalyticsSystem_Inactive.h"
#include "analytics/EventList.h"
#include "analytics/ProjectAnalyticsFacade.h"
#include "engine/core/PellowBuildInfo.h"
#include "persistence/UserTrackingFacade.h"
#include "progression/Moments.h"
#include "progression/TestPlayer.h"
#include "runtime/core/Application.h"

using namespace TovakEngine;
using namespace TovakEngine::Analytics;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Writes down what it hears.
struct AnalyticsListener : Component, IAnalyticsSystem {
    DESCRIBED(AnalyticsListener)
    const char* _pSystemID() const override { return "Listener"; }
    EGlobalDataHandling _pGlobalDataHandling() const override { return _handling; }
    bool Initialise(std::optional<bool>, const Callback<void()>& onComplete) override {
        // Completion is reported twice, whatever is returned below, so the facade also meets a
        // system that answers more than once.
        onComplete();
        onComplete();
        return _starts;
    }
    void SetGlobalData(const std::string& key, const std::optional<AnalyticsValue>& value) override {
        heard.push_back(key + (value ? " set" : " gone"));
    }
    void SetAllGlobalData(const AnalyticsData& values) override { heard.push_back(Format("all {0}", values.size())); }
    bool CustomEvent(const std::string& eventId, const AnalyticsData& eventData) override {
        // Parameters keep the order of the data: "SUNK level=7 by=Bess" would read "by" first if
        // they were sorted.
        std::string line = eventId;
        for (const auto& [key, value] : eventData)
            line += " " + key + "=" + std::visit([](const auto& v) { return ToText(v); }, value);
        heard.push_back(line);
        // A refused event has been noted above all the same, so a test can see both that it
        // arrived and that it was turned down.
        return _takes;
    }
    // Set from the template, so that one class can play each kind of service.
    EGlobalDataHandling _handling = EGlobalDataHandling::NONE;
    bool _starts = true, _takes = true;
    std::vector<std::string> heard;
};
DESCRIBE(AnalyticsListener, Component, _handling, _starts, _takes)

struct AnalyticsTest : PlayerTest {
    // As in the game's start scene.
    SceneObject& Create(const std::string& settings = R"("_mainEventSystems": [ "#a" ])",
                        const std::string& children = "") {
        // Both arguments are pasted into the JSON: settings as members without their own braces,
        // children as comma-separated objects.
        assets.Write("templates/Analytics.json", R"({ "id": "a", "components": [ { "AnalyticsSystem_EventService": {} },
            { "AnalyticsFacade": { )" + settings + R"( } }, { "ProjectAnalyticsFacade": {} } ],
            "children": [ )" + children + " ] }");
        return *Clone(Resources::Load<SceneObject>("Analytics"));
    }
    static int StartUp(AnalyticsFacade& facade) {
        int frames = 0;
        facade.OnStartInitialising();
        // The state is asked before each step, so a facade that is ready at once gives 0. One that
        // never finishes gives 100, after ten seconds of game time, instead of hanging the test.
        for (; frames < 100 && facade.OnUpdateInitialising() != InitialisationState::FINISHED; ++frames)
            Game::Step(0.1f);
        return frames;
    }
    std::vector<std::string> Events() { return EventList::In(std::exchange(messages.texts, {})); }

    Messages messages;
};

TEST_F(AnalyticsTest, EachMomentIsToldOnce) {
    SceneObject& object = Create();
    StartUp(*object.Get<AnalyticsFacade>());
    // Throws away what start-up itself has logged.
    Events();
    Moments::_OnShipSet("Ship01_Huntmaster");
    Moments::_OnCrewMemberSet(2, "Crew5");
    // The id decides the event: a crew id gives CREW_LEVELUP, the ship id in the next call
    // SHIP_LEVELUP.
    Moments::_OnLevelUp("Crew5", 3);
    Moments::_OnLevelUp("Ship01_Huntmaster", 2);
    Moments::_OnArenaChange(eArena::VOLCANO_COVE, true);
    Moments::_OnTutorialModuleFinished("MODFTUE_BR");
    // Gained before the match is prepared, so RADIUS must be missing from the counts in
    // BR_COMPLETED.
    Moments::_OnPowerUpGained(ePowerUp::RADIUS, true);
    Moments::_OnMatchPrepared();
    Moments::_OnPowerUpGained(ePowerUp::SPEED, true);
    Moments::_OnPowerUpGained(ePowerUp::SPEED, true);
    // The flag picks the counter: false adds to HEALTH_AWARDED, while true twice made
    // SPEED_COLLECTED=2.
    Moments::_OnPowerUpGained(ePowerUp::HEALTH, false);
    Moments::_OnPlace(eGameTypes::BATTLE_ROYALE, 3);
    // A place in free sail gives no event, so the list ends with BR_COMPLETED.
    Moments::_OnPlace(eGameTypes::FREE_SAIL, 1);
    const std::vector<std::string> events = Events();
    EXPECT_THAT(
        events,
        ElementsAre("SHIP_SET INTERNAL_ID=Ship01_Huntmaster", "CREW_MEMBER_SET SLOT_ID=2 INTERNAL_ID=Crew5",
                    "CREW_LEVELUP INTERNAL_ID=Crew5 LEVEL=3", "SHIP_LEVELUP INTERNAL_ID=Ship01_Huntmaster LEVEL=2",
                    "ARENA_CHANGE INTERNAL_ID=VOLCANO_COVE RAISE=True", "FTUE_MODULE_COMPLETE FTUE_ID=MODFTUE_BR",
                    "BR_COMPLETED PLACE=3 HEALTH_AWARDED=1 SPEED_COLLECTED=2"));
    // Compares shapes without values: "CREW_LEVELUP INTERNAL_ID=Crew5 LEVEL=3" is looked up as
    // "CREW_LEVELUP INTERNAL_ID LEVEL".
    EventList::Check(events);
}

// All play time counts once, whichever run it was in.
TEST_F(AnalyticsTest, TimesAreSumsOfPlay) {
    SceneObject& object = Create();
    StartUp(*object.Get<AnalyticsFacade>());
    // A pause ends a session and logs its time and the total. Its two steps add 0.2 s at most,
    // which the tolerances below allow for.
    const auto close = [] {
        Application::SetPaused(true);
        Game::Step(0.1f);
        Application::SetPaused(false);
        Game::Step(0.1f);
    };
    // Ends the session begun at start-up, so that the next one holds just the 100 steps, or 10 s.
    close();
    Events();
    for (int i = 0; i < 100; ++i) Game::Step(0.1f);
    Moments::_OnUnlocked("Crew5");
    close();
    for (int i = 0; i < 50; ++i) Game::Step(0.1f);
    close();
    std::vector<float> times;
    // Works for all these events because TIME is their last parameter.
    for (const std::string& event : Events()) times.push_back(*TryParse<float>(event.substr(event.rfind('=') + 1)));
    ASSERT_EQ(times.size(), 5u);  // unlocked, session, total, session, total
    EXPECT_NEAR(times[1], 10, 0.5);
    // An unlock carries the total play time so far, not that of the session.
    EXPECT_NEAR(times[0], times[2], 0.2);
    EXPECT_NEAR(times[3], 5, 0.5);
    EXPECT_NEAR(times[4], times[2] + times[3], 0.5);
}

TEST_F(AnalyticsTest, WhoSaidNoIsNotHeard) {
    UserTrackingFacade::SetAppSpecificUserID("anne");  // not every machine has a number
    UserTrackingFacade::SetUserConsentDenied();
    SceneObject& object = Create();
    // Refused consent must not hold up the start: it is over in less than half a second.
    EXPECT_LT(StartUp(*object.Get<AnalyticsFacade>()), 5);
    Moments::_OnShipSet("Ship01_Huntmaster");
    EXPECT_THAT(Events(), IsEmpty());
    UserTrackingFacade::SetUserConsentGiven();
    // Consent that is given needs a frame before events pass; consent that is withdrawn, further
    // down, needs none.
    Game::Step();
    Moments::_OnShipSet("Ship01_Huntmaster");
    EXPECT_EQ(Events().size(), 1u);
    UserTrackingFacade::SetUserConsentDenied();  // counts at once, whenever the service answers
    Moments::_OnShipSet("Ship01_Huntmaster");
    EXPECT_THAT(Events(), IsEmpty());
    EXPECT_THAT(messages.problems, IsEmpty());
}

TEST_F(AnalyticsTest, AReleasedGameLogsNothing) {
    PellowBuildInfo::Initialize("BAMBOO_VERSION=12");
    SceneObject& object = Create();
    StartUp(*object.Get<AnalyticsFacade>());
    Moments::_OnShipSet("Ship01_Huntmaster");
    EXPECT_THAT(Events(), IsEmpty());
}

TEST_F(AnalyticsTest, WhatComesEarlyWaitsForItsTurn) {
    // The queue is static and takes events before any facade exists.
    for (const char* name : {"A", "B", "C"}) AnalyticsFacade::SendOrQueueCustomEvent(name, {{"x", 1}});
    SceneObject& object = Create(R"("_mainEventSystems": [ "#a" ], "_queuedEventSpacingSecs": 0.5)");
    const int frames = StartUp(*object.Get<AnalyticsFacade>());
    EXPECT_GE(frames, 10);  // twice half a second
    EXPECT_THAT(Events(), ElementsAre("A x=1", "B x=1", "C x=1"));
    EXPECT_EQ(AnalyticsFacade::_pQueuedEventCount(), 0);
}

TEST_F(AnalyticsTest, EachServiceGetsGlobalDataInItsWay) {
    SceneObject& object = Create(
        R"("_mainEventSystems": [ "#one", "#all", "#none" ])",
        R"({ "components": [ { "AnalyticsSystem_EngineAnalytics": {} }, { "AnalyticsSystem_PublisherKit": {} } ] },
        { "id": "one", "components": [ { "AnalyticsListener": { "_handling": "SET_ONE" } } ] },
        { "id": "all", "components": [ { "AnalyticsListener": { "_handling": "SET_ALL", "_takes": false } } ] },
        { "id": "none", "components": [ { "AnalyticsListener": { "_starts": false } } ] })");
    AnalyticsFacade& facade = *object.Get<AnalyticsFacade>();
    // Unlike SendOrQueueCustomEvent, this call keeps nothing for later: EARLY reaches no listener
    // even after the start.
    facade.CustomEvent("EARLY");
    EXPECT_THAT(messages.problems,
                ElementsAre("[AnalyticsFacade] CustomEvent: AnalyticsFacade is not initialized: EARLY"));
    // Set before the start and not lost: it gives the first "level set". The same value again
    // after the start is not passed on, nor is the removal of "mood", which was never set.
    facade.SetGlobalData("level", 1);
    StartUp(facade);
    facade.SetGlobalData("level", 1);
    facade.SetGlobalData("level", 2);
    facade.SetGlobalData("mood", std::nullopt);
    facade.CustomEvent("SUNK", {{"level", 7}, {"by", "Bess"}});
    facade.SetGlobalData("level", std::nullopt);
    const auto listeners = object.GetAllBelow<AnalyticsListener>();
    // Goes to the one system named here, and the other two lists stay without it.
    facade.CustomEvent("ALONE", {}, *listeners[2]);
    EXPECT_THAT(listeners[0]->heard, ElementsAre("level set", "level set", "SUNK level=7 by=Bess", "level gone"));
    // Told of the whole set at 1 and at 2, but not when the last value goes: no "all 0" follows.
    EXPECT_THAT(listeners[1]->heard, ElementsAre("all 1", "all 1", "SUNK level=7 by=Bess"));
    // With NONE the global data travel inside the event, and the global level 2 replaces the
    // event's own 7.
    EXPECT_THAT(listeners[2]->heard, ElementsAre("SUNK level=2 by=Bess", "ALONE"));
    // Only the listener with "_takes" false counts here; the one whose Initialise returned false
    // still took the event.
    EXPECT_EQ(messages.problems.back(), "[AnalyticsFacade] 1 analytics systems did not process the event: SUNK");
}

TEST_F(AnalyticsTest, ServicesThatAreNotConnectedKnowTheirOwnWays) {
    using Design = AnalyticsSystem_DesignAnalytics;
    // The empty part is dropped without a second colon, and the last is cut to 16 characters.
    EXPECT_EQ(Design::DesignEventName({"Shop", "", "ALongNameOfASailingShip"}), "Shop:ALongNameOfASail");
    Design::_convert = [](const std::string& id, const AnalyticsData&, Design::ConvertedEvent& event) {
        event._type = Design::EDesignAnalyticsEventType::PROGRESSION;
        return id == "SECRET" ? Design::EVerdict::DONT_SEND : Design::EVerdict::SEND_CONVERTED;
    };
    // An event held back on purpose counts as dealt with, so the result is true.
    EXPECT_TRUE(Design::ConvertAndSend("SECRET", {}));
    EXPECT_FALSE(Design::ConvertAndSend("SUNK", {}));
    EXPECT_EQ(messages.problems.size(), 2u);  // the name that was too long, the event without one
    AnalyticsSystem_AppPlatform::AdImpression("Sea", "Gulls", "Sail", "banner", "GBP", 0.5);
    EXPECT_TRUE(messages.problems.back().ends_with("ad_format=banner currency=GBP value=0.5"));

    auto& install = SceneObject::Create("Install").Add<AnalyticsSystem_InstallAttribution>();
    std::string answers;
    install.ReportPurchase("{}", [&](auto result) { answers += ToText(result); });
    // Answered within the call, before any frame has passed.
    EXPECT_EQ(answers, "ERROR");
    install.WaitForConversionData(60, [&] { answers += " waited"; });
    Game::RunFor(1);
    // A second has gone by without the callback; it comes only after the data below have arrived.
    EXPECT_EQ(answers, "ERROR");
    install._pConversionData("from a friend");
    Game::RunFor(1);
    EXPECT_EQ(answers, "ERROR waited");
}

}  // namespace
