// A way over an island, from place to place.
#pragma once

#include "ai/navigation/WpMap.h"

// One place of a way, or of a search for it.
struct PathPlot {
    static constexpr uint32_t UID_LAST_PLOT = 989898989;  // no place

    bool _pHasNext() const { return _next != nullptr; }

    uint32_t _wpUId = UID_LAST_PLOT;
    Wp* _wp = nullptr;  // as long as the map lives
    Vec3 _posWorld;
    eLinkType _linkType = eLinkType::WALK;  // by which one gets here
    PathPlot *_prev = nullptr, *_next = nullptr;
    float _distToNextPlot = 0, _heightDiff = 0;  // metres: up to the next one
    Vec3 _dirToNextPlot = Vec3::Forward();
    bool _final = false;  // belongs to the way that was found

    // ---- the search ----

    float _score = 0;
    int _sectorsChecked = 0, _linksTraversed = 0;
    bool _backTracked = false;  // looks into all directions, not only ahead
    bool _deadEnd = false;
    std::span<const WpLink> _linksInSector;  // still to be tried, of the direction that was looked into last
    size_t _index = 0;                       // in the order in which the plots were found
    std::vector<PathPlot*> _spent;           // found from here, and done with all directions
};

// Plots in the order in which they were found; once the way is found only its own are left, from the first to the last.
class PathAi {
public:
    explicit PathAi(WpMap& map) : _map(map), _plotOfWp(map._pWpsIterate().size()) {}

    WpMap* _pMap() const { return _map.Get(); }  // none once it is gone, and then there are no plots either
    size_t _pCount() const { return _plots.size(); }
    PathPlot& operator[](size_t index) const { return *_plots[index]; }
    PathPlot* GetPlot(uint32_t wpUId) const;                                // or none
    PathPlot* GetPlot(const Wp& wp) const { return _plotOfWp[wp._index]; }  // or none

    PathPlot& AddPathPlot(float score, PathPlot* previous, Wp& wp, eLinkType linkType);
    // Marks the way that ends there, and measures it.
    void SetEnd(PathPlot& last);
    // From the last one found; the answer is how many.
    int RemoveAnyNonFinalPlots(int maxToRemove);

    uint32_t _pUIdFirstPlot() const { return _uIdFirstPlot; }
    PathPlot* _pLastPlot() const { return GetPlot(_uIdLastPlot); }  // or none
    float _pLengthTotal() const { return _lengthTotal; }            // metres

    // ---- following it ----

    // The point of the way at a position; counts the plot on when that has passed the next one.
    Vec3 GetPositionOnPath(uint32_t& currentWpId, Vec3 position, float arrivalRange) const;
    Vec3 GetFollowPoint(uint32_t currentWpId, Vec3 pointOnPath, float lookAhead) const;
    // Grows with each metre up to the second plot, and from there on with each plot.
    float GetDistanceAlongPath(uint32_t currentWpId, Vec3 position) const;
    float GetDistanceAlongPathNormalised(uint32_t currentWpId, Vec3 position) const;  // 0 to 1
    eLinkType GetCurrentLinkType(uint32_t currentWpId) const;                         // to the next plot
    float GetCurrentLinkLength(uint32_t currentWpId) const;                           // -1: there is none

private:
    Ref<WpMap> _map;
    std::vector<std::unique_ptr<PathPlot>> _plots;
    std::vector<PathPlot*> _plotOfWp;  // by the place's index in its map
    uint32_t _uIdFirstPlot = PathPlot::UID_LAST_PLOT, _uIdLastPlot = PathPlot::UID_LAST_PLOT;
    float _lengthTotal = 0;
};
