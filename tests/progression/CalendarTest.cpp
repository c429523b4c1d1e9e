// What goes by the clock: weekly events, and countdowns.
#include "persistence/TimedEventController.h"
#include "progression/ControllerGameEvent.h"
#include "progression/TestPlayer.h"
#include "runtime/rooms/Rooms.h"

using namespace TovakEngine;

namespace {

struct CalendarTest : PlayerTest {
    CalendarTest()
        : PlayerTest(R"({ "objects": [ { "components": [ { "InitialisationFacade": {} } ], "children": [
              { "components": [ { "ControllerGameEvent": { "_freeSailData": { "_gameRulesId": "FreeSail" } } } ] } ] } ] })") {
    }
    // The clock is set through a static call, so the time a test chose is cleared here for those
    // that follow.
    ~CalendarTest() override { Clock::Set({}); }

    // Takes a local time. The controller is asked for its data and then gets a tenth of a second
    // of frames before the result is read, so a test sees the settled event. WriteEvents must come
    // first.
    EventData EventOn(DateTime day) {
        Clock::Set(day.ToUtc());
        ControllerGameEvent::_pInstance()->GetEventData();
        Game::RunFor(0.1f);
        return ControllerGameEvent::_pInstance()->_pCurrentEventData();
    }
    // Writes events with the rules "Rules0", "Rules1" and so on. Only number 3 is in LavaFalls, so
    // that the arena can be told apart as well. A count of 0 gives an empty list, not a missing
    // file.
    void WriteEvents(int count) {
        std::string events;
        for (int i = 0; i < count; ++i)
            events += std::string(i ? "," : "") + "{\"mapId\": \"" + (i == 3 ? "LavaFalls" : "TropicalSands") +
                      "\", \"rulesId\": \"Rules" + ToText(i) + "\"}";
        assets.Write("texts/defaultEvents.json", "{\"eventData\": [" + events + "]}");
    }
};

TEST_F(CalendarTest, EachWeekHasItsEvent) {
    WriteEvents(6);
    const DateTime friday(2021, 1, 1, 12);
    // That is week 105093, and divided by the six events it leaves 3. A different number of events
    // would choose another one.
    EXPECT_EQ(EventOn(friday)._gameRulesId, "Rules3");  // 2021 x 52 + 1 weeks
    EXPECT_EQ(ControllerGameEvent::_pInstance()->_pCurrentEventData()._arenaId, eArena::LAVA_FALLS);
    // Friday noon to the start of Sunday: 12 hours and then 24.
    EXPECT_NEAR(ControllerGameEvent::_pInstance()->_pTimeToExpiry().TotalHours(), 36, 0.01);
    gameData._isFreeSailAlwaysOn = false;
    EXPECT_EQ(EventOn(friday)._gameRulesId, "Rules3");
    // These are Sunday the 3rd, Tuesday the 5th, Friday the 8th and Saturday the 9th of January,
    // so both ends of the following week are covered.
    for (const int day : {2, 4, 7, 8})
        EXPECT_EQ(EventOn(friday + TimeSpan::FromDays(day))._gameRulesId, "FreeSail") << "from Sunday to Saturday";
    Clock::Set(friday.ToUtc());
    // Nobody asks for the event here. The controller has to notice the changed clock by itself
    // within 31 seconds.
    Game::RunFor(31);
    EXPECT_EQ(ControllerGameEvent::_pInstance()->_pCurrentEventData()._gameRulesId, "Rules3")
        << "the clock was put back";
}

TEST_F(CalendarTest, AnEventWithoutRulesIsLeftOut) {
    assets.Write("texts/defaultEvents.json", R"({ "eventData": [ { "mapId": "LavaFalls" } ] })");
    // The only entry has no rulesId. Once it is dropped the list is empty, and free sailing takes
    // its place.
    EXPECT_EQ(EventOn(DateTime(2021, 1, 1, 12))._gameRulesId, "FreeSail");
}

TEST_F(CalendarTest, TheTimeLeftHeedsClocksThatChangeOnTheWay) {
    WriteEvents(6);
    setenv("TZ", "America/Santiago", 1);
    // Both days are Saturdays on which the clocks change at midnight. In April the hour from 23:00
    // comes twice, so 1.5 hours become 2.5. In September midnight is skipped, and 1.5 hours of
    // real time remain.
    for (const auto& [day, hours] :
         {std::pair(DateTime(2027, 4, 3, 22, 30), 2.5), {DateTime(2027, 9, 4, 22, 30), 1.5}}) {
        EventOn(day);
        EXPECT_NEAR(ControllerGameEvent::_pInstance()->_pTimeToExpiry().TotalHours(), hours, 0.01) << ToText(day);
    }
    unsetenv("TZ");
}

TEST_F(CalendarTest, TheEventStaysForWhoeverIsOnHisWayToIt) {
    WriteEvents(6);
    const DateTime saturday(2021, 1, 2, 23, 59);
    const std::string chosen = EventOn(saturday)._gameRulesId;
    Rooms::Connect();
    // This passes midnight into Sunday, when the week's event would change, but the connection
    // holds the old one. Once offline, the controller moves on within 31 seconds.
    Game::RunFor(120);
    EXPECT_EQ(ControllerGameEvent::_pInstance()->_pCurrentEventData()._gameRulesId, chosen);
    Rooms::SetOffline(true);  // as after the first battle
    Game::RunFor(31);
    EXPECT_NE(ControllerGameEvent::_pInstance()->_pCurrentEventData()._gameRulesId, chosen);
}

TEST_F(CalendarTest, WithoutEventsThereIsFreeSailing) {
    WriteEvents(0);
    EXPECT_EQ(EventOn(DateTime(2026, 3, 1))._gameRulesId, "FreeSail");
    EXPECT_NEAR(ControllerGameEvent::_pInstance()->_pTimeToExpiry().TotalDays(), 7, 0.01);  // on a Sunday a whole week
}

TEST(EventDataTest, MapsAreKnownByTheirExactNames) {
    EXPECT_EQ(EventDataHelper::MapIdToArenaId("ZorivedParadise"), eArena::ZORIVED_PARADISE);
    Messages messages;
    for (const char* id : {"lavaFalls", "LAVA_FALLS", "NumArenas", "3", ""})
        EXPECT_EQ(EventDataHelper::MapIdToArenaId(id), eArena::TROPICAL_SANDS) << id;
    // One problem for each of the five ids: wrong case, the enum's own spelling, a number and an
    // empty text all fall back to TROPICAL_SANDS, but not silently.
    EXPECT_EQ(messages.problems.size(), 5u);
}

// ---- countdowns ----

struct Tide : ITimedEvent {
    // The controller is driven by static calls here and needs nothing but the id, so the other
    // overrides stay empty.
    explicit Tide(std::string id) : id(std::move(id)) {}
    std::string _pTimedEventId() const override { return id; }
    void StartTimedEvent() override {}
    void RegisterTimedEvent() override {}
    void UnRegisterTimedEvent() override {}
    std::string id;
};

TEST_F(CalendarTest, CountdownsGoOnWhileTheGameIsClosed) {
    using Timed = TimedEventController;
    const Tide tide("tide"), moon("moon");
    Clock::Set(DateTime(2026, 5, 1, 12));
    Timed::StartEvent(tide, 30);
    Timed::StartEvent(tide, 900);  // it runs already
    EXPECT_EQ(Timed::GetRemainingTimeFormatted(tide), "30s");
    // The second StartEvent changed nothing, so this extends the first 30 seconds to 90.
    Timed::AddToEventTime(tide, 60);
    EXPECT_EQ(Timed::GetRemainingTimeFormatted(tide), "1m 30s");
    EXPECT_EQ(Timed::GetRemainingTimeFormatted(moon), "0s");

    const std::string saved = Timed::_pEventSystem().ToJson();
    Timed::_pEventSystem().ReadJson(saved);
    EXPECT_EQ(Timed::_pEventSystem().ToJson(), saved);
    Clock::Set(DateTime(2026, 5, 1, 13));
    Game::Step();
    EXPECT_TRUE(Timed::IsEventActive(tide));  // nobody has heard of its end yet
    int ended = 0;
    Timed::RegisterTimedEvent(tide, [&] {
        ++ended;
        // Starting events from within the callback makes the controller's list grow while it is
        // reporting an end. Each Tide is a temporary, so the controller must not hold on to the
        // object itself.
        for (int i = 0; i < 50; ++i) Timed::StartEvent(Tide(ToText(i)), 5);
    });
    Game::Step();
    Game::Step();
    EXPECT_EQ(ended, 1);
    // The end has already been reported, so a late listener is called at once, without another
    // step.
    Timed::RegisterTimedEvent(tide, [&] { ++ended; });
    EXPECT_EQ(ended, 2);

    const auto [items, active, expired] = Timed::EditorGetStats();
    // The tide and the 50 started in its callback make 51. The tide has expired but stays in the
    // list.
    EXPECT_THAT(std::vector({items, active, expired}), testing::ElementsAre(51, 50, 1));
    // Valid indexes run from 0 to 50. Index 51 is just past the end and adds nothing to the text.
    EXPECT_EQ(Timed::EditorGetEventIdByIndex(0) + Timed::EditorGetEventIdByIndex(51), "tide");
    EXPECT_EQ(Timed::EditorGetEventExpiryByIndex(0), DateTime(2026, 5, 1, 12, 1, 30));
}

TEST(TimedEventTest, SpansReadShort) {
    // The 5 seconds are dropped after days and hours, a negative span reads like a positive one,
    // and an empty span still gives a text.
    for (const auto& [span, text] : std::vector<std::pair<TimeSpan, std::string>>{
             {TimeSpan::FromSeconds(86400 + 7200 + 5), "1d 2h"}, {TimeSpan::FromMinutes(-3), "3m"}, {{}, "0s"}})
        EXPECT_EQ(TimedEventController::TimeSpanToFormattedStringStrippedMinimised(span), text);
}

}  // namespace
