// Takes fingers to the elements under them.
#pragma once

#include <map>
#include <vector>

#include "runtime/core/Component.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/Input.h"

// What a pointer hook is told.
struct PointerData {
    int id = 0;              // of the finger
    Vec2 position, delta;    // pixels
    Vec3 pressPoint, point;  // in the world: of the press, and of the last hit
};

// Where fingers come from; derive from it to replace them.
class InputSource : public Component {
    DESCRIBED(InputSource)
public:
    virtual int TouchCount() { return Input::TouchCount(); }
    virtual TouchPoint2D GetTouch(int index) { return Input::GetTouch(index); }
};

// On a canvas: elements on it and on all canvases below can be hit.
class RayCaster : public Component {
    DESCRIBED(RayCaster)
public:
    struct Hit {
        Ref<SceneObject> object;
        Vec3 point;
    };
    // The hit objects themselves, from front to back, over all ray casters.
    static std::vector<Hit> Cast(Vec2 pointer);
};

// Stands beside the event system and turns touches into presses, clicks and drags.
class InputModule : public Component {
    DESCRIBED(InputModule)
public:
    InputSource* GetInputSource();
    void SetInputSource(const Ref<InputSource>& source) { _inputSource = source; }
    virtual void Process();
    void ReleaseAll();  // what is held gets exit and up, no click

private:
    struct Pointer {
        PointerData data;
        Ref<SceneObject> hit, pressed, clicked, dragged, entered;
        Vec2 pressedAt;
        bool isDragging = false, isDown = false;
    };
    void Press(Pointer& pointer, const std::vector<RayCaster::Hit>& hits);
    void Move(Pointer& pointer, const std::vector<RayCaster::Hit>& hits);
    void Release(Pointer& pointer, const SceneObject* under, bool mayClick);

    Ref<InputSource> _inputSource;
    std::map<int, Pointer> _pointers;
};

class EventSystem : public Component {
    DESCRIBED(EventSystem)
public:
    static EventSystem* Current();  // the first enabled one, or none

    void OnActivation() override;
    void OnDeactivation() override;
};
