// Turns touches into presses, clicks and drags.
#pragma once

#include <map>
#include <vector>

#include "runtime/interface/InputSource.h"
#include "runtime/interface/PointerData.h"
#include "runtime/interface/RayCaster.h"

// Works while the event system beside it is the current one.
class InputModule : public Component {
    DESCRIBED(InputModule)
public:
    InputSource* GetInputSource();
    void SetInputSource(const Ref<InputSource>& source) { _inputSource = source; }
    virtual void Process();
    void ReleaseAll();  // what is held gets exit and up, no click

    void OnActivation() override;
    void OnDeactivation() override;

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
