// How long the player had an opponent close by whom none of his guns would hit, and why.
#pragma once

#include <string>

#include "runtime/core/Referable.h"

class Bearings : public Referable {
public:
    Bearings();
    ~Bearings() override;

    void Look();  // each frame
    std::string Tell() const;

private:
    enum { AHEAD, ASTERN, ABEAM, HELD, BELOW, REASONS };

    void OnDamage(float amount, int actor, int damager);

    double _looked = 0;                                     // Time::Now()
    double _boreFor = 0;                                    // seconds
    double _near = 0, _inVain = 0, _now = 0, _longest = 0;  // seconds
    double _because[REASONS] = {}, _longestBecause[REASONS] = {}, _nowBecause[REASONS] = {};
    double _hunted = 0, _longestHunted = 0, _nowHunted = 0;  // by him whom the player can't hit
    double _shown = 0;                                       // seconds of _inVain with an arrow
    double _dived = 0;                                       // seconds, himself
    int _arrows = 0, _arrow = 0;                             // seen so far; the last one's side
    int _hitMeanwhile = 0;                                   // by others, without an answer
};
