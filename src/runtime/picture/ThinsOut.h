// Something tall that stands on the ground. While it hides what is KeptInView from the main camera, or stands so close
// before it that it covers much of the view, all of it but its foot lets most of what is behind it show. It comes back
// only some time after the last of them has left its surroundings: nothing flickers where a fight goes round it.
#pragma once

#include <array>
#include <vector>

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class Camera;
class MeshRenderer;

class ThinsOut : public Component {
    DESCRIBED(ThinsOut)
public:
    static void SimulateAll(float seconds);  // by the painter

    void OnActivation() override;
    void OnDeactivation() override;

private:
    static constexpr size_t OfShip = 4;
    using Places = std::array<Vec3, OfShip + 4>;  // those of a ship, then some round it

    bool Looms(const Camera& camera) const;
    bool Hides(Vec3 eye, const std::vector<Places>& kept) const;

    std::vector<Ref<MeshRenderer>> _renderers;  // all below, since the first frame
    float _cover = 1;
    float _stays = 0;  // clear for so many seconds more
};
