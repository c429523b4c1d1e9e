// Markers over ships: whose they are, what they tell, and who gets one.
#include <gtest/gtest.h>

#include "Messages.h"
#include "TestHud.h"
#include "actors/eDamageType.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/screens/ScreenHelper.h"
#include "progression/Ability.h"
#include "progression/GameData.h"
#include "progression/eTeamId.h"
#include "runtime/core/Time.h"
#include "runtime/interface/Image.h"
#include "runtime/picture/Outline.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/Menace.h"
#include "ships/TestSea.h"
#include "ships/shots/NetworkCannonBallSeeker.h"

namespace {

constexpr const char* Ship = "Ship00_DeadReconing";

struct MarkersTest : testing::Test {
    explicit MarkersTest(const std::string& objective = "NONE") : sea(objective, TestSea::Ships::REAL) {
        own = sea.LaunchPlayer({0, 0, 0}, 0, Ship);
        enemy = sea.Launch({8, 0, 20}, 0, Ship);
        for (const auto& ship : {own, enemy}) ship->_pController(std::make_unique<TestHelm>(Vec2()));
        hud.emplace();
    }

    HUDEntrantMarker& MarkerOf(const Ref<ActorLogicBoat>& ship) {
        return *hud->markers->GetActiveMarker(ship->_pIdActor());
    }
    static SceneObject& Part(const HUDEntrantMarker& marker, const char* path) {
        return marker.transform().FindChild(path)->Object();
    }
    static float Alpha(const HUDEntrantMarker& marker) { return marker.Object().Get<CanvasGroup>()->Alpha(); }
    size_t Active() const {
        size_t count = 0;
        for (const auto* marker : SceneObject::FindAll<HUDEntrantMarker>()) count += marker->_pTarget() != nullptr;
        return count;
    }

    TestSea sea;
    Ref<ActorLogicBoat> own, enemy;
    std::optional<TestHud> hud;
};

TEST_F(MarkersTest, StandOverTheirShipsTheFartherTheSmaller) {
    TestSea::Run(0.02f);
    const auto place = [&](const Ref<ActorLogicBoat>& ship) {
        return ScreenHelper::WorldToUISpace(*ControllerCamera::_pCamera(), ship->_pPosition(),
                                            hud->markers->transform());
    };
    for (const auto& ship : {own, enemy}) {
        const Vec3 at = MarkerOf(ship).transform().LocalPosition();
        EXPECT_NEAR(at.x, place(ship).x, 0.5f);
        if (ship == enemy) EXPECT_NEAR(at.y, place(ship).y, 0.5f);
        const std::string name = ship->_pActorDataBoat()->_pUserData()->_pNickName();
        EXPECT_EQ(Part(MarkerOf(ship), "Name").Get<Label>()->Text(), name);
        EXPECT_EQ(Part(MarkerOf(ship), "Own").IsActive(), ship == own);
    }
    EXPECT_NEAR(MarkerOf(own).transform().LocalScale().x, 1, 0.01f);
    EXPECT_TRUE(Part(MarkerOf(enemy), "Name").IsActive());
    const float near = MarkerOf(enemy).transform().LocalScale().x;
    enemy->Teleport({8, 0, 40}, Quat());
    TestSea::Run(0.04f);
    EXPECT_LT(MarkerOf(enemy).transform().LocalScale().x, near * 0.8f);
    enemy->Teleport({8, 0, 100}, Quat());
    TestSea::Run(0.04f);
    EXPECT_FALSE(Part(MarkerOf(enemy), "Name").IsActive()) << "nobody could read it";
    enemy->Teleport({0, 0, -60}, Quat());  // behind the camera
    TestSea::Run(0.04f);
    EXPECT_EQ(MarkerOf(enemy).transform().LocalScale().x, 0);
}

TEST_F(MarkersTest, InAMeleeNamesMakeWayAndBarsStandApart) {
    const auto isNamed = [&](const Ref<ActorLogicBoat>& ship) {
        return Part(MarkerOf(ship), "Name").Get<CanvasGroup>()->Alpha() == 1;
    };
    const auto bar = [&](const Ref<ActorLogicBoat>& ship) {
        return Extensions::GetScreenSpaceRect(*Part(MarkerOf(ship), "Health").Get<RectangleTransform>());
    };
    for (const auto& ship : {own, enemy}) ship->SetEnabled(false);  // they would ram each other
    enemy->Teleport({16, 0, 0}, Quat());
    TestSea::Run(0.5f);
    EXPECT_TRUE(isNamed(own) && isNamed(enemy));
    for (const Vec3 place : {Vec3{3, 0, 0.5f}, Vec3{-2, 0, -1}, Vec3{0.5f, 0, 2}}) {
        enemy->Teleport(place, Quat());
        TestSea::Run(0.5f);
        EXPECT_FALSE(isNamed(own) || isNamed(enemy));
        const Rect a = bar(own), b = bar(enemy);
        EXPECT_TRUE(a.y >= b.y + b.height || b.y >= a.y + a.height || a.x >= b.x + b.width || b.x >= a.x + a.width);
    }
}

TEST_F(MarkersTest, ABarHangsUnderItsShipOnlyWhereItWouldCoverAnother) {
    const Ref<ActorLogicBoat> other = sea.Launch({16, 0, 0}, 0, Ship);
    hud->markers->AssignMarker(other->_pActorVisBoat());
    for (const auto& ship : {own, enemy, other}) ship->SetEnabled(false);
    enemy->Teleport({16, 0, -9}, Quat());
    TestSea::Run(0.5f);
    EXPECT_FALSE(MarkerOf(enemy)._pIsBelow() || MarkerOf(other)._pIsBelow());
    enemy->Teleport({14.6f, 0, -3}, Quat());
    TestSea::Run(1);
    EXPECT_TRUE(MarkerOf(enemy)._pIsBelow());
    EXPECT_FALSE(MarkerOf(other)._pIsBelow());
    const auto top = [&](const Ref<ActorLogicBoat>& ship) {
        const Rect bar = Extensions::GetScreenSpaceRect(*Part(MarkerOf(ship), "Health").Get<RectangleTransform>());
        return bar.y + bar.height;
    };
    EXPECT_LT(top(enemy), ControllerCamera::_pCamera()->WorldToScreen(enemy->_pPosition()).y);
    MarkerOf(enemy).SetChestNumber(2);
    TestSea::Run(0.1f);
    const auto height = [&](const char* part) { return Part(MarkerOf(enemy), part).transform().LocalPosition().y; };
    EXPECT_LT(height("Prizes"), height("Health")) << "they would lie on the hull";
}

TEST_F(MarkersTest, ThePlayersBarLiesOnNoShipAndStaysWhereItIsWhileOthersPass) {
    for (const auto& ship : {own, enemy}) ship->SetEnabled(false);
    own->_pActorDataBoat()->SetFlagBoat(eBoatFlags::TAKEN_MEDICINE, true);
    const auto height = [&](const char* part) { return Part(MarkerOf(own), part).transform().LocalPosition().y; };
    const auto bar = [&] { return MarkerOf(own)._pBar(MarkerOf(own)._pIsBelow()); };
    const auto comeTo = [&](Vec3 place, float seconds) {
        enemy->Teleport(place, Quat::About(Vec3::Up(), 90));
        TestSea::Run(seconds);
    };
    comeTo({20, 0, 0}, 5);
    ASSERT_TRUE(MarkerOf(own)._pIsBelow());
    comeTo({0.5f, 0, -5}, 0.25f);
    comeTo({20, 0, 0}, 1);
    EXPECT_TRUE(MarkerOf(own)._pIsBelow());
    for (const Vec3 place : {Vec3{0.5f, 0, -5}, Vec3{20, 0, 0}, Vec3{0.5f, 0, 7}, Vec3{0.5f, 0, -5}}) {
        comeTo(place, 2.5f);
        EXPECT_FALSE(bar().Meets(MarkerOf(enemy)._pHull())) << place.z;
        EXPECT_FALSE(bar().Meets(MarkerOf(own)._pHull())) << place.z;
        const bool isBeyond =
            MarkerOf(own)._pIsBelow() ? height("Plight") < height("Health") : height("Plight") > height("Health");
        EXPECT_TRUE(isBeyond) << "it would lie on the hull";
    }
    EXPECT_FALSE(MarkerOf(own)._pIsBelow());
}

TEST_F(MarkersTest, WhileShipsPassNothingLiesOnAnothersBar) {
    for (const auto& ship : {own, enemy}) ship->SetEnabled(false);
    own->_pActorDataBoat()->SetFlagBoat(eBoatFlags::TAKEN_MEDICINE, true);
    TestSea::Run(0.5f);
    ASSERT_EQ(Part(MarkerOf(own), "Plight").Get<CanvasGroup>()->Alpha(), 1);
    const auto place = [&](const Ref<ActorLogicBoat>& ship, const char* part) {
        return Extensions::GetScreenSpaceRect(*Part(MarkerOf(ship), part).Get<RectangleTransform>());
    };
    bool wasInTheWay = false;
    for (const float x : {-4.f, 0.5f, 3.f})
        for (float z = -16; z < 16; z += 0.3f) {
            enemy->Teleport({x, 0, z}, Quat());
            TestSea::Run(0.02f);
            const Rect bar = place(enemy, "Health");
            for (const char* const part : {"Own", "Plight/Plate"})
                EXPECT_FALSE(bar.Meets(place(own, part))) << part << " while it is at " << x << ", " << z;
            wasInTheWay |= MarkerOf(enemy)._pBar().Meets(MarkerOf(own)._pShownBar());
        }
    EXPECT_TRUE(wasInTheWay);
}

TEST_F(MarkersTest, InAMeleeBarsCoverNoOtherShip) {
    std::vector<Ref<ActorLogicBoat>> ships{own, enemy};
    for (const Vec3 place : {Vec3{-6, 0, -3.5f}, Vec3{1, 0, -6}}) {
        ships.push_back(sea.Launch(place, 0, Ship));
        hud->markers->AssignMarker(ships.back()->_pActorVisBoat());
    }
    for (const auto& ship : ships) ship->SetEnabled(false);
    enemy->Teleport({6, 0, -3.5f}, Quat());
    TestSea::Run(4);
    const auto meet = [](const Rect& a, const Rect& b) {
        return a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;
    };
    int inTheWayAtHome = 0;
    for (const auto& ship : ships)
        for (const auto& other : ships) {
            if (ship == other) continue;
            const HUDEntrantMarker &marker = MarkerOf(ship), &beside = MarkerOf(other);
            inTheWayAtHome += meet(marker._pBar(), beside._pHull());
            if (ship != own) EXPECT_FALSE(meet(marker._pShownBar(), beside._pHull()));
            EXPECT_FALSE(meet(marker._pShownBar(), beside._pShownBar()));
        }
    EXPECT_GT(inTheWayAtHome, 0);
}

TEST_F(MarkersTest, OnlyTheStormTakesHealthInViolet) {
    const auto cloud = [&] { return Part(MarkerOf(own), "Storm").Get<CanvasGroup>()->Alpha(); };
    const auto lost = [&] { return Part(MarkerOf(own), "Health/Room/Lost").Get<Image>()->GetColour(); };
    own->SetEnabled(false);
    enemy->SetEnabled(false);
    own->_pHealth(own->_pHealthMax() * 0.8f);
    TestSea::Run(0.2f);
    const Colour blow = lost();
    EXPECT_EQ(cloud(), 0);
    TestSea::Run(1);
    own->_pActorDataBoat()->SetFlagBoat(eBoatFlags::OUT_OF_BOUNDS, true);
    for (int i = 0; i < 10; ++i) {
        own->_pHealth(own->_pHealth() - own->_pHealthMax() * 0.004f);
        TestSea::Run(0.04f);
    }
    EXPECT_EQ(cloud(), 1);
    EXPECT_NE(lost(), blow);
    own->_pActorDataBoat()->SetFlagBoat(eBoatFlags::OUT_OF_BOUNDS, false);
    TestSea::Run(1);
    EXPECT_EQ(cloud(), 0);
}

TEST_F(MarkersTest, OfTheOthersTheNearestHasAName) {
    const Ref<ActorLogicBoat> far = sea.Launch({-24, 0, 0}, 0, Ship);
    hud->markers->AssignMarker(far->_pActorVisBoat());
    const auto isNamed = [&](const Ref<ActorLogicBoat>& ship) {
        return Part(MarkerOf(ship), "Name").Get<CanvasGroup>()->Alpha() == 1;
    };
    for (const auto& ship : {own, enemy, far}) ship->SetEnabled(false);
    enemy->Teleport({16, 0, 0}, Quat());
    TestSea::Run(0.5f);
    EXPECT_TRUE(isNamed(own) && isNamed(enemy) && !isNamed(far));
    enemy->Teleport({32, 0, 0}, Quat());
    TestSea::Run(1.5f);  // it had him before its guns
    EXPECT_TRUE(isNamed(own) && !isNamed(enemy) && isNamed(far));
}

TEST_F(MarkersTest, AmongManyWhoThreatensThePlayerStandsOut) {
    const Ref<ActorLogicBoat> others[] = {sea.Launch({-4, 0, 10}, 0, Ship), sea.Launch({-6, 0, -9}, 0, Ship)};
    for (const auto& other : others) hud->markers->AssignMarker(other->_pActorVisBoat());
    for (const auto& ship : {own, enemy, others[0], others[1]}) ship->SetEnabled(false);
    const auto standsOut = [&](const Ref<ActorLogicBoat>& ship) {
        const SceneObject& bar = Part(MarkerOf(ship), "Health");
        const Outline* const line = ship->Object().GetBelow<Outline>();
        const bool isOutlined = line && line->IsRunning();
        EXPECT_EQ(isOutlined, bar.transform().LocalScale().x == 1);
        return isOutlined;
    };
    enemy->Teleport({11, 0, 0}, Quat());  // abeam
    TestSea::Run(1.5f);
    EXPECT_TRUE(standsOut(enemy));
    EXPECT_FALSE(standsOut(others[0]) || standsOut(others[1]));
    others[0]->Teleport({-9, 0, 0}, Quat::About(Vec3::Up(), 90));
    TestSea::Run(0.5f);
    EXPECT_EQ(Part(MarkerOf(others[0]), "Health").transform().LocalScale().x, 1) << "the player's guns bear on it";
    others[0]->Teleport({-4, 0, 10}, Quat());
    enemy->Teleport({11, 0, 0}, Quat::About(Vec3::Up(), 90));
    const auto line = [](const Ref<ActorLogicBoat>& ship) { return ship->Object().GetBelow<Outline>()->Width(); };
    TestSea::Run(0.5f);
    const float before = line(others[1]);
    own->TakeDamage(5, {}, Vec3::Up(), others[1]->_pIdActor(), false, int(eDamageTypeProject::CANNON_BALL));
    TestSea::Run(0.1f);
    EXPECT_GT(line(others[1]), 2 * before) << "in the same moment one sees who it was";
    TestSea::Run(1.4f);
    EXPECT_EQ(line(others[1]), before);
    EXPECT_TRUE(standsOut(others[1]));
    EXPECT_FALSE(others[0]->_pActorVisBoat()->_pThreatens() || enemy->_pActorVisBoat()->_pThreatens());
}

TEST_F(MarkersTest, HealthRunsToItsValueAndTurnsRed) {
    TestSea::Run(1);
    HUDEntrantMarker& marker = MarkerOf(enemy);
    const auto bar = [&] { return Part(marker, "Health").Get<Slider>()->Value(); };
    const auto isRed = [&] { return Part(marker, "Health/Room/Fill/Ill").IsActive(); };
    EXPECT_EQ(bar(), 1);
    enemy->_pHealth(enemy->_pHealthMax() * 0.2f);
    TestSea::Run(0.3f);
    EXPECT_NEAR(bar(), 0.55f, 0.05f);
    EXPECT_FALSE(isRed());
    TestSea::Run(0.3f);
    EXPECT_NEAR(bar(), 0.2f, 0.02f);
    EXPECT_TRUE(isRed());
    EXPECT_FALSE(Part(marker, "Health/Room/Fill/Well").IsActive());
}

TEST_F(MarkersTest, InAMeleeThePlayersShipStaysInSight) {
    const auto isPale = [&] { return Part(MarkerOf(enemy), "Health").Get<CanvasGroup>()->Alpha() < 0.5f; };
    for (const auto& ship : {own, enemy}) ship->SetEnabled(false);
    enemy->Teleport({0.5f, 0, -4}, Quat());  // its bar lies across the other hull
    TestSea::Run(0.3f);
    EXPECT_TRUE(isPale());
    TestSea::Run(1);
    EXPECT_TRUE(MarkerOf(enemy)._pIsBelow());
    EXPECT_FALSE(isPale());
    for (const auto& ship : {own, enemy}) ship->_pHealth(ship->_pHealthMax() * 0.2f);
    TestSea::Run(1);
    const auto low = [&](const Ref<ActorLogicBoat>& ship) {
        return Part(MarkerOf(ship), "Health/Room/Fill/Ill").Get<Image>()->GetColour();
    };
    EXPECT_GT(low(own).g, low(enemy).g + 0.3f) << "one would take it for an enemy";
}

TEST_F(MarkersTest, WhatIsDoneToThePlayersShipIsNamed) {
    enemy->SetEnabled(false);  // it has tricks of its own
    const Label& name = *Part(MarkerOf(own), "Plight/Plate/Name").Get<Label>();
    const auto alpha = [&] { return Part(MarkerOf(own), "Plight").Get<CanvasGroup>()->Alpha(); };
    TestSea::Run(0.5f);
    EXPECT_EQ(alpha(), 0);
    EXPECT_FALSE(Part(MarkerOf(enemy), "Plight").IsActive());
    own->_pKnockbackPos(own->_pPosition() + Vec3{15, 0, 0}, eAbility::BLUNDERBUSS);
    TestSea::Run(0.3f);
    EXPECT_EQ(alpha(), 1);
    EXPECT_EQ(name.Text(),
              GameData::_pInstance()->GetAbilityDataByInternalId(eAbility::BLUNDERBUSS)->_pNameLocalised());
    TestSea::Run(3);
    EXPECT_EQ(alpha(), 0);
}

TEST_F(MarkersTest, WordsOfWhatIsDoneToThePlayerCoverNobodyElse) {
    for (const auto& ship : {own, enemy}) ship->SetEnabled(false);
    const Label& name = *Part(MarkerOf(own), "Plight/Plate/Name").Get<Label>();
    int read = 0, hidden = 0;
    for (float z = -22; z < -6; z += 2) {
        own->_pActorDataBoat()->SetFlagBoat(eBoatFlags::TAKEN_MEDICINE, false);
        enemy->Teleport({30, 0, 0}, Quat());
        TestSea::Run(2);
        own->_pActorDataBoat()->SetFlagBoat(eBoatFlags::TAKEN_MEDICINE, true);
        TestSea::Run(0.1f);
        EXPECT_NE(name.Text(), "") << "there is room";
        enemy->Teleport({0, 0, z}, Quat::About(Vec3::Up(), 90));
        TestSea::Run(0.1f);
        const Rect words = MarkerOf(own)._pWordsOfPlight(), hull = MarkerOf(enemy)._pHull();
        const bool isOnHull = words.Meets({hull.x, hull.y + hull.height / 3, hull.width, hull.height / 3});
        if (isOnHull) EXPECT_EQ(name.Text(), "") << z;
        ++(isOnHull ? hidden : read);
    }
    EXPECT_TRUE(read > 0 && hidden > 0);
}

TEST_F(MarkersTest, WhatIsAboutToStrikeIsNamedFirst) {
    enemy->SetEnabled(false);
    const Label& name = *Part(MarkerOf(own), "Plight/Plate/Name").Get<Label>();
    const SceneObject& next = Part(MarkerOf(own), "Plight/Plate/Next");
    const auto nameOf = [](eAbility trick) {
        return GameData::_pInstance()->GetAbilityDataByInternalId(trick)->_pNameLocalised();
    };
    own->_pActorDataBoat()->SetFlagBoat(eBoatFlags::TAKEN_MEDICINE, true);
    NetworkCannonBallSeeker::_OnMeteorAtPlayer();
    TestSea::Run(0.5f);
    EXPECT_EQ(name.Text(), nameOf(eAbility::METEOR_SHOWER));
    EXPECT_TRUE(next.IsActive());
    own->_pActorDataBoat()->SetFlagBoat(eBoatFlags::TAKEN_MEDICINE, false);
    own->TakeDamage(3, {}, Vec3::Up(), enemy->_pIdActor(), false, int(eDamageTypeProject::DISCO));
    TestSea::Run(0.5f);
    EXPECT_EQ(name.Text(), "Dancing!  3") << "who is held can't escape";
    EXPECT_TRUE(Part(MarkerOf(enemy), "Trick").IsActive()) << "it was his";
    TestSea::Run(1.9f);
    EXPECT_EQ(name.Text(), "1") << "the word has been read";
    EXPECT_FALSE(next.IsActive());
    TestSea::Run(1);
    EXPECT_FALSE(Part(MarkerOf(enemy), "Trick").IsActive());
}

TEST_F(MarkersTest, OnlyTheRingThatThreatensMostIsStrong) {
    const Ref<ActorLogicBoat> others[] = {enemy, sea.Launch({-5, 0, 5}, 0, Ship)};
    const auto throwBananas = [&](bool on) {
        for (const Ref<ActorLogicBoat>& other : others)
            other->_pActorDataBoat()->SetFlagBoat(eBoatFlags::BANANAGEDDON, on);
    };
    const auto ring = [](const Ref<ActorLogicBoat>& ship) {
        return ship->transform().FindChild("Menace/Ring")->Object().Get<CanvasGroup>()->Alpha();
    };
    for (const Ref<ActorLogicBoat>& other : others) other->SetEnabled(false);
    enemy->Teleport({8, 0, 8}, Quat());
    throwBananas(true);
    TestSea::Run(0.6f);
    EXPECT_FLOAT_EQ(ring(others[1]), 1);
    EXPECT_FLOAT_EQ(ring(enemy), Menace::QUIET);
    enemy->_pRotation(Quat::About(Vec3::Forward(), 30));
    TestSea::Run(0.02f);
    EXPECT_NEAR(std::abs(enemy->transform().FindChild("Menace/Ring")->Forward().y), 1, 0.001f)
        << "it lies on the water";
    throwBananas(false);
    TestSea::Run(0.3f);
    EXPECT_EQ(ring(others[1]) + ring(enemy), 0) << "what is over hides nobody";
}

TEST_F(MarkersTest, ASirenIsNamedInTimeToSailAway) {
    enemy->SetEnabled(false);
    const Ref<ActorLogicBoat> siren = sea.Launch({0, 0, 28}, 180, Ship, "Crew06_MadameSquall");
    const Label& name = *Part(MarkerOf(own), "Plight/Plate/Name").Get<Label>();
    const std::string scream =
        GameData::_pInstance()->GetAbilityDataByInternalId(eAbility::SIREN_SCREAM)->_pNameLocalised();
    double named = 0;
    for (const double end = Time::Now() + 60; !siren->HasAbilityTypeActive(eAbility::SIREN_SCREAM);) {
        ASSERT_LT(Time::Now(), end) << "it never screams";
        own->_pHealth(1000);
        TestSea::Run(0.02f);
        if (name.Text() != scream || Part(MarkerOf(own), "Plight").Get<CanvasGroup>()->Alpha() == 0) named = 0;
        else if (named == 0) named = Time::Now();
    }
    EXPECT_GT(Time::Now() - named, 1.2);
}

TEST_F(MarkersTest, WhereARingWarnsASirenScreamsAlsoAtWhoHasFled) {
    enemy->SetEnabled(false);
    const Ref<ActorLogicBoat> siren = sea.Launch({0, 0, 14}, 180, Ship, "Crew06_MadameSquall");
    const CanvasGroup& ring = *siren->transform().FindChild("Menace/Ring")->Object().Get<CanvasGroup>();
    const auto runUntil = [](float most, auto isSo) {
        for (const double end = Time::Now() + most; Time::Now() < end && !isSo();) TestSea::Run(0.02f);
        return isSo();
    };
    ASSERT_TRUE(runUntil(60, [&] { return ring.Alpha() > 0; }));
    own->Teleport({0, 0, -80}, Quat());
    own->_pHealth(1000);
    const float health = own->_pHealth();
    const double warned = Time::Now();
    EXPECT_TRUE(runUntil(3, [&] { return siren->HasAbilityTypeActive(eAbility::SIREN_SCREAM); }));
    const Ref<Ability> scream = GameData::_pInstance()->GetAbilityDataByInternalId(eAbility::SIREN_SCREAM);
    EXPECT_NEAR(Time::Now() - warned, scream->_pTimeToStrike(), 0.1);
    EXPECT_GT(ring.Alpha(), 0) << "he sees what he has escaped";
    TestSea::Run(0.5f);
    EXPECT_EQ(ring.Alpha(), 0);
    EXPECT_EQ(own->_pHealth(), health);
}

TEST_F(MarkersTest, TellWhatTheirShipCarriesUntilTheyAreReturned) {
    HUDEntrantMarker& marker = MarkerOf(enemy);
    ActorVisualBoat& ship = *enemy->_pActorVisBoat();
    const auto shows = [&](const char* prize) {
        return Part(marker, (std::string("Prizes/") + prize).c_str()).IsActiveSelf();
    };
    EXPECT_FALSE(shows("Chests") || shows("Coins") || shows("Crown") || shows("Skull") || shows("Flag"));
    ship._OnBoatChestNumberChange(3);
    ship._pActorMsgsBoat()->_pCoinSync(12);
    ship._OnHasSkullChanged(true);
    ship._OnHasFlagChanged(true);
    ship.SetCrownVisibility(true);
    ship._OnHasCurseChanged(true);
    EXPECT_TRUE(shows("Chests") && shows("Coins") && shows("Crown") && shows("Skull") && shows("Flag"));
    EXPECT_EQ(Part(marker, "Prizes/Chests/Number").Get<Label>()->Text(), "3");
    EXPECT_EQ(Part(marker, "Prizes/Coins/Number").Get<Label>()->Text(), "12");
    ship._OnBoatChestNumberChange(0);
    EXPECT_FALSE(shows("Chests"));

    hud->markers->ReturnMarker(enemy->_pIdActor());
    EXPECT_FALSE(shows("Coins") || shows("Crown") || shows("Skull") || shows("Flag"));
    EXPECT_TRUE(ship._OnBoatChestNumberChange.IsEmpty() && ship._OnHasFlagChanged.IsEmpty() &&
                ship._OnHasSkullChanged.IsEmpty() && ship._OnHasCurseChanged.IsEmpty() &&
                ship._OnSetCrownVisibilityChanged.IsEmpty() && ship._pActorMsgsBoat()->_pOnCoinSyncChanged.IsEmpty());
}

TEST_F(MarkersTest, ADivingShipIsSeenByItsPlayerOnly) {
    for (const auto& ship : {own, enemy}) {
        ship->SetEnabled(false);  // it would come up at once
        ship->_pActorDataBoat()->SetFlagBoat(eBoatFlags::DIVING, true);
    }
    EXPECT_EQ(MarkerOf(enemy)._pTargetAlpha(), 0);
    TestSea::Run(0.25f);
    EXPECT_NEAR(Alpha(MarkerOf(enemy)), 0.5f, 0.05f);
    TestSea::Run(0.3f);
    EXPECT_EQ(Alpha(MarkerOf(enemy)), 0);
    EXPECT_EQ(Alpha(MarkerOf(own)), 1);
}

TEST_F(MarkersTest, EachShipAfloatHasOne) {
    EXPECT_EQ(Active(), 2u);
    hud->markers->AssignMarker(enemy->_pActorVisBoat());
    hud->markers->AssignMarker(nullptr);
    EXPECT_EQ(Active(), 2u);
    // Nobody told the manager.
    hud->markers->ReturnMarker(own->_pIdActor());
    enemy->_pHealth(0);
    enemy->OnDeath(true, 0, -1);
    TestSea::Run(1.1f);
    EXPECT_EQ(Active(), 1u);
    EXPECT_EQ(MarkerOf(own)._pTarget(), own->_pActorVisBoat());
    hud->markers->ReturnAllMarkers();
    EXPECT_EQ(Active(), 0u);
}

TEST_F(MarkersTest, MoreShipsThanSeats) {
    Messages messages;
    for (int i = 0; i < 14; ++i) EXPECT_TRUE(hud->markers->GetMarkerFromPool());
    EXPECT_THAT(messages.problems, testing::IsEmpty());
    EXPECT_TRUE(hud->markers->GetMarkerFromPool());
    EXPECT_THAT(messages.problems,
                testing::ElementsAre("EntrantMarkerManager.GetMarkerFromPool() - Pool is empty - instantiating one "
                                     "new marker..."));
}

TEST_F(MarkersTest, ThoseOfAMatchThatWasLeftServeTheNext) {
    Messages messages;
    hud->markers->ReturnAllMarkers();
    for (int i = 0; i < 16; ++i) hud->markers->GetMarkerFromPool();  // their ships are gone
    hud->markers->AssignMarker(own->_pActorVisBoat());
    EXPECT_EQ(MarkerOf(own)._pTarget(), own->_pActorVisBoat());
    EXPECT_THAT(messages.problems, testing::IsEmpty());
}

// ---- teams ----

struct TeamMarkersTest : MarkersTest, testing::WithParamInterface<const char*> {
    TeamMarkersTest() : MarkersTest(GetParam()) {}
};
INSTANTIATE_TEST_SUITE_P(Games, TeamMarkersTest, testing::Values("Rules/Curse", "FLAGS", "NONE"));

TEST_P(TeamMarkersTest, NamesHaveTheColourOfTheirTeam) {
    const std::string game = GetParam();
    if (game == "FLAGS") sea.Rules().Data()._pIsTeamGame = true;
    const GameData& data = *GameData::_pInstance();
    for (const int team : {0, 1}) {
        enemy->_pActorDataBoat()->_pUserData()->SetTeam(team);
        hud->markers->ReturnMarker(enemy->_pIdActor());
        hud->markers->AssignMarker(enemy->_pActorVisBoat());
        const HUDEntrantMarker& marker = MarkerOf(enemy);
        const Colour colour = Part(marker, "Name").Get<Label>()->GetColour();
        const bool hasIcon = Part(marker, "Team/Red").IsActive() || Part(marker, "Team/Blue").IsActive();
        if (game == "Rules/Curse") {
            const auto& cursed = team ? data._pTeamDataCurseMode_Zorived() : data._pTeamDataCurseMode_Zombies();
            EXPECT_EQ(colour, cursed._color);
            EXPECT_FALSE(hasIcon);
        } else if (game == "FLAGS") {
            EXPECT_EQ(colour, data.GetTeamData(eTeamId(team))._color);
            EXPECT_EQ(colour.r > colour.b, team == 0) << "red and blue as the icons have them";
            EXPECT_EQ(Part(marker, "Team/Red").IsActive(), team == 0);
            EXPECT_EQ(Part(marker, "Team/Blue").IsActive(), team == 1);
            enemy->_pActorVisBoat()->_OnHasFlagChanged(true);
            EXPECT_EQ(Part(marker, "Prizes/Flag/Blue").IsActive(), team == 0) << "that of the others";
        } else EXPECT_FALSE(hasIcon);
    }
}

}  // namespace
