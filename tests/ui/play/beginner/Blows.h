// How much of his hull the player has lost at worst within a second, and by what.
#pragma once

#include <string>
#include <vector>

#include "progression/eHarm.h"
#include "runtime/core/Referable.h"

class Blows : public Referable {
public:
    Blows();
    ~Blows() override;

    void Look();                              // each frame
    float _pWorst() const { return _worst; }  // a share
    std::string Tell() const;

private:
    struct Blow {
        eHarm harm;
        int by;
        float away, share;  // metres; of his hull
        double time;
    };

    void OnDamage(float amount, int actor, int damager);

    std::vector<Blow> _blows, _worstBlows;
    std::vector<std::pair<double, float>> _lately;  // when, and what was left
    float _worst = 0;
    double _begin, _worstAt = 0;  // Time::Now(), seconds after that
};
