// In the thick of a fight the player sees his ship, and who fires at it.
#include <gtest/gtest.h>

#include "Hand.h"
#include "TestSaves.h"
#include "presentation/screens/ScreenFacade.h"
#include "runtime/core/Random.h"
#include "ui/play/TestBeginner.h"
#include "ui/play/TestSight.h"

namespace {

TEST(SightTest, NothingHidesTheFight) {
    TestSaves saves;
    Game::Start();
    // A fixed seed keeps the chances in the fights the same from run to run, so the shares
    // measured below can be compared.
    Random::Seed(1);
    ASSERT_TRUE(Hand::GoHome());
    {
        // The inner block ends the lives of both helpers before Game::Stop, while the game they
        // look at still exists.
        Sight sight;
        Beginner beginner;
        const auto fight = [&] {
            beginner.Play();
            sight.Look();
            Game::Step(1 / 30.f);
        };
        // Steps of three visit all ten arenas before one repeats: 0, 3, 6, 9, 2, 5, 8, 1, 4, 7. It
        // ends after 300 seconds of sight or 30 battles.
        for (int battle = 0; sight._pSeconds() < 300 && battle < 30; ++battle) {
            Beginner::MoveTo(battle * 3 % 10);
            ASSERT_TRUE(Hand::GoOn({"Continue", "Battle", "Back"}, 90, &Beginner::IsAtHelm))
                << "battle " << battle << ", at " << Facades<ScreenFacade>::Instance()->_pCurrentLocation();
            while (Beginner::IsAtHelm()) fight();
            // One more frame with the helm lost makes Play lift the finger, which would otherwise
            // stay on the screen.
            fight();  // he lets go
        }
        EXPECT_GE(sight._pSeconds(), 300);
        EXPECT_LT(sight._pOwnUnderText(), 0.01f) << sight.Tell();
        EXPECT_LT(sight._pOpponentsUnderButtons(), 0.01f) << sight.Tell();
        EXPECT_LT(sight._pOpponentsUnderMap(), 0.01f) << sight.Tell();
        EXPECT_LT(sight._pAttackersOffScreen(), 0.01f) << sight.Tell();
    }
    Game::Stop();
}

}  // namespace
