// What the scene is lit with.
#pragma once

#include <vector>

#include "runtime/core/Component.h"
#include "runtime/core/Enum.h"
#include "runtime/core/Maths.h"

class Light : public Component {
    DESCRIBED(Light)
public:
    enum class Kind { SUN, POINT };  // a sun shines along its forward axis from everywhere

    static const std::vector<Light*>& All();  // the running ones

    Kind GetKind() const { return _kind; }
    Colour GetColour() const { return _colour; }
    void SetColour(Colour colour) { _colour = colour; }
    float Strength() const { return _strength; }
    void SetStrength(float strength) { _strength = strength; }
    float Range() const { return _range; }
    void SetRange(float metres) { _range = metres; }
    bool IsReserved() const { return _reserved; }  // for cameras that ask for the lights below an object

    void OnActivation() override;
    void OnDeactivation() override;

private:
    Kind _kind = Kind::SUN;
    Colour _colour{1, 0.945f, 0.816f};
    float _strength = 1, _range = 10;
    bool _reserved = false;
};
DESCRIBE_ENUM(Light::Kind, SUN, POINT)
