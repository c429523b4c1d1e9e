// Something that floats: it rises, pitches and rolls with the swell that one sees. Only looks: its place in the game is
// its parent's. Whatever else moves it goes on doing so.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class Afloat : public Component {
    DESCRIBED(Afloat)
public:
    struct Ride {
        float rise;  // metres
        Quat tilt;   // below that parent
    };
    static Ride On(Vec3 place, const Transform* parent);

    void AfterEachFrame() override;

private:
    Vec3 _rest, _shown;  // without the swell, and with it
    Quat _restTurn, _shownTurn;
    bool _isShown = false;
};
