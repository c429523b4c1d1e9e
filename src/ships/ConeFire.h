// Shows on one side of the player's ship how far its guns are loaded, and how far they reach. When they fire, it stays on the
// water for as long as the balls fly, and the ship sails on without it.
#pragma once

#include <vector>

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class CanvasGroup;
class Image;
class Sprite;

class ConeFire : public Component {
    DESCRIBED(ConeFire)
public:
    float _pFillAmount() const { return _fillAmount; }  // 0 to 1
    void _pFillAmount(float value);
    // Which share of the guns would hit, here and on the other side. Shown from the next fill on.
    void _pBearing(float share, float ofOtherSide) { _bearing = share, _bearingOfOther = ofOtherSide; }
    void LeaveBehind();                           // they fire
    void Vanish();                                // with its ship, what stays behind too
    void _pIsIcy(bool value) { _isIcy = value; }  // whoever hits that one freezes

    void OnCreation() override;

private:
    void FadeBehind();

    Ref<CanvasGroup> _canvasGroup;
    Ref<Image> _coneFill, _fired;               // the second one is what stays behind
    std::vector<Colour> _coneFillColours;       // from empty to full
    float _fillAlpha = 1, _otherSideAlpha = 1;  // the second: while only the other side would hit
    Colour _targetColour, _icyColour;           // while somebody is there to be hit
    Ref<Sprite> _lane, _icyLane;
    Ref<SceneObject> _barrier;  // across the second

    float _fillAmount = 0;
    float _sinceFired = 0;  // seconds
    Vec3 _firedFrom;        // where what stays behind lies in the world
    Quat _firedTo;
    float _bearing = 0, _bearingOfOther = 0;
    bool _isIcy = false;
};
