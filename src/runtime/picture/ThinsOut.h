// Something tall that stands on the ground. While it hides what is KeptInView from the main camera it opens round that,
// and while it stands so close before the camera that it covers much of the middle of the view, it opens there. Where it is
// open all of it but its foot lets most of what is behind it show. It is ready to open until some time after the last of
// them has left its surroundings: nothing flickers where a fight goes round it.
#pragma once

#include <array>
#include <vector>

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class Camera;
class KeptInView;
class MeshRenderer;

class ThinsOut : public Component {
    DESCRIBED(ThinsOut)
public:
    static void SimulateAll(float seconds);  // by the painter

    // Where things are open: x and y on the screen, the radius in half heights of it, how far.
    static constexpr size_t MostOpenings = 8;
    static std::array<Vec4, MostOpenings> Openings(const Camera& camera);

    void OnActivation() override;
    void OnDeactivation() override;

private:
    static constexpr size_t OfShip = 4;
    using Places = std::array<Vec3, OfShip + 4>;  // those of a ship, then some round it

    bool Looms(const Camera& camera) const;
    struct Ship {
        KeptInView* object;
        Places places;
        bool isHidden = false;
    };
    bool Hides(Vec3 eye, std::vector<Ship>& ships) const;

    bool _whirls = false;   // authored: it hides what is in it or behind it, wherever its parts are just now
    bool _asWhole = false;  // authored: not only round ships, as a bridge of which pieces would hang in the air

    std::vector<Ref<MeshRenderer>> _renderers;  // all below, since the first frame
    float _cover = 1;
    float _stays = 0;  // clear for so many seconds more
};
