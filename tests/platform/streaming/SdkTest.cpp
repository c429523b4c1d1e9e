// The wrapper of the streaming service: events on their way to the game, and the players' slots.
#include <gtest/gtest.h>

#include <thread>

#include "Messages.h"
#include "TestAssets.h"
#include "TestSaves.h"
#include "platform/streaming/sdk/SdkProvider.h"
#include "platform/streaming/sdk/VistrelDeepLinkHandler.h"
#include "platform/streaming/sdk/VistrelEventSenderImpl.h"
#include "platform/streaming/sdk/VistrelSdkLinuxImpl.h"
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/data/JsonRecord.h"
#include "runtime/picture/Device.h"

namespace Vistrel {
namespace {

using testing::ElementsAre, testing::HasSubstr, testing::Not;

using CloudSaveStatus = VistrelCloudSave::CloudSaveStatus;
using SlotInfo = VistrelCloudSave::SlotInfo;

// Waits without a time limit: a Pending that is never done hangs the test instead of failing it.
// The yield lets the threads that finish the work have the processor.
template <class Result>
Result Await(const Pending<Result>& pending) {
    while (!pending.IsDone()) std::this_thread::yield();
    return pending.Result();
}

// Writes each call down as words in one string, so a single comparison checks content, number and
// order of the events.
struct Receiver : Referable, Event::VistrelEventReceiver {
    std::string notes;

    void OnVistrelUIVisible() override { notes += "menu "; }
    void OnVistrelUIHidden() override { notes += "no menu "; }
    void OnUserStateChange(const VistrelSdk::VistrelSdkState& state) override {
        // A profile that counts as false becomes "nobody"; the tests get there with {} and with an
        // empty gamerProfileId.
        const auto name = [](const auto& profile) { return profile ? profile.gamerProfileId : "nobody"; };
        // The token follows the name without a gap, so a token that arrives is seen in the notes:
        // bess>anne with token "x" would read "bess>annex ".
        notes += name(state.previousProfile) + ">" + name(state.currentProfile) +
                 state.currentProfile.vistrelAccessToken + " ";
    }
};

// Kept outside of the class because the tests reach the SDK only through SdkApi. Nothing here sets
// them back between tests.
int numSdks = 0, numConfigurations = 0;
struct CountingSdk : VistrelSdkDummyImpl {
    CountingSdk() { ++numSdks; }
    void UpdateCrashReporterConfig() override { ++numConfigurations; }
};
// Replaces the factory, so it has to run before StartProvider or the first GetSdk; an SDK that
// exists already would not be counted.
void UseCountingSdk() {
    SdkProvider::MakeSdk = []() -> std::unique_ptr<SdkApi> { return std::make_unique<CountingSdk>(); };
}

struct SdkTest : testing::Test {
    TestAssets assets;  // none
    TestSaves saves{TestSaves::Newcomer()};
    Receiver receiver;
    Messages log;

    // The body runs before the members are destroyed, so the receiver, the saves and the log still
    // exist while the game stops.
    ~SdkTest() override { Game::Stop(); }

    void StartProvider() {
        Game::Start();
        SceneObject::Create("provider").Add<SdkProvider>();
    }
    // The message is JSON text inside a JSON envelope and is therefore quoted a second time. To
    // send a broken envelope, a test has to call AddVistrelEvent itself.
    static void Send(const std::string& id, const std::string& message = "") {
        VistrelEventSenderImpl::AddVistrelEvent(JsonRecord::Write(Event::VistrelEvent{id, message}));
    }
    std::string Log() const {
        std::string all;
        for (const std::string& text : log.texts) all += text + "\n";
        return all;
    }
};

TEST_F(SdkTest, EventsWaitForTheGameAndKeepTheirOrder) {
    UseCountingSdk();
    StartProvider();
    // These two are sent before there is a receiver, and the step below finds none either. They
    // must be kept and come first once one is registered.
    Send("onVistrelUiHidden");
    Send("onUserStateChange", R"({"currentProfile": {"gamerProfileId": "anne"}, "previousProfile": {}})");
    Game::Step();
    Event::RegisterEventReceiver(receiver);
    // Four events that cannot be delivered: a broken envelope, a missing message, a broken message
    // and an unknown id. None may leave a note or hold up those behind it.
    VistrelEventSenderImpl::AddVistrelEvent("[");
    Send("onUserStateChange");
    Send("onUserStateChange", "{");
    Send("onEarthquake");
    // The same player with another language: the game hears of it as anne>anne, but it does not
    // count as a new configuration.
    Send("onUserStateChange", R"({"currentProfile": {"gamerProfileId": "anne", "locale": {"language": "fr"}},
                                  "previousProfile": {"gamerProfileId": "anne"}})");
    // The empty id makes this profile nobody, and its token must go with it, or the note would
    // read "anne>nobodyx ".
    Send("onUserStateChange", R"({"currentProfile": {"gamerProfileId": "", "vistrelAccessToken": "x"},
                                  "previousProfile": {"gamerProfileId": "anne"}})");
    Send("onVistrelUiVisible");
    // Sending only queues; the receiver is called from the game's step.
    EXPECT_EQ(receiver.notes, "");
    Game::Step();
    EXPECT_EQ(receiver.notes, "no menu nobody>anne anne>anne anne>nobody menu ");
    EXPECT_EQ(numConfigurations, 2);  // anne came and went
    EXPECT_THAT(Log(), HasSubstr("onEarthquake"));
}

TEST_F(SdkTest, SecretsStayOutOfTheLog) {
    StartProvider();
    Event::RegisterEventReceiver(receiver);
    VistrelSdk::VistrelSdkState state;
    state.currentProfile = {"anne", "", R"(se"cr\et)", {}};
    state.previousProfile = {"bess", "", "secret2", {}};
    const std::string message =
        JsonRecord::Write(Event::VistrelEvent{Event::ON_USER_STATE_CHANGE, JsonRecord::Write(state)});
    SceneObject::Find<SdkProvider>()->OnVslEvent(message);
    // Here the token stands in the envelope itself, with a space before the colon and ahead of the
    // id. The id must survive the blacking out, as the last check shows.
    SceneObject::Find<SdkProvider>()->OnVslEvent(
        R"({"vistrelAccessToken" : "secret3", "eventId": "onVistrelUiHidden"})");
    // The text breaks off within the token, so there is no closing quote to look for and nothing
    // that can be parsed.
    SceneObject::Find<SdkProvider>()->OnVslEvent(R"({"vistrelAccessToken": "secret4)");
    VistrelMessaging::OnPushToken("secret5");
    Game::Step();
    // Only the log is censored: the game gets anne's token unchanged. LOCAL comes first because
    // this test keeps the default SDK, which reports that profile by itself.
    EXPECT_EQ(receiver.notes, R"(nobody>LOCAL bess>annese"cr\et no menu )");
    EXPECT_THAT(Log(), Not(HasSubstr("secret")));
    EXPECT_THAT(Log(), Not(HasSubstr("cr\\")));
    EXPECT_THAT(Log(), HasSubstr("anne"));
    EXPECT_THAT(Log(), HasSubstr("eventId\": \"onVistrelUiHidden"));
}

TEST_F(SdkTest, AnyThreadMayAskAndTell) {
    UseCountingSdk();
    constexpr int NumThreads = 4, NumEvents = 500;
    std::vector<std::thread> threads;
    for (int thread = 0; thread < NumThreads; ++thread)
        threads.emplace_back([thread] {
            // All threads may ask for the SDK at the same moment, yet numSdks must end at 1.
            SdkProvider::GetSdk();
            for (int i = 0; i < NumEvents; ++i)
                Send("onUserStateChange", Format(R"({"currentProfile": {"gamerProfileId": "{0} {1}"}})", thread, i));
        });
    // Holds the number expected next from each thread: "2 7" is right only while next["2"] is 7.
    // Threads may mix in any way, but the events of one thread must stay in order.
    struct Counter : Receiver {
        std::map<std::string, int> next;
        void OnUserStateChange(const VistrelSdk::VistrelSdkState& state) override {
            const auto parts = Split(state.currentProfile.gamerProfileId, ' ');
            EXPECT_EQ(parts[1], std::to_string(next[parts[0]]++));
        }
    } counter;
    Event::RegisterEventReceiver(counter);
    // Dispatches while the threads are still sending, so that adding and taking out overlap.
    for (int i = 0; i < 100; ++i) VistrelEventSenderImpl::DispatchEventsToGameApp();
    for (auto& thread : threads) thread.join();
    // Takes what was sent after the last round above; only after the join is it certain that
    // nothing more comes.
    VistrelEventSenderImpl::DispatchEventsToGameApp();
    EXPECT_EQ(numSdks, 1);
    EXPECT_EQ(counter.next.size(), size_t(NumThreads));
    for (const auto& [thread, count] : counter.next) EXPECT_EQ(count, NumEvents) << thread;
}

TEST_F(SdkTest, APlatformWithoutTheServiceSaysSo) {
    // The provider turns the exception into a log entry and the game goes on, whereas a direct
    // GetSdk passes it to its caller.
    SdkProvider::MakeSdk = []() -> std::unique_ptr<SdkApi> { throw std::runtime_error("unsupported platform"); };
    StartProvider();
    EXPECT_THAT(log.texts, ElementsAre("unsupported platform"));
    EXPECT_FALSE(VistrelSdk::IsInitialized());
    EXPECT_THROW(SdkProvider::GetSdk(), std::runtime_error);
}

TEST_F(SdkTest, TheSubstituteForgetsEverySave) {
    UseCountingSdk();
    SdkApi& sdk = SdkProvider::GetSdk();
    EXPECT_EQ(Await(sdk.SaveSlot("MAIN", SlotInfo("coins"))).status, CloudSaveStatus::Ok);
    const auto read = Await(sdk.ReadSlot("MAIN"));
    EXPECT_EQ(read.status, CloudSaveStatus::Ok);
    // The status is Ok although nothing was kept, so a caller has to look at slotInfo as well.
    EXPECT_FALSE(read.slotInfo);
    const auto stat = Await(VistrelSdkDummyImpl::SubmitStatNow({"SUNK", 3}));
    EXPECT_FALSE(stat.submittedStat || stat.aggregatedStat);
    Event::RegisterEventReceiver(receiver);
    // Each report names the profile of the report before as the previous one, and an unchanged
    // profile is reported too.
    for (const char* id : {"anne", "anne", ""}) {
        VistrelSdkDummyImpl::EditorCurrentProfile.gamerProfileId = id;
        VistrelSdkDummyImpl::ReportProfile();
    }
    VistrelEventSenderImpl::DispatchEventsToGameApp();
    EXPECT_EQ(receiver.notes, "nobody>anne anne>anne anne>nobody ");
}

TEST_F(SdkTest, SlotsStayInTheirFolderWhateverTheirNames) {
    // Names that could meet in one file or leave the folder: they differ only in case, climb
    // upwards, or look escaped already. If the percent sign were not escaped itself, "." and "%2e"
    // could become the same file.
    const std::vector<std::string> names = {"MAIN", "main", "../../x", "/etc/x", ".", "..", "a b+c%20", "é|\n", "%2e"};
    StartProvider();
    // The results are not awaited, so each read below must see the save that was asked for before
    // it.
    for (const std::string& name : names) VistrelCloudSave::SaveSlot(name, SlotInfo("bytes of " + name));
    for (const std::string& name : names) {
        const auto read = Await(VistrelCloudSave::ReadSlot(name));
        ASSERT_EQ(read.status, CloudSaveStatus::Ok) << name;
        EXPECT_EQ(read.slotInfo->GetDataBytes(), "bytes of " + name);
    }
    // As many files as names: no two slots share one, and none lies elsewhere.
    EXPECT_EQ(Files::List(saves.folder / "CloudSave" / "LOCAL").size(), names.size());
    EXPECT_THAT(Await(VistrelCloudSave::GetSlotIds()).slotIds, testing::UnorderedElementsAreArray(names));
    EXPECT_EQ(Files::ReadText(saves.folder / "CloudSave/LOCAL/MAIN"), "bytes of MAIN");
}

TEST_F(SdkTest, SlotsBelongToWhomTheGameKnows) {
    StartProvider();
    const auto status = [](const std::string& slot) { return Await(VistrelCloudSave::ReadSlot(slot)).status; };
    EXPECT_EQ(status("MAIN"), CloudSaveStatus::ErrorUnknownSlotId);
    VistrelCloudSave::SaveSlot("MAIN", SlotInfo("1"));
    // An id that would lead out of the folder if it were used as a path. It must get slots of its
    // own.
    VistrelSdkLinuxImpl::SetProfile("../LOCAL");
    VistrelSdkLinuxImpl::ReportProfile();
    // The report is still queued, so this overwrites LOCAL's "1". After the step the new profile
    // has no MAIN, and back at LOCAL the slot holds "2".
    VistrelCloudSave::SaveSlot("MAIN", SlotInfo("2"));  // the game has not heard of it yet
    Game::Step();
    EXPECT_EQ(status("MAIN"), CloudSaveStatus::ErrorUnknownSlotId);
    EXPECT_EQ(Await(VistrelCloudSave::DeleteSlot("MAIN")).status, CloudSaveStatus::ErrorUnknownSlotId);
    EXPECT_EQ(status(""), CloudSaveStatus::ErrorValidation);
    VistrelSdkLinuxImpl::SetProfile("");
    VistrelSdkLinuxImpl::ReportProfile();
    Game::Step();
    EXPECT_EQ(status("MAIN"), CloudSaveStatus::ErrorUserProfileNotSelected);
    VistrelSdkLinuxImpl::SetProfile("LOCAL");
    VistrelSdkLinuxImpl::ReportProfile();
    Game::Step();
    EXPECT_EQ(Await(VistrelCloudSave::ReadSlot("MAIN")).slotInfo->GetDataBytes(), "2");
    EXPECT_EQ(Await(VistrelCloudSave::DeleteSlot("MAIN")).status, CloudSaveStatus::Ok);
    EXPECT_EQ(status("MAIN"), CloudSaveStatus::ErrorUnknownSlotId);
}

TEST_F(SdkTest, ABrokenDiskIsNoEmptySlot) {
    StartProvider();
    const Files::Path slots = saves.folder / "CloudSave";
    std::filesystem::create_symlink(saves.folder / "another disk", slots);  // which is not there now
    EXPECT_EQ(Await(VistrelCloudSave::ReadSlot("MAIN")).status, CloudSaveStatus::ErrorIO);
    std::filesystem::remove(slots);
    std::filesystem::create_directories(slots / "LOCAL/MAIN");  // in the way of the file
    // This file can be opened, but reading at its start fails, so the error comes from the read
    // and not from the open.
    std::filesystem::create_symlink("/proc/self/mem", slots / "LOCAL/UNREADABLE");
    std::filesystem::create_symlink(saves.folder / "another disk", slots / "LOCAL/ELSEWHERE");
    for (const char* slot : {"MAIN", "UNREADABLE", "ELSEWHERE"})
        EXPECT_EQ(Await(VistrelCloudSave::ReadSlot(slot)).status, CloudSaveStatus::ErrorIO) << slot;
    const auto saved = Await(VistrelCloudSave::SaveSlot("MAIN", SlotInfo("1")));
    EXPECT_EQ(saved.status, CloudSaveStatus::ErrorIO);
    EXPECT_NE(saved.errorDescription, "");
    // A slot saved without bytes is read as Ok with a slotInfo that has none, unlike a missing
    // slot or a failing disk.
    VistrelCloudSave::SaveSlot("EMPTY", SlotInfo());
    const auto empty = Await(VistrelCloudSave::ReadSlot("EMPTY"));
    EXPECT_EQ(empty.status, CloudSaveStatus::Ok);
    EXPECT_FALSE(empty.slotInfo->GetDataBytes());
}

TEST_F(SdkTest, TheLatestLinkIsKept) {
    // Set before the game starts, as when a link launches it; the handler has to fetch it by
    // itself.
    Device::SetOpenedWith("game://gift");
    Game::Start();
    SceneObject::Create("links").Add<VistrelDeepLinkHandler>();
    const Ref<SceneObject> second = SceneObject::Create("more links");
    // A second handler gives way together with its whole object, which is gone after the step; the
    // first stays the Instance.
    second->Add<VistrelDeepLinkHandler>();
    Game::Step();
    EXPECT_FALSE(second);
    EXPECT_EQ(VistrelDeepLinkHandler::Instance->deeplinkURL, "game://gift");
    // A link that arrives while the game runs replaces the old one at once, without a step.
    Device::SetOpenedWith("game://match");
    EXPECT_EQ(VistrelDeepLinkHandler::Instance->deeplinkURL, "game://match");
}

TEST_F(SdkTest, IncompletePagesOfALeaderboardAreLeftOut) {
    SerializableLeaderboardsModels::LeaderboardEntryPage page;
    // An empty cursor counts as present. The page is dropped only because endCursor is not set,
    // and accepted once it is "b".
    page.startCursor = "";
    page.leaderboardEntries = {{1, 2, 300, PlayerIdentity{"anne", ""}}};
    EXPECT_FALSE(LeaderboardEntriesResult(LeaderboardStatus::Ok, page).page);
    page.endCursor = "b";
    const LeaderboardEntriesResult result(LeaderboardStatus::Ok, page);
    ASSERT_TRUE(result.page);
    EXPECT_EQ(result.page->leaderboardEntries.at(0).playerIdentity.playerId, "anne");
    EXPECT_FALSE(
        LeaderboardEntryResult(LeaderboardStatus::Ok, SerializableLeaderboardsModels::LeaderboardEntry()).entry);
}

}  // namespace
}  // namespace Vistrel
