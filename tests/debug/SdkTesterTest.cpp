// The scene in which developers try the streaming service by hand.
#include <gmock/gmock.h>

#include "Messages.h"
#include "TestSaves.h"
#include "platform/streaming/sdk/SdkProvider.h"
#include "platform/streaming/sdk/VistrelSdkLinuxImpl.h"
#include "runtime/core/SceneObject.h"
#include "runtime/interface/Button.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/TextField.h"

using namespace Vistrel;
using testing::HasSubstr;

namespace {

template <class T>
Pending<T> Ready(T value) {
    Pending<T> pending;
    pending.Complete(std::move(value));
    return pending;
}

// Adds up what it gets, and ranks three players.
struct SociableSdk : VistrelSdkLinuxImpl {
    struct Numbers : SdkApi::Stats {
        // Adds the value first and then answers with both numbers: what was sent and what the sum
        // is now.
        Pending<Vistrel::Stats::SubmitStatResult> SubmitStatNow(const StatItem& stat) override {
            SerializableStatModels::SerializedSubmitStatResponse response;
            response.submittedStat = stat;
            response.aggregatedStat = {stat.name, sum += stat.value};
            return Ready(Vistrel::Stats::SubmitStatResult(response));
        }
        void SubmitStat(const StatItem& stat) override { sum += stat.value; }
        Pending<Vistrel::Stats::AggregatedStatResult> GetAggregatedStat(const std::string& name) override {
            return Ready(Vistrel::Stats::AggregatedStatResult({Vistrel::Stats::StatsStatus::Ok, {name, sum}}));
        }
        // Static because GetStats makes a new object for each call; a plain member would begin at
        // 0 every time. With the scene's value of 10, the first submit gives 10 and the second 20.
        static inline int64_t sum = 0;
    };
    struct Rankings : SdkApi::Leaderboards {
        using Entries = Pending<LeaderboardEntriesResult>;
        static Entries Page(const std::string& begin, int count) {
            // The inner braces put an empty list into the page. Without them there would be no
            // list for the loop below to fill.
            SerializableLeaderboardsModels::LeaderboardEntryPage page{begin, "end", false, false, {{}}};
            // Only the first player has a name. The others have just an id, which makes the rows
            // show what they do without a name.
            for (int i = 0; i < count; ++i)
                page.leaderboardEntries->push_back(
                    {i + 5, i + 1, 100 - i, PlayerIdentity{"id" + ToText(i), i ? "" : "Bess"}});
            return Ready(LeaderboardEntriesResult(LeaderboardStatus::Ok, page));
        }
        Entries GetTopEntries(const std::string&, int32_t count) override { return Page("begin", count); }
        Entries GetMoreEntries(const std::string&, int32_t, const std::string& cursor, FetchDirection way) override {
            // The cursor and the direction are written into the page's own begin cursor, so the
            // test can read from the screen what the service was asked.
            return Page("more " + cursor + " " + ToText(way), 1);
        }
        Entries GetEntriesAroundCurrentPlayer(const std::string&, int32_t) override {
            // A failure carries a status and no page, and the scene has to show it without
            // reaching for the entries.
            return Ready(LeaderboardEntriesResult(LeaderboardStatus::ErrorNetwork, std::nullopt));
        }
        Pending<LeaderboardEntryResult> GetCurrentPlayerEntry(const std::string&) override {
            return Ready(LeaderboardEntryResult(LeaderboardStatus::ErrorEntryNotFound, std::nullopt));
        }
        Pending<LeaderboardInfoResult> GetLeaderboardInfo(const std::string& name) override {
            return Ready(LeaderboardInfoResult(LeaderboardStatus::Ok, {3, name}));
        }
    };
    std::unique_ptr<Leaderboards> GetLeaderboards() override { return std::make_unique<Rankings>(); }
    std::unique_ptr<Stats> GetStats() override { return std::make_unique<Numbers>(); }
};

struct SdkTesterTest : testing::Test {
    SdkTesterTest() {
        // Set before the game starts, so that the scene already gets this service when it loads.
        SdkProvider::MakeSdk = []() -> std::unique_ptr<SdkApi> { return std::make_unique<SociableSdk>(); };
        Game::Start("SdkTest");
        Game::RunFor(0.2f);
    }
    ~SdkTesterTest() override { Game::Stop(); }

    static std::string TextOf(const std::string& object) {
        return SceneObject::FindByName(object)->Get<Label>()->Text();
    }
    // Answers come some frames after the click, so the game runs on before the label is read. The
    // result is empty when no object has the name given for the answer, as for buttons that fill a
    // list.
    static std::string Click(const std::string& button, const std::string& answer) {
        SceneObject::FindByName(button)->Get<Button>()->Click();
        Game::RunFor(0.3f);
        return SceneObject::FindByName(answer) ? TextOf(answer) : "";
    }

    // A newcomer has no slots yet, which is why the first read below has to fail.
    const TestSaves saves{TestSaves::Newcomer()};
    Messages messages;
};

TEST_F(SdkTesterTest, EachButtonShowsItsAnswer) {
    EXPECT_THAT(TextOf("event"), HasSubstr("gamerProfileId=LOCAL"));
    // The order of these clicks matters: the slot is unknown until it is saved, is listed while it
    // exists, and is deleted only after the loop has used the service.
    EXPECT_EQ(Click("readSlot", "debugText"),
              "ReadSlot status: ErrorUnknownSlotId errorDesc:  timestamp: null data: null");
    EXPECT_EQ(Click("saveSlot", "debugText"), "SaveSlot status: Ok errorDecription: ");
    const std::string read = Click("readSlot", "debugText");
    EXPECT_THAT(read, HasSubstr("data: Hello world! Now "));
    // Long data is cut. The mark begins at position 200, so exactly 200 characters stand before
    // it, the status included.
    EXPECT_EQ(read.find(" ...("), 200u);
    EXPECT_EQ(Click("getSlotIds", "debugText"), "GetSlotIds status: Ok[highscores, ]");
    // The loop needs longer than Click waits, so it is pressed directly and given three seconds.
    SceneObject::FindByName("saveReadLoop")->Get<Button>()->Click();
    Game::RunFor(3);
    EXPECT_EQ(TextOf("debugText"), "SaveReadLoopTest result :passed");
    EXPECT_EQ(Click("deleteSlot", "debugText"), "DeleteSlot status: Ok errorDesc: ");
    EXPECT_EQ(Click("getCurrentPlayer", "debugText"), "Current player: null");
    EXPECT_EQ(Click("getPlayerIdentities", "debugText"), "GetPlayerIdentities() returned status=ErrorUnknown");
    EXPECT_THAT(Click("version", "debugText"), HasSubstr("SDK version is "));
    EXPECT_THAT(messages.problems, testing::IsEmpty());
}

TEST_F(SdkTesterTest, NumbersAndRankings) {
    // Opens the panel that has the buttons used from here on.
    Click("leaderboards", "textResult");
    // This way of sending brings no answer, but the sum has grown, as the 20 after the second
    // submit proves.
    EXPECT_EQ(Click("submit", "textResult"), "Stat fired and forgotten!");
    EXPECT_EQ(Click("submitNow", "textResult"),
              "SubmitStatNow status: Ok(0)\nsubmittedStat = (SAMPLE_STAT, 10)\naggregatedStat = (SAMPLE_STAT, 20)");
    EXPECT_EQ(Click("aggregated", "textResult"), "GetAggregatedStat status: Ok\n(SAMPLE_STAT, 20)");
    EXPECT_EQ(Click("info", "textResult"), "Status: Ok, Count: 3, Name: SAMPLE_LEADERBOARD");
    EXPECT_EQ(Click("around", "textResult"), "Error result, status: ErrorNetwork");
    EXPECT_EQ(Click("own", "textResult"), "Error result, status: ErrorEntryNotFound");

    SceneObject::FindByName("GetEntriesCount")->Get<TextField>()->_onChanged("3");
    Click("top", "");
    // Collects the rows that are active, in the order of the panel's children. It is asked again
    // after each request, because the rows change with the page.
    const auto rows = [] {
        std::vector<SceneObject*> found;
        for (Transform* child : SceneObject::FindByName("LeaderboardsPanelContent")->transform().Children())
            if (child->Object().Name.starts_with("ResultRow") && child->Object().IsActive())
                found.push_back(&child->Object());
        return found;
    };
    ASSERT_EQ(rows().size(), 3u);
    EXPECT_EQ(rows()[0]->transform().FindChild("Name")->Object().Get<Label>()->Text(), "Bess");
    EXPECT_EQ(rows()[1]->transform().FindChild("Name")->Object().Get<Label>()->Text(), "id1");
    // A row in the middle offers no cursor; the last one does and holds the page's end cursor.
    EXPECT_FALSE(rows()[1]->transform().FindChild("CursorButton")->Object().IsActive());
    // Choosing the cursor "end" alone asks for nothing. The next click sends it, and the answer
    // has a single row.
    rows()[2]->transform().FindChild("CursorButton")->Object().Get<Button>()->Click();
    Click("after", "");
    ASSERT_EQ(rows().size(), 1u);
    EXPECT_EQ(rows()[0]->GetBelow<Button>()->Object().GetBelow<Label>()->Text(), "more end After");

    // This is no number, so a message is given and the one row from before stays as it was.
    SceneObject::FindByName("GetEntriesCount")->Get<TextField>()->_onChanged("many");
    Click("top", "");
    EXPECT_EQ(rows().size(), 1u);
    EXPECT_THAT(messages.texts, testing::Contains("Invalid leaderboard count value many"));
    Click("exit", "");
    EXPECT_FALSE(SceneObject::FindByName("LeaderboardsPanelContent"));
}

}  // namespace
