// What has to be seen: what is tall opens round it while it hides it from the camera (ThinsOut), and smoke thins out.
#pragma once

#include <vector>

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class Camera;

class KeptInView : public Component {
    DESCRIBED(KeptInView)
public:
    static const std::vector<KeptInView*>& All();
    void OnActivation() override;
    void OnDeactivation() override;

    Vec3 Middle() const;
    std::vector<Vec3> Points() const;
    float Radius() const { return _radius; }

    float opening = 0;  // 1: what stands before it is open

private:
    // Authored. The points are of it, as it sees them, and of where it soon will be: half of them hidden is too much.
    std::vector<Vec3> _points{Vec3()};
    float _radius = 2;  // metres; what gives way keeps clear of some more
};

// From an eye to all that are kept in its view.
class Sightlines {
public:
    explicit Sightlines(const Camera& camera);
    // How much of a thing of that size, in metres, may stand at that place: 1, or less where it would hide one of them.
    float CoverAt(Vec3 place, float size) const;

private:
    Vec3 _eye;
    struct Way {
        Vec3 toMiddle;
        float radius;
    };
    std::vector<Way> _ways;
};
