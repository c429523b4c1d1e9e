/*
 * Runs the countdown that a tap starts on an obstacle and shows it on a canvas turned to the
 * spectator camera. SetUp arms it, OnTap notes who has control and fills the timer, and EachFrame
 * runs the timer down and blends the two marks. Derived classes read the outcome through
 * _pIsControlled. Taps and frames do nothing until SetUp has made it active.
 */
#include "race/props/ObstacleInteractable.h"

#include "net/ControllerNetworkUsers.h"
#include "presentation/audio/SoundFacade.h"
#include "race/cameras/IslandRaceSpecterCam.h"
#include "runtime/core/Layers.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/RectangleTransform.h"

DESCRIBE(ObstacleInteractable, Component, _idUniqueOverNetwork, _doNotAllowInteract, _timeActive, _transCanvas,
         _transUsable, _transInUse, _txtName, _imgProgress)
DESCRIBE(ObstacleInteractCollider, Component)

namespace {
void Grow(const Ref<RectangleTransform>& mark, float size, float step) {
    if (mark) mark->SetLocalScale(Vec3::One() * MoveTowards(mark->LocalScale().x, size, step));
}
}  // namespace

float ObstacleInteractable::_pProgressParametric() const {
    // With _timeActive at 5 and 2 seconds left this gives 0.4.
    return _pIsControlled() && _timeActive > 0 ? std::min(_timerActive / _timeActive, 1.f) : 0;
}

void ObstacleInteractable::SetUp(bool localPlayerSpecter) {
    _active = localPlayerSpecter && !_doNotAllowInteract;
    _timerActive = 0;
    if (_transCanvas) _transCanvas->Object().SetActive(_active);
    // A step of 10 is more than the whole way between 0 and 1, so these marks jump to their
    // resting sizes.
    Grow(_transUsable, 1, 10);
    Grow(_transInUse, 0, 10);
}
void ObstacleInteractable::Stop() {
    _active = false;
    _timerActive = 0;
    if (_transCanvas) _transCanvas->Object().SetActive(false);
}

void ObstacleInteractable::OnTap(int networkUserId) {
    const auto& roster = ControllerNetworkUsers::_pInstance();
    const Ref<UserData> user = roster ? roster->GetUserDataFromNetworkId(networkUserId) : nullptr;
    // A tap by somebody the roster doesn't know is dropped, since there would be no name to show.
    if (!_active || !user) return;
    _networkUserId = networkUserId;
    // Set, not added: a tap during somebody's turn hands control to the new user with the full
    // time.
    _timerActive = _timeActive;
    SoundFacade::PlayOneShotSFX("GAME_SPECTER_INTERACT", transform().Position());
    if (_txtName) _txtName->SetText(user->_pNickName());
}

void ObstacleInteractable::EachFrame() {
    if (!_active) return;
    // Read before the countdown, so the frame in which the time runs out still sets the fill, to
    // 0.
    const bool isControlled = _timerActive > 0;
    const float step = Time::Delta() * SPEED_MOVE_SCALE;
    if (isControlled) _timerActive -= Time::Delta();
    Grow(_transUsable, isControlled ? 0 : 1, step);
    Grow(_transInUse, isControlled ? 1 : 0, step);
    if (isControlled && _imgProgress) _imgProgress->SetFill(_pProgressParametric());
}

void ObstacleInteractable::AfterEachFrame() {
    const auto& camera = IslandRaceSpecterCam::_pInstance();
    if (_active && _transCanvas && camera)
        _transCanvas->SetForward((camera->_pPosCamera() - transform().Position()).Normalised());
}

void ObstacleInteractCollider::OnCreation() { _obstacleParent = Object().GetAbove<ObstacleInteractable>(); }
void ObstacleInteractCollider::OnActivation() { Object().Layer = Layers::Number("TapObstacle"); }
