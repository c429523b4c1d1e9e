// Smooth, endless trembling: the rocking of ships, a shaking camera.
#pragma once

#include <vector>

#include "runtime/core/DataAsset.h"
#include "runtime/core/Maths.h"

class NoiseProfile : public DataAsset {
    DESCRIBED(NoiseProfile)
public:
    struct Wave {
        DESCRIBED(Wave)
        float _perSecond = 1;
        Vec3 _move, _turn;  // metres, degrees: how far at most
    };
    struct Offset {
        Vec3 position;
        Quat rotation;
    };

    // The waves are added up. The same time gives the same answer.
    Offset At(double seconds) const;

private:
    std::vector<Wave> _waves;
};
