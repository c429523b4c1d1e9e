// What flies over a sea: it circles over its place, and goes off while the player's ship or a fight is below.
#pragma once

#include <optional>

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class SeaBird : public Component {
    DESCRIBED(SeaBird)
public:
    void BeforeFirstFrame() override;
    void EachFrame() override;
    bool IsForTheEye() const override { return true; }

private:
    std::optional<Vec3> Fright() const;
    void Flap();
    float ShareOf(float seconds) const;  // how much of them has passed, again and again

    // Authored.
    Ref<Transform> _bird;                  // with the parts wingLeft, wingRight, and in them tipLeft, tipRight
    float _radius = 4.2f, _roundTime = 9;  // metres, seconds
    float _beatTime = 0.48f, _beat = 24;   // seconds, degrees either way
    float _glides = 0.4f;                  // share of the time with still wings

    Vec3 _home;
    float _start = 0;     // seconds: no two fly alike
    float _lookedAt = 0;  // seconds since it has last looked down
    bool _isShy = false;
    Vec3 _wayOut;     // from what has frightened it
    float _away = 0;  // 0 at home, 1 out of the way
};
