// Shows beside the player's ship how far its guns are loaded, and how far they reach.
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

    void OnCreation() override;

private:
    Ref<CanvasGroup> _canvasGroup;
    Ref<Image> _coneFill;
    std::vector<Colour> _coneFillColours;  // from empty to full
    float _fillAlpha = 1;

    float _fillAmount = 0;
};
