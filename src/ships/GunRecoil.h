// The ship's guns jump back when they fire, and roll out again.
#pragma once

#include <array>

#include "actors/eBoatSides.h"
#include "runtime/core/Component.h"
#include "runtime/core/Transform.h"

class GunRecoil : public Component {
    DESCRIBED(GunRecoil)
public:
    void Kick(eBoatSides side);  // those of bow and stern stand still

    void OnCreation() override;
    void EachFrame() override;
    bool IsForTheEye() const override { return true; }
    void OnDeactivation() override;

private:
    struct Gun {
        Ref<Transform> model;
        Vec3 place;
        float back = 0;  // metres
    };
    void Show(size_t side);

    std::array<Gun, 2> _guns;  // port, starboard
};
