// Not built yet: the mind of a pirate ashore whom nobody steers.
#pragma once

#include "ai/BrainProject.h"

class BrainHopper : public BrainProject {
public:
    using BrainProject::BrainProject;

    bool _pOnJumpLink() const { return false; }   // the way goes on with a jump
    float _pStuckTimerNorm() const { return 0; }  // 1: stuck for as long as it takes to give up
};
