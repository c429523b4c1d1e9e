// A colour over the game's view; the interface stays as it is.
#pragma once

#include <vector>

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class ScreenTint : public Component {
    DESCRIBED(ScreenTint)
public:
    static const std::vector<ScreenTint*>& All();
    Colour GetColour() const { return _colour; }
    void SetColour(Colour colour) { _colour = colour; }
    float Weight() const { return _weight; }
    void SetWeight(float weight) { _weight = weight; }  // 0 to 1

    void OnActivation() override;
    void OnDeactivation() override;

private:
    Colour _colour;
    float _weight = 0;
};
