/*
 * Looks each frame for a ship to name, and if there is one, writes the name, moves to the ship and
 * fades in. The ship is whichever the camera has as its target, not one worked out from the
 * result. Hiding is done by alpha alone, so the component stays active and goes on looking.
 */
#include "ui/hud/HUDWinnerName.h"

#include "engine/core/ViewExtensions.h"
#include "match/ControllerNetworkGame.h"
#include "net/UserData.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/screens/ScreenHelper.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(HUDWinnerName, Component, _group, _plate, _name)

namespace {

// None: there is nobody to name, or the large words do it.
const ActorLogicBoat* FindWinner() {
    const auto& match = ControllerNetworkGame::_pInstance();
    if (!match || !ControllerNetworkGame::_pIsTeamGame() ||
        match->_pCurrentGameState() != ControllerNetworkGame::eState::GAME_OVER ||
        ControllerCamera::_pCurrentModType() != eCameraMods::PAN)
        return nullptr;
    const Ref<Transform>& target = ControllerCamera::_pInstance()->_pTarget();
    const auto* const ship = target ? target->Object().Get<ActorLogicBoat>() : nullptr;
    // The user data is checked here because AfterEachFrame reads the nickname from it without
    // asking again.
    return ship && !ship->_pIsPlayer() && ship->_pActorDataBoat()->_pUserData() ? ship : nullptr;
}

}  // namespace

void HUDWinnerName::AfterEachFrame() {
    constexpr float FadeIn = 0.25f;  // seconds
    const ActorLogicBoat* const winner = FindWinner();
    // Drops to 0 at once, so the next name fades in from the start.
    if (!winner) return _group->SetAlpha(0);
    ControllerCamera::PlaceRigNow();
    const Ref<Camera> camera = ControllerCamera::_pCamera();
    if (!camera || !transform().Parent()) return;
    Extensions::SetTextIfChanged(*_name, winner->_pActorDataBoat()->_pUserData()->_pNickName(), *_plate);
    const Vec2 place = ScreenHelper::WorldToUISpace(*camera, winner->_pPosition(), *transform().Parent());
    transform().SetLocalPosition({place.x, place.y, 0});
    // At 0.05 seconds a frame alpha rises by 0.2, and the name is full after five frames.
    _group->SetAlpha(MoveTowards(_group->Alpha(), 1, Time::Delta() / FadeIn));
}
