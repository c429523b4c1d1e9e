// Whatever comes between, at whatever step of a lesson: nobody is stuck, and nobody hears a lesson twice.
#include "Hand.h"
#include "InProcess.h"
#include "TestSaves.h"
#include "match/ControllerNetworkGame.h"
#include "platform/streaming/MoodySdk.h"
#include "presentation/screens/ScreenConnectionLostPopup.h"
#include "presentation/screens/UIInputBlocker.h"
#include "progression/ControllerLoadout.h"
#include "progression/GameData.h"
#include "progression/Moments.h"
#include "progression/Ship.h"
#include "runtime/core/Application.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "tutorial/TestPupil.h"
#include "ui/frontend/ScreenLayerCharacterPopup.h"
#include "ui/frontend/ScreenLayerFrontEndCommon.h"
#include "ui/frontend/ScreenLayerLoadoutObjectInfo.h"
#include "ui/frontend/ScreenLayerTutorialFinger.h"
#include "ui/frontend/ScreenLoadoutSelect.h"
#include "ui/frontend/ScreenTitleLogin.h"
#include "ui/hud/ScreenResultsSeaBattle.h"

#include <gtest/gtest.h>

namespace {

using eModule = ControllerModularFTUE::eModularFtueIds;
using Interrupt = std::function<void()>;

// Disturbs a newcomer's game at numbered steps of its lessons and checks that he still gets into a
// real battle, with nothing left blocked and no lesson completed twice. InterruptedLesson counts
// the steps and sets off the disturbance; TryAllSteps repeats a whole game in a process of its own
// for one step after another. The later tests play single scenes in this process instead. Steps
// are counted from 1, which leaves 0 free to mean all of them, while -1 matches none.
constexpr int EACH_STEP = 0;

// A game that is begun, or gone on with.
class InterruptedLesson {
public:
    InterruptedLesson() {
        // Both handlers are in place before the game starts, or the first steps would be missed
        // and all later numbers would shift.
        Log::OnMessage.Add(_heeds);
        ControllerModularFTUE::_onCurrentFtueComplete.Add(_notes);
        Game::Start();
    }

    // At that step, counted from the first one of all. Whether he gets into a real battle all the same, and in peace.
    bool LeadsToSea(int at, const Interrupt& interrupt) {
        const bool isThere = _pupil.Learn(400, [&] {
            const int steps = _steps + int(_told.size());
            // The exchange makes a step count once. With 4 seen and 5 counted it gives back 4, and
            // the interrupt runs if 5 or each step was asked for; at the next call it gives back 5
            // and nothing happens. The new number is stored before the interrupt runs, which may
            // play the game on by itself.
            if (std::exchange(_seen, steps) != steps && (at == EACH_STEP || at == steps)) interrupt();
            return Pupil::IsInRealBattle();
        });
        const GameData& data = *GameData::_pInstance();
        // The checks stop at the first one that fails, so the output names one problem, and the
        // later ones are not looked at.
        return Check(isThere, "he is stuck") && Check(!data._noMove && !data._noAttack, "the others are tied up") &&
               Check(!TovakEngine::UIInputBlocker::_pIsInputBlocked(), "no tap counts") &&
               Check(ControllerLoadout::_pShip()->GetIsObjectAvailable(), "his ship is not his") &&
               Check(std::ranges::all_of(_told, [](const auto& told) { return told.second == 1; }), "told twice");
    }
    // Tells TryAllSteps whether the game was long enough for that step to come at all.
    bool HasReached(int step) const { return _seen >= step; }

private:
    static bool Check(bool isRight, const char* problem) {
        if (!isRight) std::cout << problem << " " << Pupil::WhereHeIs() << "\n";
        return isRight;
    }

    int _steps = 0, _seen = 0;
    std::map<eModule, int> _told;
    // Rests on the wording of the log: if these lines began otherwise, only completed lessons
    // would still be counted as steps.
    Event<const std::string&, const std::string&, Log::Kind>::Handler _heeds =
        [this](const std::string& text, const std::string&, Log::Kind) { _steps += text.starts_with("Next step"); };
    Event<eModule>::Handler _notes = [this](eModule module) { ++_told[module]; };
    Pupil _pupil{0.1f};
};

// Until one of them has come too late: all steps have been tried.
void TryAllSteps(const char* name, const std::function<bool(int step, InterruptedLesson& lesson)>& isRight) {
    // The child answers with 0 when the step went well and with 2 when the game ended before
    // reaching it. Anything else is a failure and ends the loop as well.
    constexpr int AllTried = 2;
    int status = 0, step = 0;
    // The variable holds the steps that have passed, and the child tries the one after. If a game
    // has 40 steps, the children for 1 to 40 answer 0, and the next one sees only 40 and answers
    // 2, which leaves 40 here.
    while (status == 0) {
        // Made anew for each round, so that no child begins with what an earlier one has learnt.
        const TestSaves saves{TestSaves::Newcomer()};
        status = WEXITSTATUS(InProcess([&] {
            // Nothing deletes it; the process ends soon after, and its memory goes with it.
            InterruptedLesson& lesson = *new InterruptedLesson;
            const bool wasRight = isRight(step + 1, lesson);
            // Success is asked for first: a pupil who got stuck early has not reached the step
            // either, and must not pass for the end of the row.
            if (wasRight && !lesson.HasReached(step + 1)) _exit(AllTried);
            return wasRight;
        }));
        if (status == 0) ++step;
    }
    EXPECT_EQ(status, AllTried) << name << " at step " << step + 1;
    // Guards against a row that ends too soon, as it would if steps were no longer counted.
    EXPECT_GT(step, 30);
}

TEST(InterruptedLessonsTest, GoOnWhateverComesBetweenAtEachStep) {
    const std::pair<const char*, Interrupt> cases[] = {{"a step back", &Hand::GoBack},
                                                       {"a tap somewhere",
                                                        [] {
                                                            Input::InjectTap({200, 500});
                                                        }},
                                                       {"a pause", [] {
                                                            Application::SetPaused(true);
                                                            Game::RunFor(0.5f);
                                                            Application::SetPaused(false);
                                                        }}};
    for (const auto& [name, interrupt] : cases) {
        const TestSaves saves{TestSaves::Newcomer()};
        // Each kind of disturbance gets one game in its own process and strikes at every change of
        // the step count. A result of true comes back as status 0.
        EXPECT_EQ(InProcess([&] { return (new InterruptedLesson)->LeadsToSea(EACH_STEP, interrupt); }), 0) << name;
    }
}

TEST(InterruptedLessonsTest, GoOnAfterTheLineWasLostAtAnyStep) {
    TryAllSteps("the line", [](int step, InterruptedLesson& lesson) {
        return lesson.LeadsToSea(
            step, [] { ScreenConnectionLostPopup::Tell(ScreenConnectionLostPopup::KEY_ON_CONNECTION_LOST, nullptr); });
    });
}

// What had begun counts as learnt.
TEST(InterruptedLessonsTest, GoOnAfterTheProgramHasEndedAtAnyStep) {
    TryAllSteps("the program", [](int step, InterruptedLesson& lesson) {
        return lesson.LeadsToSea(step, [] {
            // Asked before the game is stopped, because the process that follows has to show that
            // this very lesson counts as completed.
            const eModule module = ControllerModularFTUE::_pInstance()->_pCurrentFtue();
            Game::Stop();
            // A second process takes the place of the program started anew: it finds the saves
            // this one leaves behind and plays on without any interruption.
            const int status = InProcess([module] {
                InterruptedLesson& next = *new InterruptedLesson;
                return next.LeadsToSea(-1, nullptr) &&
                       (module == eModule::NONE || ControllerModularFTUE::_pInstance()->HasCompletedFtue(module));
            });
            // Leaves from the middle of learning, since the game under this lesson is gone. The
            // status is turned into 0 or 1 because an exit code keeps only its lowest eight bits:
            // a wait status of 256, which is a child's exit with 1, would otherwise arrive as 0
            // and pass for success.
            _exit(status == 0 ? 0 : 1);
        });
    });
}

TEST(InterruptedLessonsTest, GoOnWhateverCardsHeLooksAt) {
    const TestSaves saves{TestSaves::Newcomer()};
    const auto knows = [](eModule module) { return ControllerModularFTUE::_pInstance()->HasCompletedFtue(module); };
    Game::Start();
    Pupil pupil;
    ASSERT_TRUE(pupil.Learn(400, [&] { return knows(eModule::MODFTUE_UPGRADE); })) << Pupil::WhereHeIs();
    ScreenLoadoutSelect& cards = *ScreenLoadoutSelect::_pInstance();
    cards.OnLoadoutTabClicked_Ship();  // before the lesson asks for it
    // The finger has to be on the card the lesson wants before another one is tapped, or this
    // would not be a detour from it.
    ASSERT_TRUE(pupil.Learn(60, [&] {
        const auto card = cards.FindLoadoutCard("Ship01_Huntmaster");
        return card && ScreenLayerTutorialFinger::_pInstance()->_pIsAt(card->transform());
    })) << Pupil::WhereHeIs();
    Hand::Tap(*cards.FindLoadoutCard("Ship00_DeadReconing"));  // which he cannot upgrade
    ASSERT_TRUE(Hand::WaitFor<ScreenLayerLoadoutObjectInfo>());
    // With the wrong card's window open, the lesson must still bring him back and be completed.
    EXPECT_TRUE(pupil.Learn(60, [&] { return knows(eModule::MODFTUE_SHIP_UPGRADE); })) << Pupil::WhereHeIs();
    Game::Stop();
}

// Nor does what he has not heard yet count as learnt.
TEST(InterruptedLessonsTest, WhoeverLeavesTheFreeSeaHearsNoMoreOfItInPort) {
    const TestSaves saves{TestSaves::WhoKnows("MODFTUE_BR,MODFTUE_HOME,MODFTUE_TROPHY,MODFTUE_PLAY_BR")};
    const auto isSpeaking = [] { return ScreenLayerCharacterPopup::_pInstance()->_pIsSpeaking(); };
    Game::Start();
    // He knows all that comes before free sailing, so the first voice heard there belongs to its
    // own lessons.
    ASSERT_TRUE(Hand::GoHome() && Hand::Tap("FreeSail") && Hand::Wait(30, isSpeaking));
    Game::RunFor(1);
    // He leaves while somebody is still speaking, so the rest of the talk is pending when he gets
    // to port.
    ScreenLayerFrontEndCommon::LeaveGame();
    ASSERT_TRUE(Hand::GoOn({"Continue"}, 20, [] { return Hand::IsUp<ScreenPlayerHome>(); }));
    EXPECT_FALSE(Hand::Wait(3, isSpeaking));
    EXPECT_FALSE(ControllerModularFTUE::_pInstance()->HasCompletedFtue(eModule::MODFTUE_FREESAIL_MINI_MAP));
    Game::Stop();
}

TEST(InterruptedLessonsTest, NobodyIsToldToLookAtAChestThatHasLeftTheMap) {
    const TestSaves saves{
        TestSaves::WhoKnows("MODFTUE_BR,MODFTUE_HOME,MODFTUE_TROPHY,MODFTUE_PLAY_BR,MODFTUE_FREESAIL_WELCOME")};
    const auto isSpeaking = [] { return ScreenLayerCharacterPopup::_pInstance()->_pIsSpeaking(); };
    Game::Start();
    ASSERT_TRUE(Hand::GoHome() && Hand::Tap("FreeSail") &&
                Hand::Wait(30, [] { return ControllerNetworkGame::_pGamePlayActive(); }));
    // This talk only keeps the popup busy, so that the lesson about the chest, called for next,
    // cannot be told at once.
    ScreenLayerCharacterPopup::ShowCharacter("FTUE_BUBBLE_BEARD", eCharacterPosition::BETWEEN,
                                             {{ePopupCharacter::BUBBLE_BEARD, "FTUE_MSG_10"}});
    Game::RunFor(0.2f);
    Moments::_OnChestIslandShown();
    ActorDataBoat::FindLocalPlayerBoat()->Teleport({-60, 0, -60}, Vec3::Forward());  // far from all chests
    Game::RunFor(2);
    // With the popup free again, the waiting lesson could have its turn; the silence shows that it
    // was dropped once the ship was far from the chests.
    ScreenLayerCharacterPopup::_pInstance()->CloseScreen(true);
    EXPECT_FALSE(Hand::Wait(2, isSpeaking));
    Game::Stop();
}

TEST(InterruptedLessonsTest, TheEndOfABattleEndsWhatIsSaidAtSea) {
    const TestSaves saves{TestSaves::WhoKnows("MODFTUE_BR,MODFTUE_HOME,MODFTUE_TROPHY,MODFTUE_PLAY_BR")};
    const auto isSpeaking = [] { return ScreenLayerCharacterPopup::_pInstance()->_pIsSpeaking(); };
    Game::Start();
    ASSERT_TRUE(Hand::GoHome() && Hand::Tap("Battle") && Hand::Wait(30, isSpeaking));
    // The battle is ended while a text is still open, which is the case to be tested.
    ControllerNetworkGame::_pInstance()->SimulateEnding();
    ASSERT_TRUE(Hand::WaitFor<ScreenResultsSeaBattle>(20));
    EXPECT_FALSE(isSpeaking()) << "it would hide the title";
    Game::Stop();
}

TEST(InterruptedLessonsTest, WhoeverTakesOverDuringTheFirstBattleHasHisOwn) {
    const TestSaves saves{TestSaves::Newcomer()};
    MoodySdk::Use();
    Game::Start();
    Pupil pupil;
    ASSERT_TRUE(pupil.Learn(60, &Pupil::IsInBattle));
    MoodySdk::Play("another");
    // Both are waited for: with the old battle still there, the next condition could be met by it
    // and not by the new player's own.
    ASSERT_TRUE(Hand::Wait(20, [] { return Hand::IsUp<ScreenTitleLogin>() && !ControllerNetworkGame::_pExists(); }));
    EXPECT_TRUE(pupil.Learn(60, &Pupil::IsInBattle)) << Pupil::WhereHeIs();
    Game::RunFor(0.1f);
    // The other player must be in the first lesson himself and not go on where the one before him
    // was.
    EXPECT_EQ(ControllerModularFTUE::_pInstance()->_pCurrentFtue(), eModule::MODFTUE_BR);
    Game::Stop();
}

}  // namespace
