// An arrow that shows the way to a place in the world.
#pragma once

#include "runtime/animation/ClipPlayer.h"
#include "runtime/core/SceneObject.h"
#include "runtime/interface/Image.h"

// It runs along an ellipse, as large as its own rectangle, while the place is out of sight, and else hangs over it.
// Who switches the object on must know that there is something to point at.
class HUDPointer : public Component {
    DESCRIBED(HUDPointer)
public:
    bool _pArrowShowing() const { return _arrowShowing; }
    void _pArrowShowing(bool showing);
    virtual Vec3 _pWorldPositionToPointAt() const { return _worldPositionToPointAt; }
    virtual void _pWorldPositionToPointAt(Vec3 position) { _worldPositionToPointAt = position; }

    void SetPosition_OverTarget();
    void SetPosition_AroundPlayer(float radians);  // clockwise from the top
    void SetAngle(float degrees);                  // the same; 180: it points down

    void OnCreation() override;
    void OnActivation() override { EachFrame(); }  // what it pointed at before may be long gone
    void AfterEachFrame() override;

protected:
    Vec3 _worldPositionToPointAt;

private:
    Vec2 Radii() const;

    // Authored.
    Ref<Transform> _transArrowContainer;  // what moves and turns
    Ref<Transform> _transIcon;            // in it, and stays upright
    Ref<ClipPlayer> _anim;
    std::string _animShow, _animHide;
    float _yOffset = 1;  // metres over the place
    bool _hideWhenOnScreen = false;

    bool _arrowShowing = false;
};
