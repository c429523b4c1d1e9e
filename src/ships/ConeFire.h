// Shows on one side of the player's ship how far its guns are loaded, and how far they reach.
#pragma once

#include <vector>

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class CanvasGroup;
class Image;

class ConeFire : public Component {
    DESCRIBED(ConeFire)
public:
    float _pFillAmount() const { return _fillAmount; }  // 0 to 1
    void _pFillAmount(float value);
    // Whether somebody is there to be hit, and whether the guns of the other side have somebody. Shown from the next fill on.
    void _pHasTarget(bool value, bool hasOtherSide) { _hasTarget = value, _hasOtherSide = hasOtherSide; }
    void _pIsIcy(bool value) { _isIcy = value; }  // whoever hits that one freezes

    void OnCreation() override;

private:
    Ref<CanvasGroup> _canvasGroup;
    Ref<Image> _coneFill;
    std::vector<Colour> _coneFillColours;       // from empty to full
    float _fillAlpha = 1, _otherSideAlpha = 1;  // the second: while only the other side would hit
    Colour _targetColour, _icyColour;           // while somebody is there to be hit
    Ref<SceneObject> _snowflakes;

    float _fillAmount = 0;
    bool _hasTarget = false, _hasOtherSide = false, _isIcy = false;
};
