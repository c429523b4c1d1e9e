// A wall of cloud all round this object, with rain and lightning behind it. It stands tall where one looks at it
// from within, lies flat where it would hide what is within, and opens before what is KeptInView.
#pragma once

#include <vector>

#include "runtime/picture/Quads.h"

class CloudWall : public Component {
    DESCRIBED(CloudWall)
public:
    static void AddClouds(const Camera& camera, QuadBatch& quads);
    static void AddSeen(const Camera& camera, std::vector<WorldQuads>& things);  // what the weather does there

    void OnActivation() override;
    void OnDeactivation() override;

private:
    static constexpr size_t Rows = 8;
    using Edge = std::array<QuadVertex, Rows>;
    struct Sight;

    static std::vector<std::pair<const CloudWall*, Sight>> Seen(const Camera& camera);
    void AddCloud(QuadBatch& quads, const Sight& sight) const;
    void AddRain(QuadBatch& quads, const Sight& sight) const;
    void AddBolt(QuadBatch& quads, const Sight& sight) const;
    Edge EdgeAt(const Sight& sight, float angle) const;
    float Openness(const Sight& sight, Vec3 place) const;

    // Authored.
    float _radius = 10;  // grows with the object
    float _height = 1;   // so many times as high and deep as usual
    Colour _cloud{0.45f, 0.4f, 0.62f}, _rain{0.75f, 0.82f, 0.95f, 0.45f}, _lightning{0.8f, 0.82f, 1};
};
