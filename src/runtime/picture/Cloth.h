// Beside a mesh renderer: lets it wave. Looks only.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

// Stores two accelerations for others to read. Setting one changes nothing else here, and until
// then they are 4 along negative z and 2 on each axis.
class Cloth : public Component {
    DESCRIBED(Cloth)
public:
    Vec3 ExternalAcceleration() const { return _externalAcceleration; }
    void SetExternalAcceleration(Vec3 acceleration) { _externalAcceleration = acceleration; }
    Vec3 RandomAcceleration() const { return _randomAcceleration; }
    void SetRandomAcceleration(Vec3 acceleration) { _randomAcceleration = acceleration; }

private:
    Vec3 _externalAcceleration{0, 0, -4}, _randomAcceleration{2, 2, 2};
};
