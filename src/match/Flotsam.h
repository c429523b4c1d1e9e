// What drifts on the sea of an arena, for the eye only: it rides the swell, and ships push it aside.
#pragma once

#include <string>
#include <vector>

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class Flotsam : public Component {
    DESCRIBED(Flotsam)
public:
    void SetModels(std::vector<std::string> models) { _models = std::move(models); }  // before the first frame

    void BeforeFirstFrame() override;
    void EachFrame() override;

private:
    struct Thing {
        Ref<Transform> object;
        Vec3 place, speed;
        float yaw;
    };
    static bool IsFree(Vec3 place);
    void Float(Thing& thing) const;

    // Authored.
    std::vector<std::string> _models;
    int _count = 80;
    float _from = 24, _to = 165;  // metres from the middle

    std::vector<Thing> _things;
};
