// Another way to steer: a wheel that one presses or turns.
#pragma once

#include "runtime/core/SceneObject.h"
#include "runtime/interface/PointerData.h"

// It stays where it was turned to. The setting that shows it is out of use.
class InputShipsWheel : public Component {
    DESCRIBED(InputShipsWheel)
public:
    Vec2 _pDirection() const;                           // from the middle to the mark that turns with it
    float _pRotation() const { return _eulerDegrees; }  // anticlockwise

    void StartDragging(Vec2 position);  // in the world
    void StopDragging() { _isDragging = false; }

    void OnPointerDown(const PointerData& pointer) override;
    void OnPointerUp(const PointerData& pointer) override;
    void OnDrag(const PointerData& pointer) override;
    void OnDragBegin(const PointerData& pointer) override;
    void OnDragEnd(const PointerData&) override { StopDragging(); }
    void EachFrame() override;

private:
    void TurnByDrag();
    void TurnByPress();

    // Authored.
    float _rotationSpeed = 10, _maxRotation = 120;  // degrees a second for each unit of input; degrees
    float _minPressTime = 0.2f;                     // seconds
    float _deltaThreshold = 0.15f, _maxDragDelta = 10, _maxInputAmount = 20;
    Ref<SceneObject> _wheelToRotate;
    Ref<Transform> _TransCenter, _TransDirection;

    float _eulerDegrees = 0, _inputAmount = 0, _pressTimer = 0;
    Vec2 _startDrag, _pressPos, _dragDelta;
    bool _isDragging = false, _wasDragging = false, _isPressing = false;
};
