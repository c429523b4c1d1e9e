// How a battle royale comes to its end.
#include <gtest/gtest.h>

#include "Hand.h"
#include "TestSaves.h"
#include "actors/ActorMessagesBase.h"
#include "match/ControllerNetworkGame.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

namespace {

// The player reads that only two are left, and sees who it is.
TEST(LastDuelTest, BeginsWithAMomentWithoutShots) {
    TestSaves saves;
    Game::Start();
    ASSERT_TRUE(Hand::GoHome() && Hand::Tap("Battle"));
    ASSERT_TRUE(Hand::Wait(30, [] { return ControllerNetworkGame::_pGamePlayActive(); }));
    Game::RunFor(3);  // until guns are loaded
    ActorLogicBoat& own = *ActorDataBoat::FindLocalPlayerBoat();
    Ref<ActorLogicBoat> foe;
    // Goes through a copy, since sinking ships may change the list.
    for (const Ref<ActorLogicBoat>& ship : std::vector(ActorDataBoat::_pListBoats())) {
        if (ship.Get() == &own || !ship->_pIsInUse() || !ship->_pIsAlive()) continue;
        // The first other ship alive becomes the foe and the rest are sunk, which leaves exactly
        // two.
        if (foe) ship->_pActorMessages()->MessageSend_AllInstances_OnDeath(-1);
        else foe = ship;
    }
    ASSERT_TRUE(foe);
    int hits = 0;
    // Counts only what the foe does, so damage from anything else does not end the truce.
    own._OnActorDamageThis.Add([&](float, int, int damager) { hits += damager == foe->_pIdActor(); });
    const auto lieSideBySide = [&](float seconds) {
        // Puts both ships back side by side, nine units apart, every 0.1 s so that neither sails
        // out of range, and stops at the first hit.
        for (const double end = Time::Now() + seconds; Time::Now() < end && hits == 0; Game::RunFor(0.1f)) {
            own.Teleport({}, Vec3::Forward());
            foe->Teleport({9, 0, 0}, Vec3::Forward());
        }
    };
    lieSideBySide(3.5f);
    EXPECT_EQ(hits, 0);
    // The same position now has to bring a hit, which shows that it was the truce that kept the
    // guns quiet.
    lieSideBySide(15);
    EXPECT_GT(hits, 0);
    Game::Stop();
}

}  // namespace
