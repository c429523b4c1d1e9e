// A real match with its markers, pointers and mini-map, drawn without a window into build/<preset>/pictures.
#include <gtest/gtest.h>

#include "Messages.h"
#include "TestHud.h"
#include "TestSaves.h"
#include "match/ControllerNetworkGame.h"
#include "net/NetworkConnectionManagerProject.h"
#include "runtime/core/Game.h"
#include "runtime/core/Random.h"
#include "runtime/core/Scenes.h"
#include "runtime/picture/Window.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ui/hud/HUDPointer.h"

namespace {

struct MarksPicturesTest : testing::Test {
    MarksPicturesTest() {
        EXPECT_TRUE(Window::OpenHidden({1920, 1080}));
        Random::Seed(3);
        Game::Start("Empty");
        Clone(Resources::Load<SceneObject>("Network"));
        Game::Step();
        SceneObject::Find<NetworkConnectionManagerProject>()->CreateOfflineRoom();
        Game::Step();
        Scenes::Load("Sea_Arena_Tropical_TropicalSands");
        Fight(1);
    }
    ~MarksPicturesTest() override { Game::Stop(); }

    // Until there is something to see, the frames are small.
    static void Fight(float seconds) {
        Screen::SetSize(64, 36);
        Game::RunFor(seconds);
    }
    static void Save(const std::string& name) {
        const auto folder = Resources::Folder().parent_path() / "pictures";
        std::filesystem::create_directories(folder);
        for (const auto [width, height] : {ScreenSize{2000, 900}, ScreenSize{1024, 768}, ScreenSize{1280, 720}}) {
            Screen::SetSize(width, height);
            for (int frame = 0; frame < 2; ++frame) Game::Step(0.01f);
            EXPECT_TRUE(Screen::SavePicture(folder / Format("{0}_{1}x{2}.png", name, width, height)));
        }
    }

    TestSaves saves;
    Messages messages;
};

TEST_F(MarksPicturesTest, OfAMatch) {
    for (int i = 0; i < 60 && !ControllerNetworkGame::_pGamePlayActive(); ++i) Fight(1);
    ASSERT_TRUE(ControllerNetworkGame::_pGamePlayActive());
    TestHud hud;
    auto* const place = dynamic_cast<RectangleTransform*>(&hud.map->transform());
    place->SetAnchors({0, 1, 0, 1});
    place->SetPivot({0, 1});
    place->SetAnchoredPosition({24, -24});
    Fight(20);
    Save("marks_20");
    Fight(30);
    Save("marks_50");
}

}  // namespace
