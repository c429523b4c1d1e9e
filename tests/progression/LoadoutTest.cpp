/*
 * Checks the current ship and two crew, which ControllerLoadout holds in static state and stores
 * as numbered sets in the save slot. Tests change the current loadout, save it to a set and load
 * it again, with Reload() in between where the save itself has to supply the values. Set keys end
 * in the set's index, as in CLO_CI2_0.
 */
#include "progression/TestPlayer.h"

using TovakEngine::SaveSlotFacade;
using enum eLoadOutObject;

namespace {

struct LoadoutTest : PlayerTest {
    using Loadout = ControllerLoadout;
    static std::string Ids() {
        return Loadout::_pShipInternalId() + " " + Loadout::_pCrew1InternalId() + " " + Loadout::_pCrew2InternalId();
    }
};

TEST_F(LoadoutTest, ANewPlayerHasAShipAndAFullCrew) {
    EXPECT_EQ(Ids(), "Ship00_DeadReconing Crew01_FinnOFish Crew02_Splinters");
    EXPECT_EQ(SaveSlotFacade::GetString("CLO_CI2_0"), "Crew02_Splinters");
    EXPECT_EQ(SaveSlotFacade::GetString("CLO_SSS_0"), "");
    EXPECT_FALSE(SaveSlotFacade::HasKey("CLO_SI_1"));
    EXPECT_EQ(Loadout::GetStatFromLoadout(eStat::SPEED), 600);
}

TEST_F(LoadoutTest, SetsKeepWhatWasTakenAlong) {
    std::vector<eLoadOutObject> changes;
    Loadout::_OnLoadoutObjectChanged.Add([&](eLoadOutObject type) { changes.push_back(type); });
    Loadout::LoadSavedLoadout(1);  // empty so far
    // Loading an empty set still reports all three places, both crew before the ship.
    EXPECT_THAT(changes, testing::ElementsAre(CREW_1, CREW_2, SHIP));
    EXPECT_FALSE(Loadout::_pHasFullLoadout());
    EXPECT_EQ(Loadout::_pShipInternalId(), "INVALID");

    Loadout::SetLoadoutObjectInternalId(SHIP, "Ship01_Huntmaster");
    Loadout::SetLoadoutObjectInternalId(CREW_1, "Crew5");
    Loadout::SetShipSkinIdx("Ship01_Huntmaster", 2);
    Loadout::SetShipSkinIdx("Ship03_GreasyFleece", 1);
    Loadout::SaveCurrentToSlot(1);
    // Neither index names a set. Loading or assigning them must change nothing, so set 1 is still
    // the last one assigned after the reload.
    for (const int index : {-1, 3}) {
        Loadout::LoadSavedLoadout(index);
        Loadout::AssignCurrentLoadoutToSlot(index);
    }
    Reload();
    EXPECT_EQ(Loadout::_pLastAssignedSetIndex(), 1);
    EXPECT_EQ(Ids(), "Ship01_Huntmaster Crew5 INVALID");
    EXPECT_EQ(Loadout::GetShipSkinIdx("Ship01_Huntmaster"), 2);
    // The skins of all ships are stored with the set, even of one that is not on board.
    EXPECT_EQ(SaveSlotFacade::GetString("CLO_SSS_1"), "Ship01_Huntmaster:2;Ship03_GreasyFleece:1");

    Loadout::ClearLoadoutObjectByType(CREW_1, true);
    EXPECT_FALSE(SaveSlotFacade::HasKey("CLO_CI1_1"));
    Loadout::LoadSavedLoadout(0);
    EXPECT_EQ(Ids(), "Ship00_DeadReconing Crew01_FinnOFish Crew02_Splinters");
}

TEST_F(LoadoutTest, BrokenSavesLeaveOutWhatIsBroken) {
    SaveSlotFacade::SetString("CLO_CI1_0", "Crew99");
    // Entries are an id and a skin index. Those that do not fit are skipped one by one, and of two
    // for the same ship the later wins, so 2 replaces 1.
    SaveSlotFacade::SetString("CLO_SSS_0",
                              "Ship00_DeadReconing:1;:;x;a:b:c;Ship01_Huntmaster:two;Ship00_DeadReconing:2;");
    // With an index that cannot be a set, the reload falls back to set 0.
    SaveSlotFacade::SetInt("CLO_SLT", -7);
    Reload();
    EXPECT_EQ(Ids(), "Ship00_DeadReconing INVALID Crew02_Splinters");
    EXPECT_EQ(Loadout::GetShipSkinIdx("Ship00_DeadReconing"), 2);
    EXPECT_EQ(Loadout::GetShipSkinIdx("Ship01_Huntmaster"), 0);
    Messages messages;
    Loadout::SetLoadoutObjectInternalId(CREW_1, "Ship00_DeadReconing");
    EXPECT_THAT(messages.problems,
                testing::ElementsAre("ControllerLoadout.SetLoadoutObjectInternalId() - Couldn't find "
                                     "object of type CREW_1 with id \"Ship00_DeadReconing\""));
}

TEST_F(LoadoutTest, BotsHaveTwoDifferentHands) {
    const auto& first = gameData.GetCrewDataByIndex(0);
    // The choice is random, so one good draw would prove little. Besides being different, the crew
    // must never have the catalogue's first member as CREW_1.
    for (int i = 0; i < 200; ++i) {
        const auto loadout = Loadout::GetRandomLoadoutDict();
        EXPECT_TRUE(loadout.at(SHIP) && loadout.at(CREW_1) && loadout.at(CREW_2));
        EXPECT_FALSE(loadout.at(CREW_1) == loadout.at(CREW_2));
        EXPECT_FALSE(loadout.at(CREW_1) == first);
    }
}

}  // namespace
