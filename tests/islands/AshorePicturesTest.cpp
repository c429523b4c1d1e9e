// Draws a pirate ashore, for people to look at: build/<preset>/pictures.
#include "Ashore.h"
#include "Hand.h"
#include "Pictures.h"
#include "TestSaves.h"
#include "islands/hopper/ActorVisualIslandHopper.h"
#include "runtime/picture/Window.h"

namespace {

struct AshorePicturesTest : testing::Test, Pictures {};

TEST_F(AshorePicturesTest, RunsJumpsAndDances) {
    ASSERT_TRUE(Window::OpenHidden({1280, 720}));
    TestSaves saves;
    Game::Start();
    Ashore ashore;
    ASSERT_TRUE(ashore.Begin());
    Save("ashore");
    // W and D are not released again in this test, so he jumps out of a run and the keys are still
    // down when the dance begins.
    Input::InjectKey(Key::W, true);
    Input::InjectKey(Key::D, true);
    Game::RunFor(0.7f);
    Input::InjectKey(Key::Space, true);
    Game::RunFor(0.3f);
    Save("ashore_jumping", {{1280, 720}});
    Input::InjectKey(Key::Space, false);
    // The picture before this needs him in the air; these 0.7 seconds let him come down before he
    // is made to dance.
    Game::RunFor(0.7f);
    ashore.hopper->_pActorVisIslandHopper()->OnWinTreasurePile(nullptr);
    Game::RunFor(2.5f);
    Save("ashore_dancing", {{1280, 720}});
    Game::Stop();
}

}  // namespace
