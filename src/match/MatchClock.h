// How long the match has been played: on all machines as long as on the host's. The storm and the lifts go by it.
#pragma once

#include <limits>

class MatchClock {
public:
    double _pSeconds() const { return _gameTimer; }  // on the free sea they can be days

    void Advance(float seconds);
    // Each frame of the match: one that took long is played as a short one.
    void CountMissed();
    void CatchUp(double hostTime);  // nothing for who is less than a second late

    void Tell();                  // by the host, each frame of play
    void Follow(float hostTime);  // by the others, when they hear of it
    void MoveLifts(double time);

private:
    double _gameTimer = 0;
    double _nextTold = 0;                                          // by the host
    float _missed = 0;                                             // seconds of standing still since the host last told
    double _liftsBegan = std::numeric_limits<double>::infinity();  // when, by this machine's clock; infinite: not yet
};
