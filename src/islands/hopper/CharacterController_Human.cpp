/*
 * Steers the player's pirate by finger, pointer or keyboard. A drag sets an origin, and each
 * reading turns the distance from it into a stick on the screen, then into a direction over the
 * ground as the camera sees it. Reading happens every frame and again whenever a physics step
 * asks. A second finger waits until the first is lifted, and the space key works the jump button.
 */
#include "islands/hopper/CharacterController_Human.h"

#include "presentation/camera/ControllerCamera.h"
#include "progression/GameData.h"
#include "runtime/core/Log.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/Input.h"
#include "runtime/picture/Screen.h"
#include "ships/BoatController_Human.h"

DESCRIBE(CharacterController_Human, CharacterController)

void CharacterController_Human::OnCreation() {
    _instance = this;
    GameData::_pInstance()->_OnIslandRunnerJoystickModeChanged.Add(this,
                                                                   &CharacterController_Human::ConfigureJoystickMode);
    // The event tells only of later changes, so the present mode is applied by hand.
    ConfigureJoystickMode(GameData::_pInstance()->_pIslandRunnerJoystickMode());
}

float CharacterController_Human::ShorterSide() { return float(std::min(Screen::Width(), Screen::Height())); }

// The origin goes to the finger in every mode; they only differ in what is shown.
void CharacterController_Human::ConfigureJoystickMode(eIslandRunnerJoystickMode) {
    _yOffsetToAddToInitTouchPos = 0;
    _moveToInitialTouchPos = true;
}

Vec2 CharacterController_Human::_pCurrentScreenSpaceTouchPos() const {
    const auto touch = BoatController_Human::FindTouch(_finger);
    // Without a touch, as with a mouse, the pointer takes its place.
    return touch ? touch->position : Input::PointerPosition();
}

void CharacterController_Human::StartDrag(std::optional<int> finger) {
    // During a drag a further finger is only noted; a later one replaces it.
    if (_isDragging) return void(_nextFinger = finger);
    _isDragging = true;
    _finger = finger;
    if (!_finger && Input::TouchCount() > 0) _finger = Input::GetTouch(0).id;
    if (_moveToInitialTouchPos) {
        const auto touch = BoatController_Human::FindTouch(_finger);
        // The origin is where the touch began, not where it is now, so what the finger has moved
        // since then counts already.
        _screenSpaceOrigin = (touch ? touch->start : Input::PointerPosition()) +
                             Vec2{0, -1} * (_yOffsetToAddToInitTouchPos * _pScreenSpaceDragRadius());
    }
    // Read before the event, so that listeners find the stick up to date.
    EachFrame();
    _OnDragStart();
}

void CharacterController_Human::TakeWaitingFinger(const Rect& area) {
    for (int i = 0; i < Input::TouchCount(); ++i) {
        const TouchPoint2D touch = Input::GetTouch(i);
        // Where the touch began decides: a finger that slid into the area from outside is not
        // taken.
        if (area.Contains(touch.start)) return StartDrag(touch.id);
    }
}

void CharacterController_Human::EndDrag() {
    // Keeps the end event to one for each drag, however often this is called.
    if (!_isDragging) return;
    _isDragging = false;
    _finger.reset();
    _nextFinger.reset();
    _pWorldSpaceJoystick({});
    _screenSpaceJoystick = {};
    _OnDragEnd();
}

static Vec2 TurnedToCamera(Vec2 stick) {
    const Ref<Camera> camera = Camera::Main();
    if (!camera) Log::Error("CharacterController_Human - there is no camera to steer by");
    Vec3 forward = camera ? camera->transform().Forward() : Vec3::Forward();
    // Flattened and brought back to full length, or a camera looking down would slow him.
    forward = Vec3{forward.x, 0, forward.z}.Normalised();
    const Vec3 right = Cross(Vec3::Up(), forward);
    // With the camera looking east, stick up (0, 1) gives east (1, 0), and stick right (1, 0)
    // gives south (0, -1).
    const Vec3 way = right * stick.x + forward * stick.y;
    return {way.x, way.z};
}

void CharacterController_Human::ReadStick() {
    if (!_pIsEnabled()) return _pWorldSpaceJoystick({});
    // A higher sensitivity value asks for a longer drag: with a radius of 100 and a value of 1.5,
    // 75 pixels push the stick half out.
    const float radius = _pScreenSpaceDragRadius() * GameData::_pInstance()->GetAppliedSensitivity();
    _screenSpaceJoystick = (_pCurrentScreenSpaceTouchPos() - _screenSpaceOrigin) / radius;
    if (_screenSpaceJoystick.LengthSqr() > 1) _screenSpaceJoystick = _screenSpaceJoystick.Normalised();
    // Compared as a square: less than about a tenth of the full length counts as no push.
    if (_screenSpaceJoystick.LengthSqr() < 0.010000001f) _screenSpaceJoystick = {};
    _pWorldSpaceJoystick(SamePoint(_screenSpaceJoystick, {}) ? Vec2() : TurnedToCamera(_screenSpaceJoystick));
}

void CharacterController_Human::ReadNow() {
    // A disabled controller gets through without a drag too, so that ReadStick sets its stick to
    // rest.
    if (!DoesMoveSteer() && (_isDragging || !_pIsEnabled())) ReadStick();
}

void CharacterController_Human::EachFrame() {
    // The key has a flag of its own, so that its release is passed on once and a press from
    // elsewhere is not let go by it.
    if (Input::KeyPressed(Key::Space)) _pJumpPressed(_isJumpKeyDown = true);
    // It may have come up while the game was paused.
    if (!Input::KeyHeld(Key::Space) && std::exchange(_isJumpKeyDown, false)) _pJumpPressed(false);
    if (_finger && !BoatController_Human::FindTouch(_finger)) {
        // Looked up before EndDrag, which forgets the waiting finger.
        const auto next = BoatController_Human::FindTouch(_nextFinger);
        EndDrag();
        if (next) StartDrag(next->id);
    }
    ReadNow();
}

void CharacterController_Human::OnDeactivation() {
    CharacterController::OnDeactivation();
    EndDrag();
}
void CharacterController_Human::OnDestruction() {
    // The event belongs to the game data and would otherwise go on calling an object that is gone.
    GameData::_pInstance()->_OnIslandRunnerJoystickModeChanged.Remove(
        this, &CharacterController_Human::ConfigureJoystickMode);
    // Another controller may have taken the place already; its entry has to stay.
    if (_instance == this) _instance = nullptr;
}
