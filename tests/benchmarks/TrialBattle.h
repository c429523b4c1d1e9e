// A battle of 16 ships as the benchmarks need it: about 3,000 objects, 300 rocks to run into, 200 shots in flight, ships
// that sail, look round and fire, pirates who walk on islands. It has no looks; a benchmark may add them to the ships.
#pragma once

#include <vector>

class SceneObject;

struct TrialBattle {
    TrialBattle();  // in a started game; the same from the same seed
    ~TrialBattle();
    TrialBattle(const TrialBattle&) = delete;
    TrialBattle& operator=(const TrialBattle&) = delete;

    std::vector<SceneObject*> ships, rocks, shots;
};
