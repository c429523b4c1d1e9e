// Something tall that stands on the ground. What is KeptInView behind it shows through a soft opening that goes along with
// it, and what towers close before the main camera is as clear as glass. The rest of it stands as ever.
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

    // What shows through, first the most open: the way from the eye to its middle, and how far it is open.
    static constexpr size_t MostOpenings = 8;
    static std::array<Vec4, MostOpenings> Openings(Vec3 eye);
    // What is nearer to the main camera than this is clear, in metres.
    static float Close();
    // How what stands within a ball shows through those, as thin.frag has it: where it isn't sure, PARTLY.
    enum class Shown { WHOLE, PARTLY, CLEAR };
    static Shown ShownIn(const std::array<Vec4, MostOpenings>& openings, Vec3 eye, Vec3 centre, float radius);

    void OnActivation() override;
    void OnDeactivation() override;

private:
    static bool Looms(const MeshRenderer& renderer, Vec3 eye);
    struct Kept {
        KeptInView* thing;
        std::vector<Vec3> points;
        bool isHidden = false;
    };
    static std::vector<Kept> FindKept(const Camera& camera);
    static void MeasureClose(const Camera& camera, const std::vector<Kept>& kept, float time);
    static void Open(Vec3 eye, std::vector<Kept>& kept, float time);
    bool Hides(Vec3 eye, std::vector<Kept>& kept);
    void FindParts();

    // Authored.
    bool _opensAsOne = false;  // each of its parts: an arch with a hole would look broken
    bool _whirls = false;      // it also hides what is in it, wherever its parts are just now

    struct Part {
        Ref<MeshRenderer> renderer;
        bool isInTheWay = false;
    };
    std::vector<Part> _parts;  // all below, since the first frame
    float _stays = 0;          // ready to open for so many seconds more
};
