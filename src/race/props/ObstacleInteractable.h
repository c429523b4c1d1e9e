// What those who only watch the race can set off by a tap.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class Image;
class Label;
class RectangleTransform;

// A tap gives somebody control of it for a few seconds; a mark over it tells who has it, and for how long. Every machine
// applies the same taps to its own copy.
class ObstacleInteractable : public Component {
    DESCRIBED(ObstacleInteractable)
public:
    static constexpr float TIME_ACTIVE_DEFAULT = 5;  // seconds
    static constexpr float SPEED_MOVE_SCALE = 4;     // of the marks, a second

    int _pIdUniqueOverNetwork() const { return _idUniqueOverNetwork; }  // the same on every machine
    void _pIdUniqueOverNetwork(int id) { _idUniqueOverNetwork = id; }
    int _pNetworkUserIdInControl() const { return _networkUserId; }
    bool _pIsControlled() const { return _active && _timerActive > 0; }
    float _pProgressParametric() const;  // of the time that is left, 1 to 0

    void SetUp(bool localPlayerSpecter);  // when the race starts: only who watches may tap
    void Stop();
    void OnTap(int networkUserId);

    // Derived classes call these first.
    void EachFrame() override;
    void AfterEachFrame() override;

private:
    // Authored; the marks may be missing.
    int _idUniqueOverNetwork = 0;
    bool _doNotAllowInteract = false;
    float _timeActive = TIME_ACTIVE_DEFAULT;
    Ref<Transform> _transCanvas;
    Ref<RectangleTransform> _transUsable, _transInUse;
    Ref<Label> _txtName;
    Ref<Image> _imgProgress;

    int _networkUserId = -1;
    bool _active = false;
    float _timerActive = 0;  // seconds
};

// On each collider that can be tapped.
class ObstacleInteractCollider : public Component {
    DESCRIBED(ObstacleInteractCollider)
public:
    const Ref<ObstacleInteractable>& _ObstacleParent() const { return _obstacleParent; }
    void OnCreation() override;
    void OnActivation() override;

private:
    Ref<ObstacleInteractable> _obstacleParent;
};
