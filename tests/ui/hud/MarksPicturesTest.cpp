// A real match with its markers, pointers and mini-map, drawn without a window into build/<preset>/pictures.
#include <gtest/gtest.h>

#include "Messages.h"
#include "Pictures.h"
#include "TestHud.h"
#include "TestSaves.h"
#include "match/ControllerNetworkGame.h"
#include "match/NetworkConnectionManagerProject.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/Game.h"
#include "runtime/core/Random.h"
#include "runtime/core/Scenes.h"
#include "runtime/picture/Window.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ui/hud/HUDPointer.h"

namespace {

// Plays an offline match with a fixed random seed and saves two pictures of its HUD, one of the
// match as it goes and one of an arranged crowd. The constructor opens the hidden window before
// the game starts, then sets up the network, the room and the arena in that order. The long
// stretches are played with a tiny screen.
struct MarksPicturesTest : testing::Test, Pictures {
    MarksPicturesTest() {
        EXPECT_TRUE(Window::OpenHidden({1920, 1080}));
        Random::Seed(3);
        Game::Start("Empty");
        Clone(Resources::Load<SceneObject>("Network"));
        // A step after cloning lets the network objects come to life before their manager is
        // looked up and asked for a room.
        Game::Step();
        SceneObject::Find<NetworkConnectionManagerProject>()->CreateOfflineRoom();
        Game::Step();
        Scenes::Load("Sea_Arena_Tropical_TropicalSands");
        Fight(1);
    }
    ~MarksPicturesTest() override { Game::Stop(); }

    // Until there is something to see, the frames are small.
    static void Fight(float seconds) {
        // 64 by 36 has the same 16:9 shape as the window, so the layout keeps its proportions.
        Screen::SetSize(64, 36);
        Game::RunFor(seconds);
    }

    // All ships afloat before the camera, with whatever a ship can have.
    static void ShowACrowd(TestHud& hud) {
        // Otherwise the controller could move the camera away from the pose set next.
        ControllerCamera::_pInstance()->SetEnabled(false);
        ControllerCamera::_pTransformCamera()->SetPose({0, 24, -100}, Quat::FromEuler({34, 0, 0}));
        int number = 0;
        for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats()) {
            if (!ship->_pIsInUse() || ship->_pIsDead()) continue;
            // Four ships to a row, each row set 4 metres further right. Ship 5 is in row 1, column
            // 1: x = 15 - 24 + 4 = -5 and z = 16 - 84 = -68.
            const int row = number / 4, column = number % 4;
            ship->Teleport({float(column) * 15 - 24 + float(row) * 4, 0, float(row) * 16 - 84},
                           Quat::About(Vec3::Up(), float(number) * 50));
            // Runs from full health down to a fifth and begins again; it does not reach zero, so
            // no ship sinks.
            ship->_pHealth(ship->_pHealthMax() * (1 - float(number % 5) * 0.2f));
            ActorVisualBoat& visual = *ship->_pActorVisBoat();
            if (number % 4 == 1) visual._OnBoatChestNumberChange(number);
            if (number % 5 == 2) visual._pActorMsgsBoat()->_pCoinSync(number * 7);
            if (number == 3) visual.SetCrownVisibility(true);
            if (number == 6) visual._OnHasSkullChanged(true);
            if (number == 7) visual._OnHasFlagChanged(true);
            // Counted here and not in the loop's head, so ships that were skipped leave no gap in
            // the rows.
            ++number;
        }
        // One place for each pointer, by its index among the children; a further pointer needs a
        // further entry. The first is not used, as that pointer is switched off below.
        const Vec3 places[] = {{}, {}, {-90, 0, -60}, {60, 0, -120}, {10, 0, -66}};
        for (int i = 0; i < hud.pointers->transform().ChildCount(); ++i) {
            SceneObject& pointer = hud.pointers->transform().Child(i).Object();
            pointer.Get<HUDPointer>()->_pWorldPositionToPointAt(places[i]);
            pointer.SetActive(i > 0);
        }
        Game::RunFor(0.6f);
    }

    TestSaves saves;
    Messages messages;
};

TEST_F(MarksPicturesTest, OfAMatch) {
    // Gives the match up to 60 s to begin and goes on as soon as it has.
    for (int i = 0; i < 60 && !ControllerNetworkGame::_pGamePlayActive(); ++i) Fight(1);
    ASSERT_TRUE(ControllerNetworkGame::_pGamePlayActive());
    TestHud hud;
    auto* const place = dynamic_cast<RectangleTransform*>(&hud.map->transform());
    // Pins the map to the upper left corner, 24 units in from both edges.
    place->SetAnchors({0, 1, 0, 1});
    place->SetPivot({0, 1});
    place->SetAnchoredPosition({24, -24});
    Fight(20);
    Save("marks_start");
    Fight(15);
    ShowACrowd(hud);
    Save("marks_crowd");
}

}  // namespace
