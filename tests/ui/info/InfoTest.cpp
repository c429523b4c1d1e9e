// What it costs to let ships and sailors grow and to dress them, and what the layers around that do.
#include "Hand.h"
#include "TestShipyard.h"
#include "engine/core/Extensions.h"
#include "runtime/core/Time.h"
#include "runtime/interface/Slider.h"
#include "runtime/picture/Input.h"
#include "ui/frontend/ScreenLayerLoadoutObjectInfo.h"
#include "ui/frontend/ScreenLayerShipSkinSelect.h"
#include "ui/frontend/ScreenLayerUpgrade.h"
#include "ui/frontend/ScreenLoadoutSelect.h"

namespace {

const std::string Galleon = "Ship00_DeadReconing", Diver = "Crew01_FinnOFish";

// Shows a card with Show, upgrades through it and reads the result from the player's profile. The
// accessors fetch the current instance on each call, so they can also be used after the game has
// been started again.
struct UpgradeTest : ShipyardTest {
    static ScreenLayerLoadoutObjectInfo& Info() { return *ScreenLayerLoadoutObjectInfo::_pInstance(); }
    static ScreenLayerUpgrade& Celebration() { return *ScreenLayerUpgrade::_pInstance(); }
    static int Level(const std::string& id) { return ControllerPlayerProfile::_pInstance()->GetLoadoutObjectLevel(id); }
    static int Shards(const std::string& id) {
        return ControllerPlayerProfile::_pInstance()->GetLoadoutObjectShards(id);
    }
    static void Show(const std::string& id) {
        Info().SetUpForUse(id, false);
        Open(Info());
    }
    static bool CanPress() { return Info()._pTransUpgrageButton()->Object().Get<Button>()->IsInteractable(); }
    // Four seconds let the celebration play; it must then still be up, since only a tap closes it.
    // The tap goes into a corner, away from the middle of the layer.
    static void SeeItThrough() {
        Game::RunFor(4);
        EXPECT_TRUE(Celebration()._pIsShowing());
        Input::InjectTap({5, 5});
        Game::RunFor(0.6f);
        EXPECT_FALSE(Celebration()._pIsShowing());
    }
};

TEST_F(UpgradeTest, CostsExactlyItsPriceAndIsKept) {
    Afford(Diver, 1);
    // Seven more than the price, so that exactly seven must be left. Ending at zero could also
    // mean that everything had been taken.
    ControllerInventory::_pCurrencySoft(ControllerInventory::_pCurrencySoft() + 7);
    Show(Diver);
    EXPECT_TRUE(CanPress());
    int begun = 0;
    Info()._pOnUpgradeClicked.Add([&] { ++begun; });
    // Two presses with no frame in between: the second must neither pay nor signal again.
    for (int press = 0; press < 2; ++press) Info().OnBtnUpgrade();
    EXPECT_EQ(begun, 1);
    EXPECT_FALSE(CanPress());
    // Checks the same values twice, the second time after a restart, when they can only come from
    // what was saved.
    for (const bool isLater : {false, true}) {
        if (isLater) BeginAgain();
        EXPECT_EQ(Level(Diver), 2);
        EXPECT_EQ(Shards(Diver), 0);
        EXPECT_EQ(ControllerInventory::_pCurrencySoft(), 7);
    }
}

TEST_F(UpgradeTest, NeedsBothShardsAndGold) {
    Afford(Galleon, 1);
    const int shards = Shards(Galleon);
    const double gold = ControllerInventory::_pCurrencySoft();
    // Each case lacks exactly one piece. With a price of 10 shards and 50 gold these would be 9
    // and 50, then 10 and 49.
    for (const auto& [ownShards, ownGold] : {std::pair{shards - 1, gold}, std::pair{shards, gold - 1}}) {
        ControllerPlayerProfile::_pInstance()->SetLoadoutObjectShards(Galleon, ownShards);
        ControllerInventory::_pCurrencySoft(ownGold);
        Info().SetUpForUse(Galleon, false);
        EXPECT_FALSE(CanPress());
        // Called directly, past the disabled button, so the method itself has to refuse and leave
        // both amounts alone.
        Info().OnBtnUpgrade();
        EXPECT_EQ(Level(Galleon), 1);
        EXPECT_EQ(Shards(Galleon), ownShards);
        EXPECT_EQ(ControllerInventory::_pCurrencySoft(), ownGold);
    }
}

TEST_F(UpgradeTest, IsNotBoughtByWhoeverHasJustGoneBack) {
    Afford(Diver, 1);
    Show(Diver);
    Hand::GoBack();
    Game::RunFor(0.1f);
    // The upgrade is affordable, so nothing but the closing of the card can stop it.
    Info().OnBtnUpgrade();
    EXPECT_EQ(Level(Diver), 1);
}

TEST_F(UpgradeTest, EachCelebrationBeginsWithEverythingInItsPlace) {
    // Enough for two upgrades, one for each round of the loop.
    Afford(Galleon, 2);
    Show(Galleon);
    // Reads where the moving parts stand. Both rounds call it 0.4 seconds after the press, so the
    // animation is equally far along and the positions can be compared exactly.
    const auto places = [] {
        std::vector<Vec3> result;
        for (const char* name : {"Picture", "Shards", "Stats", "Name"})
            result.push_back(Celebration().transform().FindChild(name)->LocalPosition());
        return result;
    };
    std::vector<Vec3> first;
    for (int time = 0; time < 2; ++time) {
        Info().OnBtnUpgrade();
        Game::RunFor(0.4f);
        // The first round only sets the measure; the comparison tells something in the second,
        // after the celebration has been closed once.
        if (time == 0) first = places();
        EXPECT_EQ(places(), first);
        EXPECT_EQ(Celebration().transform().FindChild("Sea")->Object().Get<CanvasGroup>()->Alpha(), 1);
        SeeItThrough();
        // After the first upgrade the means for another are left, after the second they are spent.
        EXPECT_EQ(CanPress(), time == 0);  // the card below knows of the new level
    }
    EXPECT_EQ(Level(Galleon), 3);
}

// Four digits take more room; the next points stand above them.
TEST_F(UpgradeTest, WhatItWouldAddCoversNoStat) {
    ControllerPlayerProfile::_pInstance()->SetLoadoutObjectLevel(Galleon, 100);
    Afford(Galleon, 100);
    Show(Galleon);
    // Height of the upper (side 1) or lower (side -1) edge of the digits, taken as 0.36 of the
    // font size from the middle. At y 10 and size 50 the edges are 28 and -8. Local positions can
    // be compared because both texts are children of the same tile.
    const auto edge = [](const Transform& text, float side) {
        return text.LocalPosition().y + side * 0.36f * text.Object().Get<Label>()->FontSize();
    };
    for (const char* stat : {"Speed", "Damage", "Health"}) {
        const Transform& tile = *Extensions::FindChildDeep(Info().transform(), stat);
        const Transform &value = *tile.FindChild("Value"), &addition = *tile.FindChild("Addition");
        // Makes sure that the case is really met: with fewer digits the test would prove nothing.
        EXPECT_GE(value.Object().Get<Label>()->Text().size(), 4);
        EXPECT_GE(edge(addition, -1), edge(value, 1)) << stat;
    }
}

TEST_F(UpgradeTest, AddsAsMuchAsIsPromised) {
    const auto points = [](const ScreenBase& screen, const char* part) {
        const Transform& tile = *Extensions::FindChildDeep(screen.transform(), "Health");
        // atoi accepts a leading plus sign and stops at the first character that is no digit.
        return std::atoi(tile.FindChild(part)->Object().Get<Label>()->Text().c_str());
    };
    ControllerPlayerProfile::_pInstance()->SetLoadoutObjectLevel(Galleon, 2);  // 224.4 points, and 4.5 more
    Afford(Galleon, 2);
    Show(Galleon);
    // The shown numbers must add up, not only the exact ones. Rounded to the nearest, 224.4 reads
    // 224 and the total of 228.9 reads 229, so the addition has to read 5.
    const int promised = points(Info(), "Value") + points(Info(), "Addition");
    Info().OnBtnUpgrade();
    Game::RunFor(0.4f);
    EXPECT_EQ(points(Celebration(), "Value") + points(Celebration(), "Addition"), promised);
    SeeItThrough();
    EXPECT_EQ(points(Info(), "Value"), promised);
}

// Tuning from afar may make shards free of charge.
TEST_F(UpgradeTest, WorksWithoutShards) {
    // Overwrites the field in the running game's data by its name, so the name here must match the
    // member.
    TypeOf<GameData>().FindMember("_shardsPerLevel")->Set(PlaceOf(*GameData::_pInstance()), Value(0));
    ControllerInventory::_pCurrencySoft(1000000);
    Show(Galleon);
    // Owned by required shards would be 0 / 0 here, which is no number and would fail this check.
    // The card must show 0.1 instead, and the celebration 0.
    EXPECT_NEAR(Info().Object().GetBelow<Slider>()->Value(), 0.1f, 1e-4f);
    Info().OnBtnUpgrade();
    Game::RunFor(2);
    EXPECT_EQ(Celebration().transform().FindChild("Shards")->Object().Get<Slider>()->Value(), 0);
    EXPECT_EQ(Level(Galleon), 2);
}

// ---- to sea with them ----

TEST_F(UpgradeTest, WhatIsLookedAtCanBeTakenAlong) {
    ScreenLoadoutSelect& loadout = *ScreenLoadoutSelect::_pInstance();
    // The loop below waits until the screen has stopped moving, so that the popups open over a
    // screen at rest.
    Facades<ScreenFacade>::Instance()->ShowScreen(loadout, true, false);
    while (!loadout._pIsShowing() || loadout._pIsTweening()) Game::Step();
    for (const std::string id : {"Ship02_NeptunesPlague", "Crew08_Sparky"}) {
        Info().SetUpForUse(id, true);
        Open(Info());
        Info().OnBtnUse();
        Game::RunFor(0.5f);
        EXPECT_FALSE(Info()._pIsShowing());
        EXPECT_EQ(loadout._pIsAssigning(), id == "Crew08_Sparky");  // he waits for a place
    }
    // Asked after both rounds, so taking the sailor along must not have changed the ship.
    EXPECT_EQ(ControllerLoadout::_pShipInternalId(), "Ship02_NeptunesPlague");
}

// ---- skins ----

struct SkinTest : ShipyardTest {
    SkinTest() : ship(*GameData::_pInstance()->GetShipDataByInternalId(Galleon)) {}
    ScreenLayerShipSkinSelect& Wardrobe() const { return *ScreenLayerShipSkinSelect::_pInstance(); }
    // Can be called again while the wardrobe is open. The ship is set before opening, the skin
    // only afterwards.
    void Select(int skin) const {
        Wardrobe().SetShip(ship);
        if (!Wardrobe()._pIsShowing()) Open(Wardrobe());
        Wardrobe().SetSelectedSkin(skin);
    }
    Ship& ship;
};

TEST_F(SkinTest, ABoughtOneIsPutOnAtOnceAndKept) {
    // Enough for two purchases, so it is not a lack of gold that stops the second press. At a
    // price of 300 he starts with 605 and must keep 305.
    ControllerInventory::_pCurrencySoft(ship.GetSkin(1)->_pCost() * 2 + 5);
    Select(1);
    for (int press = 0; press < 2; ++press) Wardrobe().OnBtnBuy();
    for (const bool isLater : {false, true}) {
        if (isLater) BeginAgain();
        EXPECT_EQ(ControllerInventory::_pCurrencySoft(), ship.GetSkin(1)->_pCost() + 5);
        EXPECT_TRUE(ControllerInventory::GetShipSkinOwned(ship, 1));
        EXPECT_EQ(ControllerLoadout::GetShipSkinIdx(ship), 1);
    }
    // A skin he already has is not put on by being selected; that takes the button.
    Select(0);
    Wardrobe().OnBtnEquip();
    EXPECT_EQ(ControllerLoadout::GetShipSkinIdx(ship), 0);
}

TEST_F(SkinTest, WhatItHasCostIsMissingForAnUpgrade) {
    const Ref<ScreenLayerLoadoutObjectInfo>& info = ScreenLayerLoadoutObjectInfo::_pInstance();
    const auto invites = [&] { return info->_pTransUpgrageButton()->Object().Get<Button>()->IsInteractable(); };
    Afford(Galleon, 1);
    // Replaces the gold from Afford by the price of the skin. The check below proves that this is
    // enough for the upgrade too.
    ControllerInventory::_pCurrencySoft(ship.GetSkin(1)->_pCost());
    info->SetUpForUse(Galleon, false);
    EXPECT_TRUE(invites());
    Select(1);
    Wardrobe().OnBtnBuy();
    // The card has not been set up again since the purchase, so it must have noticed the missing
    // gold by itself.
    EXPECT_FALSE(invites());
}

TEST_F(SkinTest, IsNotSoldWithoutEnoughGold) {
    // The price is covered at the moment of selection and one short at the moment of buying, so
    // the amount has to be checked when the button is pressed.
    ControllerInventory::_pCurrencySoft(ship.GetSkin(1)->_pCost());
    Select(1);
    ControllerInventory::_pCurrencySoft(ship.GetSkin(1)->_pCost() - 1);  // spent elsewhere since the selection
    Wardrobe().OnBtnBuy();
    EXPECT_EQ(ControllerInventory::_pCurrencySoft(), ship.GetSkin(1)->_pCost() - 1);
    EXPECT_FALSE(ControllerInventory::GetShipSkinOwned(ship, 1));
}

// ---- pictures of ships ----

TEST_F(SkinTest, OtherSailsAndSkinsGiveNewPictures) {
    const auto isDrawn = [] {
        const auto booths = SceneObject::FindAll<ShipRenderTextureManager_PhotoBooth>();
        return std::ranges::any_of(booths, [](const auto* booth) { return booth->_pIsTakingPhoto(); });
    };
    const std::function<void()> changes[] = {
        [] { ControllerLoadout::SetLoadoutObjectInternalId(eLoadOutObject::CREW_1, "Crew08_Sparky"); },
        [&] { ControllerLoadout::SetShipSkinIdx(ship, 2); }, [] { ControllerLoadout::LoadSavedLoadout(1); }};
    for (const auto& change : changes) {
        // No picture may be under way before the change, or the check after it would pass for the
        // wrong reason. The step at the end of each round lets the booth finish.
        EXPECT_FALSE(isDrawn());
        change();
        EXPECT_TRUE(isDrawn());
        Game::Step();
    }
}

// Four requests in one frame pass without a message. The fifth and the one for an unknown ship
// leave one message each, in that order. After a step there is room again, so the count stays at
// two.
TEST_F(SkinTest, AShipIsDrawnFourTimesInAFrame) {
    Messages messages;
    RenderTexture& picture = Resources::Make<RenderTexture>();
    const auto ask = [&](const std::string& id) {
        ShipRenderTextureManager::_pInstance()->UpdateRenderTexture(picture, id);
    };
    for (int i = 0; i < 4; ++i) ask(Galleon);
    EXPECT_THAT(messages.problems, testing::IsEmpty());
    ask(Galleon);
    ask("Raft");
    EXPECT_THAT(messages.problems, testing::ElementsAre(testing::HasSubstr("consider increasing"),
                                                        testing::HasSubstr("Couldn't find a photo booth")));
    Game::Step();
    ask(Galleon);
    EXPECT_EQ(messages.problems.size(), 2);
}

}  // namespace
