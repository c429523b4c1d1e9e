/*
 * Starts the whole game in an arena scene and steps it until a battle with a local player and crew
 * is under way.
 */
#include "match/OwnRoom.h"

#include "Messages.h"
#include "TestSaves.h"
#include "match/ControllerNetworkGame.h"
#include "net/ControllerNetworkUsers.h"
#include "progression/eLoadOutObject.h"

namespace {

TEST(OwnRoomTest, AGameThatBeginsInASeaIsABattle) {
    TestSaves saves;
    Messages messages;
    Game::Start("Sea_Arena_Tropical_TropicalSands");
    // Ends as soon as play is active; 60 * 40 = 2400 steps are the limit, so a match that never
    // begins fails instead of hanging.
    for (int i = 0; i < 60 * 40 && !ControllerNetworkGame::_pGamePlayActive(); ++i) Game::Step();
    EXPECT_TRUE(ControllerNetworkGame::_pGamePlayActive());
    EXPECT_TRUE(ControllerNetworkUsers::_pLocalPlayerUser()->GetLoadoutDataInstance(eLoadOutObject::CREW_1));
    // The text after << is evaluated only when the check fails, so front() is not reached with an
    // empty list.
    EXPECT_TRUE(messages.problems.empty()) << messages.problems.front();
}

}  // namespace
