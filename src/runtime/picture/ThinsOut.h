// Something tall that stands on the ground. While it hides what is KeptInView from the main camera, or stands so close
// before the camera that it covers much of the middle of the view, it ducks: a low rest of it stays. It does so until some
// time after the last of them has left its surroundings, and as long as two of them are close together in the view:
// nothing bobs where they go round it or fight.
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

    // Where those that fade are open: x and y on the screen, the radius in half heights of it, how far.
    static constexpr size_t MostOpenings = 8;
    static std::array<Vec4, MostOpenings> Openings(const Mat4& view, const Mat4& projection);

    void OnActivation() override;
    void OnDeactivation() override;

private:
    void Show(float seconds);
    bool Looms(const Camera& camera) const;
    struct Kept {
        KeptInView* thing;
        std::vector<Vec3> places;  // its points, then some round it
        size_t points;
        bool isHidden = false;
    };
    bool Hides(Vec3 eye, std::vector<Kept>& kept) const;

    // Authored.
    bool _bridges = false;  // one can pass below parts of it: those go into the ground
    bool _fades = false;    // it doesn't duck, but is nearly clear round what it hides, as leaves over a way
    bool _whirls = false;   // so does this, for what is in it, too, wherever its parts are just now

    std::vector<Ref<MeshRenderer>> _renderers;  // all below, since the first frame
    float _cover = 1, _low = 0;
    float _stays = 0;  // clear for so many seconds more
};
