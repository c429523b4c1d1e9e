// The whole race, played alone: from the grid over the results to sea.
#include "Hand.h"
#include "Messages.h"
#include "SmallRace.h"
#include "TestSaves.h"
#include "match/ControllerNetworkGame.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/screens/ScreenFacade.h"
#include "race/ControllerNetworkGameIsland.h"
#include "race/runner/ActorDataCharacter.h"
#include "race/runner/ActorLogicCharacter.h"
#include "race/runner/ActorVisualCharacter.h"
#include "islands/hopper/CharacterController.h"
#include "runtime/physics/Body.h"
#include "ui/race/ScreenIslandInGame.h"
#include "ui/race/ScreenIslandPreStart.h"
#include "ui/race/ScreenIslandResults.h"

namespace {

struct RaceMatchTest : testing::Test {
    ~RaceMatchTest() override { Game::Stop(); }

    TestSaves saves;
    Messages messages;
};

TEST_F(RaceMatchTest, AloneAgainstFifteenBotsAndOnToSea) {
    const SmallRace assets;
    Game::Start("TropicalSands_Run");
    for (int i = 0; i < 60; ++i) {
        Game::RunFor(1);
        const auto& race = ControllerNetworkGameIsland::_pInstance();
        printf("%5.1f users %d state %d order %zu", Time::Now(), ControllerNetworkUsers::_pNumberUsersInRoom(), race ? int(race->_pStateCurrent()) : -1, race ? race->_pCharacterPositions().size() : 0);
        const auto& facade = Facades<ScreenFacade>::Instance();
        printf(" screen %s", facade && facade->_pCurrentScreen() ? facade->_pCurrentScreen()->_pScreenName().c_str() : "-");
        if (race && !race->_pCharacterPositions().empty()) printf(" lead %.2f", race->_pCharacterPositions().front()._raceDist);
        if (i == 14) ActorDataCharacter::FindLocalPlayerCharacterLogic()->Teleport({0, 0, 60}, Quat());
        puts("");
        if (ControllerNetworkGame::_pGamePlayActive()) break;
    }
    for (auto& p : messages.problems) puts(p.c_str());
}

}  // namespace
