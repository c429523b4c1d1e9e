// The ship's guns jump back when they fire, and roll out again. They point where their deck is trained.
#pragma once

#include <array>

#include "actors/eBoatSides.h"
#include "runtime/core/Component.h"
#include "runtime/core/Transform.h"

class GunRecoil : public Component {
    DESCRIBED(GunRecoil)
public:
    void Kick(eBoatSides side);                  // those of bow and stern stand still
    void Train(eBoatSides side, float degrees);  // clockwise from abeam

    void OnCreation() override;
    void EachFrame() override;
    void OnDeactivation() override;

private:
    struct Gun {
        Ref<Transform> model;
        Vec3 place;
        float back = 0;      // metres
        float training = 0;  // degrees
    };
    void Show(size_t side);

    std::array<Gun, 2> _guns;  // port, starboard
};
