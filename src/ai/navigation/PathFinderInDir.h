// Looks ahead first, and to the sides and back only where that leads nowhere.
#pragma once

#include "ai/navigation/PathFinder.h"

// All places found so far take turns, a step each, in the order in which they were found. Turns and kinds of links cost
// something, metres do not: the way is a sensible one rather than the shortest.
class PathFinderInDir : public PathFinder {
public:
    ePathFinders _pType() const override { return ePathFinders::TO_DEST_IN_DIRECTION; }
    bool StartSearch() override;
    static bool MayLookOn(const PathPlot& plot);  // into further directions

protected:
    void UpdatePathFinding() override;

private:
    static constexpr int NUM_SECTORS_FIRST_PASS = 3;
    struct Round {          // in one call
        size_t inVain = 0;  // turns since the last step
        bool wasStep = false;
    };

    PathPlot& AddPlot(float score, PathPlot* previous, Wp& wp, eLinkType linkType);
    PathPlot* NextInTurn(Round& round);
    bool MayStep(PathPlot& plot);
    void LookEverywhere(PathPlot& plot);
    void Step(PathPlot& plot);
    void Follow(PathPlot& from, const WpLink& link);
    void Reparent(PathPlot& plot, PathPlot& from, float score, eLinkType linkType);

    size_t _nextIndex = 0;
    int _linkSectorIndexToStart = 0;
    float _closeestPointSoFarSqrd = 0;
    PathPlot* _closestPlot = nullptr;
    Wp* _wpEnd = nullptr;
    // Whether a plot's turn can change anything: most of them are done for good, and there are many.
    std::string _awake;
};
