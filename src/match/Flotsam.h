// What drifts on the sea of an arena, for the eye only: it rides the swell, and ships push it aside. Or what lies and swims
// below: sandbanks, weed, fish.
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
    bool IsForTheEye() const override { return true; }

private:
    struct Thing {
        Ref<Transform> object;
        Vec3 place, speed;
        float yaw;
    };
    bool IsFree(Vec3 place) const;
    void Move(Thing& thing) const;
    void Float(Thing& thing) const;

    // Authored.
    std::vector<std::string> _models;
    int _count = 80;
    float _from = 24, _to = 165;  // metres from the middle
    float _room = 4;              // metres that islands leave it
    bool _isBelow = false;        // ships sail over it, and its like keep their distance
    float _swims = 0;             // round and round there, degrees a second

    std::vector<Thing> _things;
};
