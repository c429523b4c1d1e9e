// Where the bars over ships lie: never on one another, and on ships as little as can be.
#pragma once

#include <vector>

#include "runtime/core/Maths.h"
#include "ships/eLoudness.h"

class HUDEntrantMarker;

class BarSpots {
public:
    struct Bar {
        HUDEntrantMarker* marker;
        bool isPlayers;
        Rect hull;
        Vec2 way;  // of the ship, in the next moment
        Loudness loudness;
        bool isHidden;
    };

    explicit BarSpots(std::vector<Bar> bars) : _bars(std::move(bars)) {}

    // Moves the markers; the first ones choose first. Answers the room that they take.
    std::vector<Rect> Arrange() const;

private:
    struct Spot {
        Vec2 aside;  // from the middle of that side
        float cost;
    };

    // The largest share of a place that the player's ship covers, or one of the others'.
    float OnHulls(const Rect& place, const Bar& bar, bool ofPlayer, float later = 0) const;  // 1: in the next moment
    float OnHullsSoon(const Rect& place, const Bar& bar, bool ofPlayer) const;
    bool IsNearerToOther(const Rect& place, const Bar& bar) const;

    void ChooseSideOfPlayer(const Bar& bar) const;
    Vec2 ChooseSpot(const Bar& bar, const std::vector<Rect>& taken) const;
    Spot FindSpot(bool isBelow, const Bar& bar, const std::vector<Rect>& taken) const;
    std::vector<float> FindWaysOffHulls(const Rect& place, const Bar& bar) const;

    void KeepWordsOffHulls(const Bar& bar) const;
    float AlphaAt(const Rect& place, const Bar& bar) const;
    float SizeAt(const Rect& place, const Bar& bar) const;

    std::vector<Bar> _bars;
};
