/*
 * Tries the save data facades from single keys up to whole profiles, with the preferences as the
 * store on the device and FakeCloud as the remote one. The first tests cover groups, exclusive
 * access and the registry of types. SlotTest adds handlers that write each slot event into one
 * text, and its tests compare that text after every stretch of play, so the order of events is
 * checked along with their number. FakeCloud lets a test choose when a transfer ends and whether
 * it fails, which is how late and failed answers are played through.
 */
#include <gtest/gtest.h>

#include "FakeCloud.h"
#include "Messages.h"
#include "TestAssets.h"
#include "TestSaves.h"
#include "engine/data/ExtensionsJson.h"
#include "persistence/PlayerPrefsFacade.h"
#include "persistence/ProjectSaveDataController.h"
#include "persistence/SaveSlotFacade.h"
#include "runtime/core/Application.h"
#include "runtime/core/Game.h"

using namespace TovakEngine;

namespace {

// The cloud takes the address of signIn, so signIn has to be declared first; it then also outlives
// the cloud.
struct FacadeTest : testing::Test {
    TestAssets assets;  // no scene
    TestSaves saves;
    FakeSignIn signIn;
    FakeCloud cloud{&signIn};
    std::string events;
};

TEST_F(FacadeTest, AllGroupsAnswerTogether) {
    const auto group = SaveDataFacade::CreateSaveDataGroup("TEC");
    // The handler runs as part of Save and writes into the group, whose entry then stands in the
    // preferences as TEC_D.
    SaveDataFacade::_pOnSave.Add([&] { SaveDataFacade::SetInt("D", 5, group); });
    SaveDataFacade::Save([&](bool success) { events += success ? "saved " : "failed "; });
    SaveDataFacade::Load([&](bool success) { events += success ? "loaded " : "failed "; });
    EXPECT_TRUE(SaveDataFacade::_pHasLoaded());
    EXPECT_EQ(Preferences::GetInt("TEC_D"), 5);
    EXPECT_EQ(SaveDataFacade::CountKeys(), 1);
    // A group without a backend cannot be saved, and one such group makes the whole save a
    // failure.
    SaveDataFacade::CreateSaveDataGroup("none", SaveDataGroup::BackendParams::NO_BACKEND);
    SaveDataFacade::Save([&](bool success) { events += success ? "?" : "failed"; });
    EXPECT_EQ(events, "saved loaded failed");
    SaveDataFacade::DeleteSaveDataGroup("TEC");
    EXPECT_FALSE(Preferences::Has("TEC_D"));
    // The handle outlives its group. Writing through it is dropped.
    SaveDataFacade::SetInt("D", 6, group);  // not into the global group instead
    EXPECT_FALSE(SaveDataFacade::HasKey("D"));
}

TEST_F(FacadeTest, ExclusiveAccessKeepsOthersOut) {
    FakeCloud a, b;
    SaveDataFacade::SetInt("coins", 1);
    EXPECT_TRUE(SaveDataFacade::RequestExclusiveAccess(a));
    // Whoever holds the access may ask again; another can neither take it nor give it back.
    EXPECT_TRUE(SaveDataFacade::RequestExclusiveAccess(a));
    EXPECT_FALSE(SaveDataFacade::RequestExclusiveAccess(b));
    EXPECT_FALSE(SaveDataFacade::ReleaseExclusiveAccess(b));
    Messages messages;
    SaveDataFacade::SetInt("coins", 2);
    SaveDataFacade::DeleteAll();
    // A refused save still calls back, so nobody waits for it in vain.
    SaveDataFacade::Save([&](bool success) { events += success ? "saved" : "refused"; });
    EXPECT_FALSE(SaveDataFacade::FindOrCreateSaveDataGroup("new"));
    SaveDataFacade::DeleteAll(b, nullptr);
    // Reading is allowed while locked and adds no message: the five counted below are SetInt, both
    // calls of DeleteAll, Save and FindOrCreateSaveDataGroup.
    EXPECT_EQ(SaveDataFacade::GetInt("coins"), 1);
    EXPECT_EQ(events, "refused");
    EXPECT_EQ(messages.texts[0], "[SaveDataFacade] SetInt: Save data is locked!");
    EXPECT_EQ(messages.texts.size(), 5u);
    // The holder gets through by naming itself.
    SaveDataFacade::DeleteAll(a, nullptr);
    EXPECT_FALSE(SaveDataFacade::HasKey("coins"));
    EXPECT_TRUE(SaveDataFacade::ReleaseExclusiveAccess(a));
    // Giving back what is already free is a success too.
    EXPECT_TRUE(SaveDataFacade::ReleaseExclusiveAccess(a));
}

TEST_F(FacadeTest, ADeletedGroupStandsForNoOther) {
    const auto group = SaveDataFacade::CreateSaveDataGroup("TEC");
    SaveDataFacade::SetInt("coins", 1);
    SaveDataFacade::DeleteSaveDataGroup("TEC");
    FakeCloud other;
    // The handle names a deleted group, so nothing may be copied. Taking it for "no group given"
    // would copy the coins, as the call without one does below.
    SaveDataFacade::CopyTo(other, false, group);
    EXPECT_FALSE(other.HasKey("coins"));
    SaveDataFacade::CopyTo(other, false);
    EXPECT_TRUE(other.HasKey("coins"));
}

TEST_F(FacadeTest, ATextCanBeTakenAwayUnread) {
    Preferences::SetText("name", "Bess");
    PlayerPrefsValue<SaveText> name("name", SaveText());
    // The new value equals the default and nobody has read "Bess" yet. A setter that compared with
    // the default in hand would see no change and leave the old text.
    name._pValue(std::nullopt);
    EXPECT_EQ(Preferences::GetText("name"), "");
}

TEST_F(FacadeTest, ThePreferencesHaveARegistry) {
    PlayerPrefsFacade::SetInt("a", 1);
    Preferences::Flush();
    // The registry holds the type of each key, itself included, and is looked at after a flush.
    EXPECT_EQ(Preferences::GetText("ppkd"), R"({"a":"INT","ppkd":"STRING"})");
    // The stored number stays 1 and just the type changes, so the registry has to be written even
    // when the value is the same.
    PlayerPrefsFacade::SetBool("a", true);  // a 1 as before
    Preferences::Flush();
    EXPECT_EQ(Preferences::GetText("ppkd"), R"({"a":"BOOL","ppkd":"STRING"})");
    PlayerPrefsFacade::SetFloat("a", 0.5f);
    // Too large for an int, and a float would round it, so it shows whether all 64 bits survive.
    PlayerPrefsFacade::SetLong("long", INT64_MAX);
    PlayerPrefsFacade::SetBool("bool", true);
    PlayerPrefsFacade::SetString("text", "a \"quoted\" one");
    PlayerPrefsFacade::SetDateTime("time", DateTime(2024, 3, 7, 14, 5, 9));
    EXPECT_EQ(Preferences::GetInt("bool"), 1);
    // A text that is no number gives the default.
    EXPECT_EQ(PlayerPrefsFacade::GetLong("text", 5), 5);
    const std::string all = PlayerPrefsFacade::SerializePlayerPrefs(false).value();
    PlayerPrefsFacade::DeleteAll();
    EXPECT_FALSE(PlayerPrefsFacade::HasKey("a"));
    PlayerPrefsFacade::DeserializePlayerPrefs(all);
    // The second text equals the first only if types and values have both survived.
    EXPECT_EQ(PlayerPrefsFacade::SerializePlayerPrefs(false), all);
    EXPECT_EQ(PlayerPrefsFacade::GetLong("long"), INT64_MAX);
    EXPECT_EQ(PlayerPrefsFacade::GetDateTime("time"), DateTime(2024, 3, 7, 14, 5, 9));
    EXPECT_EQ(PlayerPrefsFacade::GetFloat("a"), 0.5f);
    Messages messages;
    // x is registered as INT but holds a text, which is reported. z has no value and passes
    // without a message, and y is read all the same: one bad entry does not stop the rest.
    PlayerPrefsFacade::DeserializePlayerPrefs(
        R"({"ppkd": "{\"x\": \"INT\", \"y\": \"INT\", \"z\": \"3\"}", "x": "text", "y": 3})");
    EXPECT_EQ(messages.texts,
              std::vector<std::string>{"[PlayerPrefsFacade] DeserializePlayerPrefs: Failed to read key as: x, INT"});
    EXPECT_EQ(PlayerPrefsFacade::GetInt("y"), 3);
}

// The handlers write into events, so the game is stopped in the destructor, while the members of
// the base still exist.
struct SlotTest : FacadeTest {
    SlotTest() {
        SaveSlotFacade::_OnSaveCurrentSlot.Add([this] { events += "save "; });
        SaveSlotFacade::_OnSaveCurrentSlotResult.Add(
            [this](bool success) { events += success ? "saved " : "failed "; });
        SaveSlotFacade::_OnCurrentSlotLoaded.Add([this] { events += "loaded "; });
    }
    ~SlotTest() override { Game::Stop(); }
    // Steps one frame first, because the loading of a slot is told then and not within
    // SetCurrentSlot. Taking empties the text, so each call shows what came since the last.
    std::string TakeEvents() {
        Game::Step();
        return std::exchange(events, "");
    }
};

TEST_F(SlotTest, EachProfileHasItsOwnEntries) {
    Game::Start();
    // No slot is chosen yet: the write goes nowhere and the read gives the default.
    SaveSlotFacade::SetInt("coins", 1);
    EXPECT_EQ(SaveSlotFacade::GetInt("coins", 7), 7);
    for (int slot : {0, 1}) {
        SaveSlotFacade::SetCurrentSlot(slot, true);
        EXPECT_EQ(TakeEvents(), "loaded ");
        SaveSlotFacade::SetInt("coins", 100 + slot);
    }
    EXPECT_EQ(Preferences::GetText("SDF_SIL"), "0|1");
    EXPECT_EQ(Preferences::GetInt("SDF_CSI"), 1);
    EXPECT_EQ(Preferences::GetInt("slot1_coins"), 101);
    // Choosing the slot that is current already tells nobody anything.
    SaveSlotFacade::SetCurrentSlot(1, false);
    EXPECT_EQ(TakeEvents(), "");
    SaveSlotFacade::SetCurrentSlot(0, false);
    // The entries are there right after the switch, before "loaded" is told.
    EXPECT_EQ(SaveSlotFacade::GetInt("coins"), 100);
    SaveSlotFacade::SaveCurrentSlot([&](bool) { events += "result "; });
    // "loaded" belongs to the switch above and comes last, as it waits for the step; the save is
    // told, answered and reported within the call.
    EXPECT_EQ(TakeEvents(), "save result saved loaded ");
    SaveSlotFacade::SetCurrentSlot(-1, true);
    // Without a slot the callback gets a failure, and the handlers hear nothing.
    SaveSlotFacade::SaveCurrentSlot([&](bool success) { events += success ? "?" : "none"; });
    EXPECT_EQ(TakeEvents(), "none");
}

TEST_F(SlotTest, TheSlotsMoveToTheCloudOnceItCanBeReached) {
    // Of this list 0 and 3 remain: x is no number and -2 is negative.
    Preferences::SetText("SDF_SIL", "0|x|-2|3");
    Game::Start();
    ProjectSaveDataController::CloudSaveBackend = [this] { return &cloud; };
    // Nobody is signed in, so the slot is played on the device until the sign-in below moves it to
    // the cloud.
    SaveSlotFacade::SetCurrentSlot(0, true);
    SaveSlotFacade::SetInt("coins", 5);
    EXPECT_EQ(TakeEvents(), "loaded ");
    EXPECT_EQ(SaveSlotFacade::_pSlotIdxList(), (std::vector{0, 3}));
    signIn.SignIn("anne");
    EXPECT_EQ(TakeEvents(), "save saved loaded ");
    // Entries are joined by &, each as key=TYPE~value with the value escaped. SDGKLK lists the
    // keys with their types, so its colon appears as %3a.
    EXPECT_EQ(cloud.stored["anne"], "SaveDataBuffer:SIMPLE:SDGKLK=STRING~coins%3aINT&coins=INT~5");
    // A slot that was played on the device in an earlier run, by another profile.
    Preferences::SetInt("slot1_coins", 77);
    // The list of keys has to be there along with the value, in the same form as in the stored
    // text above.
    Preferences::SetText("slot1_SDGKLK", "coins:INT");
    // The slot is left before the user changes, so that the game of "anne" is not carried over to
    // "bess".
    SaveSlotFacade::SetCurrentSlot(-1, true);
    signIn.SignIn("bess");
    SaveSlotFacade::SetCurrentSlot(1, true);
    EXPECT_EQ(SaveSlotFacade::GetInt("coins"), 77);
    EXPECT_NE(cloud.stored["bess"].find("coins=INT~77"), std::string::npos);
    EXPECT_NE(cloud.stored["anne"].find("coins=INT~5"), std::string::npos);
    TakeEvents();
    // The cloud cannot be read: three tries, then the game goes on with the device.
    SaveSlotFacade::SetCurrentSlot(-1, true);
    signIn.SignIn("anne");
    // Set after the sign-in, so the count holds just the loads of the slot chosen next.
    cloud.fails = true, cloud.numLoads = 0;
    SaveSlotFacade::SetCurrentSlot(0, true);
    EXPECT_EQ(TakeEvents(), "");
    EXPECT_FALSE(SaveSlotFacade::_pHasCurrentSlotLoaded());
    EXPECT_EQ(cloud.numLoads, 1);
    // The first try failed at once and the other two follow within this time; until then the slot
    // does not count as loaded.
    Game::RunFor(2.1f);
    EXPECT_EQ(TakeEvents(), "loaded ");
    EXPECT_EQ(cloud.numLoads, 3);
    // The game now writes to the device, and the 5 in the cloud stays as it was.
    SaveSlotFacade::SetInt("coins", 1);
    EXPECT_EQ(Preferences::GetInt("slot0_coins"), 1);
    EXPECT_NE(cloud.stored["anne"].find("coins=INT~5"), std::string::npos);
}

TEST_F(SlotTest, WhoIsBackBeforeTheCloudAnswersKeepsHisGame) {
    Preferences::SetInt("slot0_coins", 5);
    Preferences::SetText("slot0_SDGKLK", "coins:INT");
    Game::Start();
    signIn.SignIn("anne");
    SaveSlotFacade::SetBackend(SaveDataGroup::BackendParams::NonDefaultBackend(cloud, false));
    cloud.answersAtOnce = false;
    // The slot is chosen, left and chosen again while the first load is still in flight.
    for (const int slot : {0, -1, 0}) SaveSlotFacade::SetCurrentSlot(slot, true);
    // The transfer in flight will fail, as the failure is read when it ends; transfers started
    // from now on are answered at once.
    cloud.answersAtOnce = cloud.fails = true;
    cloud.Answer();
    cloud.fails = false;
    // Time enough for another try. The 5 from the device has to survive and reach the cloud as
    // well.
    Game::RunFor(3);
    EXPECT_EQ(SaveSlotFacade::GetInt("coins"), 5);
    EXPECT_EQ(cloud.GetInt("coins"), 5);
}

TEST_F(SlotTest, WhatIsDeletedIsGoneForGood) {
    signIn.SignIn("anne");
    for (const int slot : {0, 1}) {
        SaveSlotFacade::SetCurrentSlot(slot, true);
        SaveSlotFacade::SetInt("coins", 5);
    }
    // Slot 1 is the current one, so this deletes a slot that is not being played and must leave
    // the other alone.
    SaveSlotFacade::DeleteSlotData(0);
    EXPECT_FALSE(Preferences::Has("slot0_coins"));
    EXPECT_TRUE(Preferences::Has("slot1_coins"));
    SaveSlotFacade::SetBackend(SaveDataGroup::BackendParams::NonDefaultBackend(cloud, false));
    // Changing the backend has carried the current slot over, so there is something in the cloud
    // to delete.
    EXPECT_NE(cloud.stored["anne"].find("coins"), std::string::npos);
    SaveSlotFacade::DeleteSlotData(1);
    EXPECT_EQ(cloud.stored["anne"].find("coins"), std::string::npos);
}

}  // namespace
