// The mini-map: who and what is on it, and where.
#include <gtest/gtest.h>

#include "TestHud.h"
#include "match/ControllerGameRules.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/GameData.h"
#include "ships/TestSea.h"
#include "ships/pickups/PickupBase.h"
#include "weather/ControllerWindDirection.h"

namespace {

// Checks the mini-map by launching ships at known places and comparing the pips with distances
// worked out in metres. Tests hold the ships still, make the HUD, let time run and look up a
// ship's pip by its actor's id. Besides ships they cover the shop's pip, the wind, the fading of
// the map and the rule that keeps the tutorial's foe within its edge.
constexpr const char* Ship = "Ship00_DeadReconing";

// The least that can be banked as a chest; it gives a ship something to sell at the shop.
struct Loot : PickupBase {
    DESCRIBED(Loot)
    Loot() { _type = ePickupType::CHEST_SEA; }
    bool _pIsLandBased() const override { return false; }
};
DESCRIBE(Loot, PickupBase)

struct MiniMapTest : testing::Test {
    // The reference points into the vector and may dangle after the next call, so the tests keep a
    // Ref of their own.
    const Ref<ActorLogicBoat>& Hold(ActorLogicBoat& ship) { return held.emplace_back(sea.HoldStill(ship)); }
    // Null if no pip in use belongs to the ship, which is how the tests see that a ship has left
    // the map.
    static MiniMapShipPip* PipOf(const Ref<ActorLogicBoat>& ship) {
        for (MiniMapShipPip* pip : SceneObject::FindAll<MiniMapShipPip>())
            if (pip->_pInUse() && pip->_pActorId() == ship->_pIdActor()) return pip;
        return nullptr;
    }
    static Vec2 PlaceOf(const Ref<ActorLogicBoat>& ship) {
        const Vec3 place = PipOf(ship)->transform().LocalPosition();
        return {place.x, place.y};
    }
    // Names come in the order of the children, each followed by a space, as in "Shadow Arrow ".
    static std::string ShownBy(const MiniMapShipPip& pip) {
        std::string shown;
        for (const Transform* part : pip.transform().Children())
            if (part->Object().IsActive()) shown += part->Object().Name + " ";
        return shown;
    }
    // The layer of the ships is 200 metres wide, so one 50 metres away stands a quarter of the
    // width from the middle.
    float Unit() const {  // for a metre
        return hud->map->transform().FindChild("Face/Sea/Ships")->Object().Get<RectangleTransform>()->GetRect().width /
               200;
    }

    TestSea sea{"NONE", TestSea::Ships::REAL};
    std::vector<Ref<ActorLogicBoat>> held;
    std::optional<TestHud> hud;
};

TEST_F(MiniMapTest, ShowsShipsAboutThePlayersOne) {
    const Ref<ActorLogicBoat> own = Hold(sea.LaunchPlayer({10, 0, 0}, 0, Ship));
    const Ref<ActorLogicBoat> east = Hold(sea.Launch({60, 0, 0}, 90, Ship));
    hud.emplace();
    EXPECT_EQ(hud->map->Object().Get<CanvasGroup>()->Alpha(), 0);
    TestSea::Run(0.5f);
    // The map starts unseen and takes about a second to fade in.
    EXPECT_NEAR(hud->map->Object().Get<CanvasGroup>()->Alpha(), 0.5f, 0.05f);
    EXPECT_NEAR(PlaceOf(own).Length(), 0, 0.5f);
    // The player is at x = 10 and the other at x = 60, so 50 metres lie between them.
    EXPECT_NEAR(PlaceOf(east).x, 50 * Unit(), 2);
    EXPECT_NEAR(PlaceOf(east).y, 0, 2);
    // A course of 90 degrees clockwise is a roll of -90. The remainder makes -90 and 270 count as
    // the same.
    EXPECT_NEAR(std::remainder(PipOf(east)->transform().FindChild("Arrow")->LocalEuler().z + 90, 360), 0, 3);

    // Who comes later is there, too, under the player's own one.
    const Ref<ActorLogicBoat> north = Hold(sea.Launch({10, 0, 30}, 0, Ship));
    TestSea::Run(0.1f);
    EXPECT_NEAR(PlaceOf(north).y, 30 * Unit(), 2);
    // Later siblings are drawn over earlier ones, so the player's pip must keep the higher index
    // even after a newcomer.
    EXPECT_GT(PipOf(own)->transform().Index(), PipOf(north)->transform().Index());

    EXPECT_EQ(ShownBy(*PipOf(east)), "Shadow Arrow ");
    east->_pActorDataBoat()->SetFlagBoat(eBoatFlags::IS_ZOMBIE, true);
    TestSea::Run(0.02f);
    EXPECT_EQ(ShownBy(*PipOf(east)), "Zombie ");

    // Sunken ships leave it; the player's one shows the view from then on.
    for (const auto& ship : {own, east}) {
        ship->_pHealth(0);
        ship->OnDeath(true, 0, -1);
    }
    TestSea::Run(0.1f);
    EXPECT_FALSE(PipOf(east));
    ASSERT_TRUE(PipOf(own));
    EXPECT_EQ(ShownBy(*PipOf(own)), "View ");

    hud->map->Hide();
    // Long enough for the fade; the pips must be given up as well, not just become unseen.
    TestSea::Run(1.1f);
    EXPECT_EQ(hud->map->Object().Get<CanvasGroup>()->Alpha(), 0);
    EXPECT_FALSE(PipOf(own) || PipOf(north));
}

TEST_F(MiniMapTest, KeepsTheFoeOfTheFirstLessonInSight) {
    Hold(sea.LaunchPlayer({}, 0, Ship));
    const Ref<ActorLogicBoat> foe = Hold(sea.Launch({0, 0, -300}, 0, Ship));
    hud.emplace();
    TestSea::Run(0.1f);
    EXPECT_LT(PlaceOf(foe).y, -100 * Unit()) << "beyond the edge, as everybody else";
    // These rules are switched on while the map is already running, so it must follow them without
    // being made again.
    ControllerGameRules::_pInstance()->SetFtueRules();
    TestSea::Run(0.1f);
    EXPECT_NEAR(PlaceOf(foe).x, 0, 2);
    // Still straight below the player, but drawn in from 300 metres to 85, inside the edge at 100.
    EXPECT_NEAR(PlaceOf(foe).y, -85 * Unit(), 2);
}

TEST_F(MiniMapTest, APlaceIsHiddenUntilThereIsAShipOfThePlayer) {
    hud.emplace();
    // Inactive ones are searched too, as the pip to copy need not be switched on.
    auto* const pip = Clone(SceneObject::FindAll<MiniMapAoiPip>(true).front());
    SceneObject& shop = SceneObject::Create("Shop");
    shop.transform().SetPosition({20, 0, 40});
    // The last two numbers set the scale: 150 / 100 = 1.5 units for a metre. With the player at
    // the origin, the shop at x = 20, z = 40 stands at 30, 60.
    pip->SetUp(nullptr, shop.transform(), MiniMapAoiPip::eAOIPipType::SHOP, 100, 150);
    pip->Object().SetActive(true);
    const SceneObject& icons = pip->transform().FindChild("Icons")->Object();
    TestSea::Run(0.02f);
    EXPECT_FALSE(icons.IsActive());
    const Ref<ActorLogicBoat> own = Hold(sea.LaunchPlayer({}, 0, Ship));
    TestSea::Run(0.02f);
    EXPECT_FALSE(icons.IsActive()) << "there is nothing to sell";
    own->BankChest(SceneObject::Create("Chest").Add<Loot>());
    TestSea::Run(0.02f);
    EXPECT_TRUE(icons.IsActive());
    EXPECT_TRUE(icons.transform().FindChild("Shop")->Object().IsActive());
    EXPECT_FALSE(icons.transform().FindChild("Skull")->Object().IsActive());
    EXPECT_NEAR(pip->transform().LocalPosition().x, 30, 1);
    EXPECT_NEAR(pip->transform().LocalPosition().y, 60, 1);
    Destroy(shop);
    // The pip must notice that its place no longer exists and become free for another.
    TestSea::Run(0.04f);
    EXPECT_FALSE(pip->_pInUse());
}

TEST_F(MiniMapTest, HasTheWindAndCanBeLeftOut) {
    hud.emplace();
    SceneObject::Create("Wind").Add<ControllerWindDirection>()._pAngleDegCurrent(90);
    GameData::_pInstance()->_miniMapVisible = false;
    // A single step of a millisecond: the face has to vanish at once, not fade.
    Game::Step(0.001f);
    const Transform& face = *hud->map->transform().FindChild("Face");
    // The wind's picture points to the right when it is not turned, so 90 degrees must leave it
    // without a roll.
    EXPECT_NEAR(std::remainder(face.FindChild("Sea/Wind")->LocalEuler().z, 360), 0, 1) << "eastwards, to the right";
    EXPECT_EQ(face.Object().Get<CanvasGroup>()->Alpha(), 0);
}

}  // namespace
