/*
 * Checks how settings and texts from a server change the packaged ones, and when they must not. A
 * test puts files on the server and calls Start, which replaces the facade, steps the game until
 * it has finished and lets the game data read the result; then prices, rewards and texts are
 * compared. Saves, preferences and copies stay between the starts of one test, so a later start
 * can fall back on an earlier file. The reader's helpers are tested at the end without a server.
 */
#include "online/config/RemoteConfigFacade.h"

#include <filesystem>

#include "TestServer.h"
#include "engine/core/PellowBuildInfo.h"
#include "engine/data/ExtensionsJson.h"
#include "online/DownloadRequest.h"
#include "online/config/RemoteConfigReader.h"
#include "persistence/PlayerPrefsUtils.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/Ship.h"
#include "progression/TestPlayer.h"
#include "progression/eStat.h"
#include "runtime/core/Time.h"

using namespace TovakEngine;
using BaaS::RemoteConfigFacade;
using testing::ElementsAre;

namespace {

// Each start is one of a new game that knows the preferences and copies of those before.
struct RemoteConfigTest : PlayerTest {
    RemoteConfigTest() {
        // The tests of versions measure against these two numbers: 121 is too new for this game,
        // and so is 120 with build 500.
        PellowBuildInfo::Initialize("VERSION=120\nBAMBOO_VERSION=480");
        WriteSettings("Config", 10);
        // The same settings with a time limit of 1 instead of 10, for the test with the slow
        // server.
        WriteSettings("Hasty", 1);
        assets.Write("texts/localisation.json", R"({ "localisation": {
            "Languages": { "list": "EN" }, "GREETING": { "EN": "Ahoy" } } })");
    }

    // Writes a template that Start clones. The address of the server goes into it, so each test
    // speaks to its own server.
    void WriteSettings(const std::string& name, float timeLimit) const {
        assets.Write("templates/" + name + ".json",
                     R"({ "components": [ { "ReachabilityChecker": {} }, { "FirstLaunchChecker": {} },
            { "RemoteConfigFacade": { "_clientApiVersion": 1, "_remoteFilesServerRoot": ")" +
                         server.address +
                         R"(", "_useRemoteConfig": true, "_useRemoteText": true, "_useSegmentation": true,
              "_timeLimit": )" +
                         ToText(timeLimit) + " } } ] }");
    }

    RemoteConfigFacade& Start(const std::string& settings = "Config") {
        // The old facade has to be gone before the new one starts; the step gives the game the
        // time to remove it.
        if (RemoteConfigFacade::_pExists()) {
            Destroy(RemoteConfigFacade::_pInstance()->Object());
            Game::Step();
        }
        auto& facade = *Clone(Resources::Load<SceneObject>(settings))->Get<RemoteConfigFacade>();
        facade.OnStartInitialising();
        // The limit of 3000 steps turns a start that hangs into a failed test.
        for (int i = 0; i < 3000 && facade.OnUpdateInitialising() != InitialisationState::FINISHED; ++i) Game::Step();
        EXPECT_EQ(facade.OnUpdateInitialising(), InitialisationState::FINISHED);
        // Data that the facade has refused is not read, so the game data stays as it was.
        if (RemoteConfigFacade::_pIsConfigDataReady()) gameData.ReadRemoteConfig();
        return facade;
    }
    // The second skin of the first ship, which is the "Skin2" that Prices writes.
    int Price() const { return gameData.GetShipDataByIndex(0)->GetSkin(1)->_pCost(); }
    static std::string Prices(int price) {
        return Format(R"({ "ShipSkinCosts": [ { "InternalId": "Ship00_DeadReconing", "Skin2": {0} } ] })", price);
    }

    TestServer server;
};

TEST_F(RemoteConfigTest, AFileOnTheServerChangesPricesAndTexts) {
    server.Put("/balancing.json", Prices(77));
    server.Put("/localisation.txt", R"({ "localisation": { "GREETING": { "EN": "Ahoy there" } } })");
    EXPECT_EQ(Price(), 100);
    Start();
    EXPECT_EQ(Price(), 77);
    EXPECT_EQ(LocalisationFacade::Instance().GetString("GREETING", "EN"), "Ahoy there");
    // Two of the five files exist. The other three are missing, and a missing file is no reason to
    // try again.
    EXPECT_EQ(server.Asked().size(), 5u);  // those that are not there only once, too
    server.Put("/balancing.json", R"({ "RewardsBattleRoyale": [ { "Trophies": -3 } ] })");
    Start();
    EXPECT_EQ(gameData.GetBRRewardsForPosition(0)._pTrophies, -3) << "a place may cost some";
    server.Put("/balancing.json", "{}");  // all as packaged again
    EXPECT_EQ(Start()._pConfigData()->Count(), 0u);
}

// A good file comes first, so the price that has to survive is 77 and not the packaged 100.
TEST_F(RemoteConfigTest, ABadFileChangesNothing) {
    server.Put("/balancing.json", Prices(77));
    Start();
    const RewardBaseValues reward = gameData.GetBRRewardsForPosition(0);
    ASSERT_GT(reward._pCoins, 0);
    // Correct JSON with a price of 5, but with 9 MiB of filling. If its size did not count against
    // it, the price would show it.
    const std::string large = R"({ "ShipSkinCosts": [ { "InternalId": "Ship00_DeadReconing", "Skin2": 5 } ], "x": ")";
    // Among these are an empty text, a page instead of data, a very deep nesting, a brace too many
    // and a negative price. The last one can be taken apart, but its sections have the wrong shape
    // or hold numbers that don't fit: 2147483647 is the largest int, so nothing can be added to
    // it.
    for (const std::string& bad :
         {std::string(), std::string("{"), std::string("<html>Sign in</html>"), std::string("[1]"),
          std::string(100000, '['), Prices(5) + "}", Prices(-5), large + std::string(9 << 20, 'x') + "\" }",
          std::string(
              R"({ "ShipSkinCosts": { "InternalId": 1 }, "GlobalData": [ 1, [], { "Key": 7 } ], "AbilityData": 5,
              "LoadoutObjects": [ null, [ [] ], { "InternalId": "Ship00_DeadReconing", "Speed": 1e999 } ],
              "RewardsEvents": { "0": [] }, "RewardsRunner": "many",
              "RewardsBattleRoyale": [ { "Coins": 2147483647 } ] })")}) {
        server.Put("/balancing.json", bad);
        server.Put("/localisation.txt", bad);
        Start();
        // Cut to 60 characters, as one of the texts has millions.
        EXPECT_EQ(Price(), 77) << bad.substr(0, 60);
        EXPECT_EQ(gameData.GetShipDataByIndex(0)->GetStat(eStat::SPEED, 1), 300);
        EXPECT_EQ(gameData.GetBRRewardsForPosition(0), reward) << "what is more than an int would be lost";
        EXPECT_EQ(LocalisationFacade::Instance().GetString("GREETING", "EN"), "Ahoy");
    }
}

TEST_F(RemoteConfigTest, AFileCountsWhereNoCopyCanBeKept) {
    const std::string copy = DownloadRequest::GenerateFileNameFromURL(server.address + "/balancing.json");
    // A directory under the name of the copy keeps the file from being written. What was received
    // counts all the same.
    std::filesystem::create_directory(saves.folder / copy);
    server.Put("/balancing.json", Prices(77));
    Start();
    EXPECT_EQ(Price(), 77);
}

// The last good files stand in for those that don't come.
TEST_F(RemoteConfigTest, ASlowServerCostsNoMoreThanTheTimeLimit) {
    server.Put("/balancing.json", Prices(77));
    Start();
    // Puts the price back by hand, so that the 77 at the end must have been read again from the
    // copy.
    gameData.GetShipDataByIndex(0)->GetSkin(1)->_pCost(100);
    // These answers are held back far beyond the limit. Should the new balancing file get through,
    // the price would be 5.
    for (const char* file : {"/streams.json", "/balancing.json"}) server.Put(file, {Prices(5), "", 0, 60000});
    Start("Hasty");  // without the limit it would not finish
    EXPECT_EQ(Price(), 77);
}

TEST_F(RemoteConfigTest, WithoutAServerNobodyIsAsked) {
    assets.Write("templates/Config.json", R"({ "components": [ { "ReachabilityChecker": {} },
        { "RemoteConfigFacade": { "_useRemoteConfig": true, "_useRemoteText": true } } ] })");
    // The frame number has to stay the same: without a server root the facade has finished at the
    // first question, before Start makes a single step.
    const int64_t frame = Time::Frame();
    Start();
    EXPECT_EQ(Time::Frame(), frame);
    EXPECT_TRUE(RemoteConfigFacade::_pIsConfigDataReady());
    EXPECT_EQ(Price(), 100);
}

TEST_F(RemoteConfigTest, DataForAnotherGameIsLeftAlone) {
    // The settings have API version 1, and both 2 and 0 are refused, so it has to be equal. In the
    // last case the version 120 is enough, but build 480 is less than 500.
    for (const char* facts : {R"("APIVersion": 2)", R"("APIVersion": 0)", R"("AndroidMinVersion": 121)",
                              R"("AndroidMinVersion": 120, "AndroidMinBuild": 500)"}) {
        // substr(1) takes the opening brace from Prices, so that the facts and the prices form one
        // object.
        server.Put("/balancing.json", "{ " + std::string(facts) + ", " + Prices(5).substr(1));
        Start();
        EXPECT_FALSE(RemoteConfigFacade::_pIsConfigDataReady()) << facts;
        EXPECT_EQ(Price(), 100) << facts;
    }
    PellowBuildInfo::Initialize("VERSION=1.2");  // no whole number
    // A version that can't be read is too low for a least version of 1, but enough for -1.
    for (const int least : {1, -1}) {
        server.Put("/balancing.json", Format(R"({ "AndroidMinVersion": {0}, )", least) + Prices(5).substr(1));
        Start();
        EXPECT_EQ(Price(), least > 0 ? 100 : 5);
    }
}

TEST_F(RemoteConfigTest, VersionAndSegmentTellWhichFilesCount) {
    // Versions and segments with CleanInstallOnly are for a first launch, so they drop out here.
    PlayerPrefsUtils::SetBool("FLC_HDFL", true);  // no first launch
    server.Put("/streams.json", R"({ "Streams": [ { "StreamID": "TEST" }, 5, {} ] })");
    // Version 4 needs 130 and 3 a clean install, so 2 is the highest that fits: 110.5 is below
    // 120. The second 1, the one without a number and 9 with its two conditions are not taken into
    // the list.
    server.Put("/versions.json", R"({ "Versions": [
        { "VersionID": 4, "AndroidMinVersion": 130 }, { "VersionID": 2, "VersionName": "Two", "AndroidMinVersion": 110.5 },
        { "VersionID": 3, "CleanInstallOnly": true }, { "VersionID": 1 }, { "VersionID": 1 }, { "VersionName": "None" },
        { "VersionID": 9, "CleanInstallOnly": true, "CleanInstallOrUpgradeFrom": 4 } ] })");
    // A is for another platform and C has no chance, so B is certain in spite of its 0.5.
    server.Put("/versions/v2/segments.json", R"({ "TestName": "Dear", "Segments": [
        { "SegmentID": "A", "Platform": "IOS" }, { "SegmentID": "B", "Platform": "Android", "Chance": 0.5 },
        { "SegmentID": "C", "Chance": 0 } ] })");
    server.Put("/versions/v2/segments/B/balancing.json", R"({ "ConfigMajorVersion": 7, )" + Prices(66).substr(1));
    Messages messages;
    const RemoteConfigFacade& facade = Start();
    EXPECT_EQ(Price(), 66);
    // Stream, version, segment, and the version of the data: 7 from the file, with 0 for the part
    // that it doesn't give.
    EXPECT_EQ(facade.BuildFullConfigID(), "LIVE-2-B-7.0");
    EXPECT_THAT(facade.GetStreamIds(), ElementsAre("LIVE", "TEST"));
    // 0 is in the list without standing in the file, as "LIVE" is among the streams.
    EXPECT_THAT(facade.GetVersionIds(), ElementsAre(0, 1, 2, 3, 4));
    EXPECT_THAT(facade.GetVersionNames()[2], "Two");
    EXPECT_THAT(facade.GetSegmentIds(), ElementsAre("B"));
    EXPECT_EQ(messages.problems.size(), 6u) << testing::PrintToString(messages.problems);

    // A player keeps the segment, until it is gone or the version is another one.
    server.Put("/versions/v2/segments.json", R"({ "Segments": [ { "SegmentID": "D" }, { "SegmentID": "b" } ] })");
    // "b" is found as the kept "B" whatever the case of the letters, and goes before D, which
    // stands first.
    EXPECT_EQ(Start()._pCurrentSegmentId(), "B");
    server.Put("/versions/v2/segments.json", R"({ "Segments": [ { "SegmentID": "D" } ] })");
    EXPECT_EQ(Start()._pCurrentSegmentId(), "D");
    server.Put("/versions.json", R"({ "Versions": [ { "VersionID": 1 } ] })");
    // D was kept for version 2 only. In version 1 it is for clean installs, which leaves "E + F".
    server.Put("/versions/v1/segments.json",
               R"({ "Segments": [ { "SegmentID": "E + F" }, { "SegmentID": "D", "CleanInstallOnly": true } ] })");
    // The name of a segment is escaped in the path: the space as %20, the plus as %2b.
    server.Put("/versions/v1/segments/E%20%2b%20F/balancing.json", Prices(44));
    EXPECT_EQ(Start()._pCurrentSegmentId(), "E + F");
    EXPECT_EQ(Price(), 44);
    // For the segment "Default" the file is read from the folder of the version itself.
    server.Put("/versions/v1/segments.json", R"({ "Segments": [ { "SegmentID": "Default" } ] })");
    server.Put("/versions/v1/balancing.json", Prices(33));
    Start();
    EXPECT_EQ(Price(), 33);
}

TEST(RemoteConfigReaderTest, SectionsCanBeReadByHand) {
    using namespace BaaS::RemoteConfigReader;
    const Messages messages;
    const auto json = [](const char* text) { return Extensions::TryParseJson(text); };
    int count = 1;
    // 5.5 is cut to 5, which lies between 0 and 9. An empty key, as in the next line, reads the
    // node itself; its 10 is too large and count keeps the 5.
    EXPECT_TRUE(SetHelper("count", count, json(R"({ "n": 5.5 })"), "n", 0, 9));
    EXPECT_FALSE(SetHelper("count", count, json("10"), "", 0, 9));
    EXPECT_FALSE(SetHelper("count", count, json("[1]"), "n"));
    EXPECT_EQ(count, 5);
    std::string text;
    // A number is taken as text only when the last argument allows it.
    EXPECT_FALSE(SetStringHelper(text, json("7"), ""));
    EXPECT_TRUE(SetStringHelper(text, json("7"), "", true));
    eStat stat = eStat::SPEED;
    // The case of the letters doesn't matter for an enum. An unknown name such as "cheer" leaves
    // the value alone.
    EXPECT_TRUE(SetEnumHelper(stat, json(R"({ "stat": "health" })"), "stat"));
    EXPECT_FALSE(SetEnumHelper(stat, json(R"("cheer")"), ""));
    EXPECT_EQ(stat, eStat::HEALTH);

    std::string seen;
    // Returns true for "b" alone, which is enough for ProcessArrayHelper to return true.
    const auto add = [&](const std::string& id, const JsonNode::Ptr& data) {
        seen += id + "=" + data->AsText() + " ";
        return id == "b";
    };
    const auto list =
        json(R"([ { "id": "a", "data": 1 }, 5, { "data": 2 }, { "id": "c" }, { "id": "b", "data": 3 } ])");
    EXPECT_TRUE(ProcessArrayHelper(list, "id", "data", add));
    // The three bad elements between a and b are passed over and don't end the reading; together
    // they give the last two of the messages below.
    EXPECT_EQ(seen, "a=1 b=3 ");
    EXPECT_THAT(messages.problems,
                ElementsAre("[RemoteConfigFacade] Invalid value: var='count', max=9, new=10",
                            "[RemoteConfigFacade] Expected JsonData type 'Object'; got 'Array'",
                            "[RemoteConfigFacade] [IterateArrayHelper] Null or empty elementId",
                            "[RemoteConfigFacade] [IterateArrayHelper] Failed to find elementDataKey: data"));
}

}  // namespace
