// Beyond a circle round this object it is dark: there is a storm.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

// One for each scene; of several the last one counts.
class Gloom : public Component {
    DESCRIBED(Gloom)
public:
    static const Gloom* Current();
    float Radius() const;  // metres
    float Edge() const { return _edge; }
    Colour Light() const { return _light; }
    float Greyness() const { return _greyness; }

    void OnActivation() override;
    void OnDeactivation() override;

private:
    // Authored.
    float _radius = 1;                 // grows with the object
    float _edge = 4;                   // metres to either side, from light to dark
    Colour _light{0.4f, 0.4f, 0.55f};  // what is left of it
    float _greyness = 0.7f;            // a share of all colours that is lost
};
