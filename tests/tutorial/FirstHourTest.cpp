// The first hour of a stranger, by fingers that know only what the screen points at.
#include <random>

#include "Hand.h"
#include "Messages.h"
#include "TestSaves.h"
#include "actors/ActorMessagesBase.h"
#include "islands/ControllerIslandHop.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "match/ControllerNetworkGame.h"
#include "match/FreeSailTreasureIsland.h"
#include "presentation/screens/ScreenFacade.h"
#include "presentation/screens/UIInputBlocker.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/GameData.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/pickups/PickupBoat.h"
#include "tutorial/TestPupil.h"
#include "ui/frontend/ScreenLayerCharacterPopup.h"
#include "ui/frontend/ScreenLootCollected.h"
#include "ui/play/TestLandsman.h"

namespace {

using eModule = ControllerModularFTUE::eModularFtueIds;

// Plays a newcomer's first hour from the title to the end of free sailing and judges it by the
// lessons the tutorial counts as completed. The parts of the fixture run in one fixed order within
// one test, since each begins on the screen where the one before ended. The Pupil acts until a
// condition holds or the time is up; at sea a Landsman and a Beginner steer as well. A second test
// disturbs the Pupil with random taps and steps back, and asks only that he still gets into a real
// battle.
ControllerModularFTUE& Tutorial() { return *ControllerModularFTUE::_pInstance(); }
bool Knows(eModule module) { return Tutorial().HasCompletedFtue(module); }

struct FirstHourTest : testing::Test {
    explicit FirstHourTest(const TestSaves::Progress& progress) : saves(progress) { Game::Start(); }
    FirstHourTest() : saves(TestSaves::Newcomer()) { Game::Start(); }
    ~FirstHourTest() override { Game::Stop(); }

    // From the title on.
    void LearnToFight() {
        ASSERT_TRUE(pupil.Learn(60, &Pupil::IsInBattle)) << Pupil::WhereHeIs();
        const double begin = Time::Now();
        // No foe at all counts as beaten too, so the wait also ends if the sunk ship is out of use
        // before anybody sees it dead.
        ASSERT_TRUE(pupil.Learn(180, [] { return !Foe() || Foe()->_pIsDead(); })) << Pupil::WhereHeIs();
        std::cout << "sunk after " << Time::Now() - begin << " s\n";
        ASSERT_TRUE(pupil.Learn(60, [] { return Hand::IsUp<ScreenPlayerHome>(); })) << Pupil::WhereHeIs();
        EXPECT_GE(ControllerPlayerProfile::_pTrophyCount(), 30) << "he has won";
        EXPECT_FALSE(GameData::_pInstance()->_noMove || GameData::_pInstance()->_noAttack);
    }
    // The first ship in the list that is in use and not the player's, which need not be the
    // nearest. With none there it gives null.
    static ActorLogicBoat* Foe() {
        for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats())
            if (ship->_pIsInUse() && !ship->_pIsPlayer()) return ship.Get();
        return nullptr;
    }
    void LearnAboutThePort() {
        for (const eModule module : {eModule::MODFTUE_BR, eModule::MODFTUE_HOME, eModule::MODFTUE_TROPHY,
                                     eModule::MODFTUE_UPGRADE, eModule::MODFTUE_SHIP_UPGRADE, eModule::MODFTUE_PLAY_BR})
            ASSERT_TRUE(pupil.Learn(60, [&] { return Knows(module); })) << ToText(module) << Pupil::WhereHeIs();
        // A completed lesson does not prove that anything was bought, so the levels themselves are
        // looked up.
        for (const char* id : {"Crew08_Sparky", "Ship01_Huntmaster"}) EXPECT_EQ(LevelOf(id), 2) << id;
    }
    static int LevelOf(const char* id) { return ControllerPlayerProfile::_pInstance()->GetLoadoutObjectLevel(id); }
    // He is soon sunk, and knows where to go on.
    void FightARealBattle() {
        ASSERT_TRUE(pupil.Learn(60, &Pupil::IsInRealBattle)) << Pupil::WhereHeIs();
        ASSERT_TRUE(pupil.Learn(20, [] { return Knows(eModule::MODFTUE_BR_POWERUP); })) << Pupil::WhereHeIs();
        ASSERT_TRUE(pupil.Learn(10, [] { return !Hand::IsUp<ScreenLayerCharacterPopup>(); }));
        // Nobody waits for an enemy to do it: the death message is sent by hand through his own
        // ship, once no text is open. From there the usual buttons must lead him home.
        ActorDataBoat::FindLocalPlayerBoat()->_pActorMessages()->MessageSend_AllInstances_OnDeath(-1);
        ASSERT_TRUE(Hand::GoOn({"Continue", "Back"}, 60, [] { return Hand::IsUp<ScreenPlayerHome>(); }))
            << Pupil::WhereHeIs();
    }
    bool SinksAndFishes();
    void SailFreely();
    void LeaveTheFreeSea() {
        ASSERT_TRUE(Hand::Tap("Leave") &&
                    Hand::GoOn({"Yes", "Continue", "Back"}, 60, [] { return Hand::IsUp<ScreenPlayerHome>(); }));
        ASSERT_TRUE(pupil.Learn(60, [] { return Knows(eModule::MODFTUE_FREESAIL_FINISH); })) << Pupil::WhereHeIs();
    }

    // All members are built before the constructor's body starts the game, so the game finds these
    // saves. They are also destroyed only after the destructor's body has stopped it.
    TestSaves saves;
    Messages messages;
    Pupil pupil;
    Beginner captain;  // when he sails freely
};

// Whoever comes near him has chests, leaks, and is aboard, or nothing could hurt the ship.
bool FirstHourTest::SinksAndFishes() {
    // SailFreely calls this over and over until both lessons are known. A chest worth fetching
    // comes first and ends the call; only without one are the ships nearby made easy prey and the
    // captain left to fight.
    const Vec3 place = Landsman::Ship()._pPosition();
    for (const PickupBoatChest* const chest : SceneObject::FindAll<PickupBoatChest>()) {
        const Vec3 way = chest->transform().Position() - place;
        // He would sail round and round what lies abeam and near.
        const bool isMissed = way.Length() < 12 && Dot(Landsman::Ship()._pForward(), way.Normalised()) < 0.7f;
        if (!chest->_pCanBeTaken() || way.Length() > 30 || isMissed) continue;
        captain.Steer({way.x, way.z});
        return Knows(eModule::MODFTUE_FREESAIL_SINK_ENEMY) && Knows(eModule::MODFTUE_FREESAIL_COLLECT_LOOT);
    }
    for (const ActorBoatInRange& near :
         ActorDataBoat::GetAllBoatsWithinRange(place, 15, true, {Landsman::Ship()._pIdActor()})) {
        ActorLogicBoat& ship = *near._actorLogicBoat;
        if (ship._pActorDataBoat()->CheckFlagBoat(eBoatFlags::DOCKED_WITH_ISLAND))
            ship._pActorVisBoat()->RecallIslandHopper(false);
        // Taking the smaller value means that repeated calls never heal anyone: a ship with 80
        // drops to 10, and one with 4 keeps its 4.
        if (ship._pIsAlive()) ship._pHealth(std::min(ship._pHealth(), 10.f));
        // Only a ship without chests is given any, so the many calls do not pile them up.
        if (ship._pIsAlive() && ship._pNumChests() == 0) ship.PickupDummyChests(2);
    }
    captain.Play();
    return Knows(eModule::MODFTUE_FREESAIL_SINK_ENEMY) && Knows(eModule::MODFTUE_FREESAIL_COLLECT_LOOT);
}

// What comes about at some time is helped on a little; the steering, docking, running and firing is his.
void FirstHourTest::SailFreely() {
    // This runs for each step the Landsman takes. While a text is open it keeps stepping the game
    // and lets the pupil answer, so the Landsman gets no turn until the talk is over. Filling up
    // the health at the helm keeps the ship from being sunk on this long voyage.
    Landsman player([this] {
        do {
            if (Hand::IsUp<ScreenLayerCharacterPopup>()) pupil.Act();
            if (Beginner::IsAtHelm()) Landsman::Ship()._pHealth(Landsman::Ship()._pHealthMax());
            Game::Step();
        } while (Hand::IsUp<ScreenLayerCharacterPopup>());
    });
    const auto learns = [&](eModule module, float seconds = 20) {
        return player.Until(seconds, [&] { return Knows(module); });
    };
    ASSERT_TRUE(Hand::Tap("FreeSail") && Hand::Wait(20, &Landsman::IsAtHelm));
    ASSERT_TRUE(learns(eModule::MODFTUE_FREESAIL_WELCOME));

    const SceneObject& rock = *SceneObject::FindByName("LookoutRock0");
    GameData::_pInstance()->_noMove = true;  // or others might be quicker
    const Vec3 place = rock.transform().Position();
    // Ships within 50 of the rock are sent to the opposite point across the origin, so one at (60,
    // 0, 20) ends at (-60, 0, -20). Their hoppers are called back first, or they would be left
    // behind on the rock.
    for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats()) {
        if (ship.Get() == &Landsman::Ship() || Distance(ship->_pPosition(), place) > 50) continue;
        ship->_pActorVisBoat()->_pActorHopper()->RecallToShip(false);
        ship->Teleport(-ship->_pPosition(), ship->_pForward());
    }
    // The chest comes in its own time, so he sets out only when it is there to be fetched.
    ASSERT_TRUE(player.Until(200, [&] { return rock.Get<ControllerIslandHop>()->_pHasTreasureChest(); }));
    ASSERT_TRUE(player.SailAndFetch("LookoutRock", rock));
    EXPECT_TRUE(Knows(eModule::MODFTUE_FREESAIL_DOCK_TREASURE));
    EXPECT_TRUE(Knows(eModule::MODFTUE_FREESAIL_MINI_MAP)) << "the chest was on the map";
    ASSERT_TRUE(learns(eModule::MODFTUE_FREESAIL_CHEST_ISLAND_COLLECT) && player.GoAboard());

    // The foe lies 12 away along z and heads along x, so its side is turned to him.
    Foe()->Teleport(Landsman::Ship()._pPosition() + Vec3{0, 0, -12}, Vec3::Right());
    ASSERT_TRUE(learns(eModule::MODFTUE_FREESAIL_ATTACKED));
    ASSERT_TRUE(player.Until(200, [&] { return SinksAndFishes(); }));
    // The player steers from here on, so the captain has to give up the helm first.
    captain.LetGo();

    const Vec3 shop = SceneObject::FindByName("Shop0")->transform().Position();
    // He starts 40 short of the shop and heading straight for it, which leaves him a short voyage
    // without a turn.
    Landsman::Ship().Teleport(shop + Vec3{0, 0, -40}, Vec3::Forward());
    ASSERT_TRUE(player.SailTo(shop, 9, 60) && learns(eModule::MODFTUE_FREESAIL_SHOP));

    const Ref<FreeSailTreasureIsland> island = ControllerNetworkGame::_pInstance()->_pTreasureIsland();
    // A rise that has already happened would leave the next wait with nothing to see, so the
    // island is sent down to come up again.
    if (island->_pHasRisen())
        ControllerNetworkGame::_pInstance()->TriggerSinkIsland();  // while he heard of other things
    ASSERT_TRUE(learns(eModule::MODFTUE_FREESAIL_ISLAND_RISE, 200));
    // Both are needed: the island may be up while he is still being told about it and cannot
    // steer.
    ASSERT_TRUE(player.Until(60, [&] { return island->_pHasRisen() && Landsman::IsAtHelm(); }));
    ASSERT_TRUE(player.SailAndFetch("AnchorIsle", island->Object()));
    EXPECT_TRUE(Knows(eModule::MODFTUE_FREESAIL_ISLAND_RUN));
    ASSERT_TRUE(learns(eModule::MODFTUE_FREESAIL_ISLAND_WIN) && player.Until(30, &Landsman::IsAtHelm));
}

TEST_F(FirstHourTest, LeadsFromTheFirstTapToTheLastLesson) {
    std::map<eModule, int> told;
    // Counts each completion, because the saved progress looks the same whether a lesson was
    // completed once or twice.
    const Event<eModule>::Handler handler = [&](eModule module) { ++told[module]; };
    ControllerModularFTUE::_onCurrentFtueComplete.Add(handler);
    // A failed assertion leaves only the part it stands in. Without the check around the call, the
    // next part would start from the wrong screen and fail for no reason of its own.
    for (void (FirstHourTest::*const part)() :
         {&FirstHourTest::LearnToFight, &FirstHourTest::LearnAboutThePort, &FirstHourTest::FightARealBattle,
          &FirstHourTest::SailFreely, &FirstHourTest::LeaveTheFreeSea})
        ASSERT_NO_FATAL_FAILURE((this->*part)());
    ControllerModularFTUE::_onCurrentFtueComplete.Remove(handler);
    EXPECT_TRUE(Tutorial()._pHasCompletedAllFtues());
    for (const auto& [module, times] : told) EXPECT_EQ(times, 1) << ToText(module);
    EXPECT_THAT(messages.problems, testing::IsEmpty());
}

// Whatever else he taps, and however often he goes back.
struct ClumsyFingersTest : FirstHourTest, testing::WithParamInterface<int> {};

TEST_P(ClumsyFingersTest, FindTheirWayAllTheSame) {
    // The same seed gives the same row of random numbers, so a failing case can be run again by
    // its parameter.
    std::mt19937 source(static_cast<uint32_t>(GetParam()));
    const auto chance = [&](float from, float to) { return std::uniform_real_distribution<float>(from, to)(source); };
    double nextSlip = 0;
    ASSERT_TRUE(pupil.Learn(400, [&] {
        if (!Facades<ScreenFacade>::Instance()) {  // a finger has ended the game
            Game::Stop();
            Game::Start();
            // A time left over from the game before must not hold back the first slip in the new
            // one.
            nextSlip = 0;
        }
        // Between slips the pupil plays on undisturbed. After a slip at 10 seconds with a pause of
        // 3, the next comes no earlier than 13. About three in ten are steps back, the others taps
        // anywhere on the screen.
        if (Time::Now() < nextSlip) return Pupil::IsInRealBattle();
        nextSlip = Time::Now() + chance(1, 5);
        if (chance(0, 1) < 0.3) Hand::GoBack();
        else Input::InjectTap({chance(0, 1) * float(Screen::Width()), chance(0, 1) * float(Screen::Height())});
        return Pupil::IsInRealBattle();
    })) << Pupil::WhereHeIs();
    // Lessons tie up the other ships and block taps for a while; however he got here, none of that
    // may be left over.
    EXPECT_FALSE(GameData::_pInstance()->_noMove || GameData::_pInstance()->_noAttack);
    EXPECT_FALSE(TovakEngine::UIInputBlocker::_pIsInputBlocked());
}
// The end of the range is not included, so the seeds are 1, 2, 3 and 4.
INSTANTIATE_TEST_SUITE_P(Seeds, ClumsyFingersTest, testing::Range(1, 5));

}  // namespace
