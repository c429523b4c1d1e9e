// The service on Android, with its library there played by objects in memory.
#include "platform/streaming/sdk/VistrelSdkAndroidImpl.h"

#include "Messages.h"
#include "TestSaves.h"
#include "platform/streaming/sdk/VistrelEventSenderImpl.h"
#include "runtime/data/Bytes.h"
#include "runtime/services/CrashReporter.h"

namespace Vistrel {
namespace {

using testing::ElementsAre, testing::HasSubstr, testing::Not;
using CloudSaveStatus = VistrelCloudSave::CloudSaveStatus;

// The answer has fields and no methods, so code under test that calls a method on it finds nothing
// there.
JavaRef Object(std::map<std::string, JavaValue> fields) {
    JavaRef object = JavaProxy("answer", {});
    object->fields = std::move(fields);
    return object;
}
// The list offers size and get and nothing else, which is all a reader may use. The items are
// copied into the lambda, so the list outlives the braces it was made from, and at() throws on an
// index past the end instead of giving rubbish.
JavaRef List(std::vector<JavaValue> items) {
    return JavaProxy("list", {{"size", [n = int32_t(items.size())](const JavaArguments&) -> JavaValue { return n; }},
                              {"get", [items](const JavaArguments& arguments) {
                                   return items.at(size_t(std::get<int32_t>(arguments.at(0))));
                               }}});
}
JavaMethod Giving(JavaValue value) {
    return [value](const JavaArguments&) { return value; };
}

// Notes its calls. A request is answered by Answer().
struct AndroidSdkTest : testing::Test {
    // This body runs after the member sdk is built, so the bridge class is not there yet during
    // the construction of sdk. The library can be reached from the first call of a test onwards.
    AndroidSdkTest() {
        Java::Activity()->methods["getApplicationContext"] = Giving(Object({}));
        // These methods note their call and give null, so a result comes only when a test calls
        // Answer().
        for (const char* name : {"init", "registerVistrelCallback", "showVistrelMenu", "setLocale", "onPushToken",
                                 "getSlotIds", "saveSlot", "readSlot", "deleteSlot", "resolveConflict", "submitStatNow",
                                 "getAggregatedStat", "getMoreEntries", "getPlayerIdentities"})
            library->methods[name] = Noting(name);
        // Null stands for nobody signed in, and GetCurrentPlayer() must turn it into an empty
        // result.
        library->methods["getCurrentPlayer"] = Giving(std::monostate());
        library->methods["getVslgSdkVersion"] = Giving(std::string("7.1"));
        library->methods["getWrapperSdkVersion"] = Giving(std::string("2.0"));
        // The config is put together anew at every call, so a later change of guid shows as soon
        // as the library is asked again. The project id contains "secret", the word that the log
        // is searched for.
        library->methods["getCrashReporterConfig"] = [this](const JavaArguments&) -> JavaValue {
            return JavaProxy("config", {{"getProjectId", Giving(std::string("secretkey"))},
                                        {"getGuid", Giving(guid)},
                                        {"getAbTestCount", Giving(int32_t(0))}});
        };
        // Making a bridge object hands out this fixture's own library, so the calls of sdk end up
        // in its members.
        Java::AddClass(JavaProxy(VistrelSdkAndroidImpl::BRIDGE_CLASS, {{"new", Giving(library)}}));
    }
    // The name is copied into the lambda, while calls, last and events belong to the fixture. Each
    // noted call overwrites last, so arguments must be looked at before the next one.
    JavaMethod Noting(const std::string& name) {
        return [this, name](const JavaArguments& arguments) -> JavaValue {
            calls.push_back(name);
            last = arguments;
            if (name == "registerVistrelCallback") events = std::get<JavaRef>(arguments.at(0));
            return std::monostate();
        };
    }
    // As the library does on its own thread.
    void Answer(const std::string& operation, const JavaArguments& arguments) const {
        // The callback is taken as the last argument of the latest noted call, so a request has to
        // be answered before another call is noted. If that argument is no object, or does not
        // offer the operation, this throws and the test fails.
        std::get<JavaRef>(last.back())->methods.at(operation)(arguments);
    }
    void Answer(const JavaValue& result) const { Answer("onResult", {result}); }
    std::string Log() const {
        std::string all;
        for (const std::string& text : log.texts) all += text + "\n";
        return all;
    }

    const TestSaves saves;
    const JavaRef library = JavaProxy("library", {});
    JavaRef events;  // to whom it tells them
    std::vector<std::string> calls;
    JavaArguments last;
    // Whom the library names as the player in its crash reporter config.
    std::string guid = "anne";
    Messages log;
    // Declared last and therefore destroyed first, while the library and the notes it writes to
    // still exist.
    VistrelSdkAndroidImpl sdk;
};

TEST_F(AndroidSdkTest, TheFirstCallBeginsTheLibraryAndItsEventsArrive) {
    sdk.ShowVistrelMenu(VistrelSdk::BOTTOM_LEFT);
    // The position is the second argument and crosses as a plain number, here 3 for BOTTOM_LEFT.
    EXPECT_EQ(std::get<int32_t>(last.at(1)), 3);
    sdk.SetLocale({"pt", "BR", ""});
    // Both opening calls come before the first real one and are not repeated for setLocale.
    EXPECT_THAT(calls, ElementsAre("init", "registerVistrelCallback", "showVistrelMenu", "setLocale"));
    EXPECT_FALSE(sdk.GetCurrentPlayer());

    struct Receiver : Referable, Event::VistrelEventReceiver {
        void OnVistrelUIVisible() override { ++shown; }
        void OnVistrelUIHidden() override {}
        void OnUserStateChange(const VistrelSdk::VistrelSdkState&) override {}
        int shown = 0;
    } receiver;
    // The receiver counts one kind of event, so a count of 1 shows that the event arrived and
    // arrived once.
    VistrelEventSenderImpl::RegisterEventReceiver(receiver);
    // A null event has to be survived without spoiling the one after it.
    events->Call("onVslEvent", JavaValue());
    // The id in the text selects the method of the receiver, here OnVistrelUIVisible. The token
    // travels in the same text and must not get into the log.
    events->Call("onVslEvent", std::string(R"({"eventId": "onVistrelUiVisible", "vistrelAccessToken": "secret"})"));
    // The library reports on its side and the game fetches on its own, so the count is looked at
    // after this dispatch.
    VistrelEventSenderImpl::DispatchEventsToGameApp();
    EXPECT_EQ(receiver.shown, 1);
    EXPECT_THAT(Log(), Not(HasSubstr("secret")));
}

TEST_F(AndroidSdkTest, SlotsTravelAsTextAndConflictsBringBothSides) {
    // A SlotInfo without data must cross as null and not as empty text, which would be a slot with
    // nothing in it.
    const auto saved = sdk.SaveSlot("MAIN", VistrelCloudSave::SlotInfo());
    EXPECT_TRUE(std::holds_alternative<std::monostate>(last.at(1))) << "there is no data";
    EXPECT_FALSE(saved.IsDone());
    // A null result still completes the request, with ErrorUnknown, so whoever waits for it is not
    // left hanging.
    Answer(std::monostate());
    EXPECT_EQ(saved.Result().status, CloudSaveStatus::ErrorUnknown);

    // Bytes cross as Base64 text, since a Java string is no place for arbitrary bytes.
    sdk.SaveSlot("MAIN", VistrelCloudSave::SlotInfo("gold"));
    EXPECT_EQ(std::get<std::string>(last.at(1)), ToBase64("gold"));

    // Builds one copy of a slot as the library hands it over, with the data in Base64 and its time
    // as text.
    const auto side = [](const std::string& data, const std::string& time) {
        return Object({{"data", ToBase64(data)}, {"serverTimestamp", time}});
    };
    // With status 0 the remote copy alone is given, and it becomes slotInfo. The 200 bytes make
    // 268 characters of Base64, long enough that a log which shortens its texts has to cut them.
    const auto read = sdk.ReadSlot("MAIN");
    Answer(Object({{"status", int32_t(0)},
                   {"description", std::monostate()},
                   {"local", std::monostate()},
                   {"remote", side(std::string(200, 'x'), "noon")}}));
    EXPECT_EQ(read.Result().slotInfo->GetDataBytes(), std::string(200, 'x'));
    EXPECT_EQ(read.Result().slotInfo->GetServerSyncTimestamp(), "noon");
    EXPECT_THAT(Log(), Not(HasSubstr(ToBase64(std::string(200, 'x'))))) << "a log shows its beginning only";

    // The question mark is not in the Base64 alphabet. Missing data would pass the check as well
    // as odd data; what is ruled out is data that is present and empty, because that looks like a
    // new slot.
    const auto damaged = sdk.ReadSlot("MAIN");
    Answer(Object({{"status", int32_t(0)},
                   {"description", std::monostate()},
                   {"local", std::monostate()},
                   {"remote", Object({{"data", std::string("Z29s?")}, {"serverTimestamp", std::string("noon")}})}}));
    EXPECT_NE(damaged.Result().slotInfo->GetDataBytes(), "") << "an empty slot would be written over";

    // Status 1 is the conflict: slotInfo is there but has no data, and the two copies stand in
    // conflictResolution, local "a" and remote "b".
    const auto torn = sdk.ReadSlot("MAIN");
    Answer(Object({{"status", int32_t(1)},
                   {"description", std::string("two")},
                   {"local", side("a", "1")},
                   {"remote", side("b", "2")}}));
    EXPECT_FALSE(torn.Result().slotInfo->GetDataBytes());
    EXPECT_EQ(torn.Result().conflictResolution->local.GetDataBytes(), "a");
    EXPECT_EQ(torn.Result().conflictResolution->remote.GetDataBytes(), "b");

    const auto ids = sdk.GetSlotIds();
    // This request is answered with two arguments, status and list, and not with one result object
    // like the others here.
    Answer("onResult", {int32_t(0), List({std::string("MAIN"), std::string("SPARE")})});
    EXPECT_THAT(ids.Result().slotIds, ElementsAre("MAIN", "SPARE"));
}

TEST_F(AndroidSdkTest, NumbersAndPlayersComeAsFarAsTheyAreKnown) {
    // With status 1003 the submitted value 3 is kept, while the total is left out although the
    // answer carries 40. A total that came along with such a status must not be shown as known.
    const auto submitted = sdk.GetStats()->SubmitStatNow({"sunk", 3});
    Answer(Object({{"status", int32_t(1003)},
                   {"statName", std::string("sunk")},
                   {"submittedStatValue", int64_t(3)},
                   {"aggregatedStatValue", int64_t(40)}}));
    EXPECT_EQ(submitted.Result().submittedStat->value, 3);
    EXPECT_FALSE(submitted.Result().aggregatedStat);

    // The cursor, the number of entries and the direction follow the name of the board in this
    // order, and After crosses as 1.
    const auto more = sdk.GetLeaderboards()->GetMoreEntries("captains", 5, "here", FetchDirection::After);
    EXPECT_EQ(std::get<std::string>(last.at(1)), "here");
    EXPECT_EQ(std::get<int32_t>(last.at(2)), 5);
    EXPECT_EQ(std::get<int32_t>(last.at(3)), 1);
    const JavaRef entry = Object({{"position", int32_t(1)},
                                  {"rank", int32_t(2)},
                                  {"score", int64_t(9)},
                                  {"playerId", std::string("id")},
                                  {"handle", std::string("Bess")}});
    // The first of the two entries is null. It is skipped, so one entry remains and index 0 is
    // Bess.
    Answer(Object({{"status", int32_t(0)},
                   {"startCursor", std::string("a")},
                   {"endCursor", std::string("b")},
                   {"hasMoreAfterEnd", true},
                   {"hasMoreBeforeStart", false},
                   {"entries", List({std::monostate(), entry})}}));
    ASSERT_EQ(more.Result().page->leaderboardEntries.size(), 1u);
    EXPECT_EQ(more.Result().page->leaderboardEntries[0].playerIdentity.handle, "Bess");

    // The answer has a status of its own and one for each player. The ghost, with status 1, keeps
    // a place in the map without an identity; at() would throw if the id were dropped.
    const auto players = sdk.GetPlayerIdentities({"id", "ghost"});
    const auto identity = [](const std::string& id, int32_t status) {
        return Object({{"status", status}, {"playerId", id}, {"handle", std::monostate()}});
    };
    Answer("onGetPlayerIdentities", {Object({{"status", int32_t(0)},
                                             {"description", std::string()},
                                             {"playerIdentities", List({identity("id", 0), identity("ghost", 1)})}})});
    const auto& identities = *players.Result().identities;
    EXPECT_TRUE(identities.at("id").playerIdentity);
    EXPECT_FALSE(identities.at("ghost").playerIdentity);
}

TEST_F(AndroidSdkTest, ReportsNameWhoeverPlaysByThen) {
    sdk.SetupCrashReporter();
    sdk.LeaveBreadcrumb("set sail");
    // The reporter was set up while anne played. After the update the report must name bess, so
    // the guid has to be read from the library again.
    guid = "bess";
    sdk.UpdateCrashReporterConfig();
    sdk.LogHandledException(std::runtime_error("ran aground"));
    sdk.OnPushToken("secrettoken");
    EXPECT_THAT(Log(), HasSubstr("User.guid = bess"));
    EXPECT_THAT(Log(), HasSubstr("Vistrel.nativeSdkVersion = 7.1"));
    EXPECT_THAT(Log(), HasSubstr("- set sail"));
    // This covers the project id "secretkey" as well as the push token "secrettoken".
    EXPECT_THAT(Log(), Not(HasSubstr("secret")));
}

}  // namespace
}  // namespace Vistrel
