// A line round this object's meshes and those below. It is also seen upon a thing whose own line shows through: nobody hides
// behind the player's ship.
#pragma once

#include <vector>

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class Outline : public Component {
    DESCRIBED(Outline)
public:
    static const std::vector<Outline*>& All();
    Colour GetColour() const { return _colour; }
    void SetColour(Colour colour) { _colour = colour; }
    float Width() const { return _width; }
    void SetWidth(float width) { _width = width; }
    bool ShowsThrough() const { return _showsThrough; }  // whatever hides the object
    void SetShowsThrough(bool on) { _showsThrough = on; }

    void OnActivation() override;
    void OnDeactivation() override;

private:
    Colour _colour;
    float _width = 0.0045f;  // of the view's height
    bool _showsThrough = false;
};
