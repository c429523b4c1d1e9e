// Steers with a finger: away from where it came down, as the camera sees it.
#pragma once

#include <optional>

#include "islands/hopper/CharacterController.h"
#include "progression/GameData.h"
#include "runtime/core/Event.h"

class CharacterController_Human : public CharacterController {
    DESCRIBED(CharacterController_Human)
public:
    static constexpr float DRAG_RADIUS_AS_PORTION_OF_SCREEN = 0.15f, NORM_DEADZONE_RADIUS = 0.1f;

    // The newest; through it the screen's stick reaches the player's pirate.
    static const Ref<CharacterController_Human>& _pInstance() { return _instance; }

    Event<> _OnDragStart, _OnDragEnd;

    // By a screen, when that finger has come down where one steers; others press buttons meanwhile. The first one of all
    // when it does not say. It ends with the finger's leaving, too; then one that has come down meanwhile steers.
    void StartDrag(std::optional<int> finger = {});
    // The same with one that came down on that part of the screen, in pixels, before there was a stick.
    void TakeWaitingFinger(const Rect& area);
    void EndDrag();
    void ConfigureJoystickMode(eIslandRunnerJoystickMode mode);

    bool _pIsAiInput() const override { return false; }
    void ReadNow() override;
    bool _pShouldEndDrag() const { return false; }
    Vec2 _pCurrentScreenSpaceTouchPos() const;  // pixels
    // How far a finger drags for a full stick, in pixels.
    float _pScreenSpaceDragRadius() const { return _dragRadius * ShorterSide(); }
    void _pScreenSpaceDragRadius(float pixels) { _dragRadius = pixels / ShorterSide(); }
    bool _pIsDragging() const { return _isDragging; }
    Vec2 _pScreenSpaceOrigin() const { return _screenSpaceOrigin; }
    void _pScreenSpaceOrigin(Vec2 pixels) { _screenSpaceOrigin = pixels; }
    Vec2 _pScreenSpaceJoystick() const { return _screenSpaceJoystick; }  // at most 1 long

    void OnCreation() override;
    void EachFrame() override;
    void OnDeactivation() override;
    void OnDestruction() override;

private:
    static float ShorterSide();  // of the screen, which may change its shape at any time
    void ReadStick();

    static inline Ref<CharacterController_Human> _instance;

    bool _moveToInitialTouchPos = true;
    float _yOffsetToAddToInitTouchPos = 0;  // downwards, in drag radii
    float _dragRadius = DRAG_RADIUS_AS_PORTION_OF_SCREEN;
    bool _isDragging = false, _isJumpKeyDown = false;
    std::optional<int> _finger, _nextFinger;
    Vec2 _screenSpaceOrigin, _screenSpaceJoystick;
};
