// Somebody who sails freely for treasure, with fingers alone: he docks, is fired ashore, runs and jumps to the gold, and
// sells it.
#pragma once

#include <functional>

#include "islands/TestWays.h"
#include "runtime/core/SceneObject.h"
#include "ui/play/TestBeginner.h"
#include "ui/play/TestShoreView.h"

class ActorLogicBoat;
class ActorLogicIslandHopper;

class Landsman {
public:
    explicit Landsman(std::function<void()> step);

    static bool IsAtHelm();  // and sees it
    static bool IsAshore();  // and can run
    static ActorLogicBoat& Ship();
    static ActorLogicIslandHopper& Pirate();

    // False when it is not done within these seconds.
    bool SailTo(Vec3 place, float near, float seconds);
    bool GoAshore();  // from where he can dock
    // Until he has the chest, or dances. Who falls begins again, also from aboard.
    bool Fetch(const SceneObject& island, const Way& way, float seconds);
    bool GoAboard();
    // Of the island that has this way; he begins some ship's lengths off its landing.
    bool SailAndFetch(const std::string& way, const SceneObject& island);

    const ShoreView& _pView() const { return _view; }  // while he fetched something

    bool Until(float seconds, const std::function<bool()>& isSo);

private:
    static constexpr int RUNS = 3, JUMPS = 4;  // his thumbs

    void RunTowards(Vec3 goal);
    void Push(Vec2 way);  // over the ground
    void HoldJump(bool holds);
    void Rest();

    std::function<void()> _step;
    Beginner _helmsman;
    bool _runs = false, _jumps = false;
    ShoreView _view;
};
