// Finds the way round an island that lies before the destination. Move behaviours tell it where they want to go, and ask it
// where to steer.
#pragma once

#include "ai/BehaveProject.h"

class AvoidableIsland;

class BehaveBoatMiscAvoidIslands : public BehaveProject {
public:
    static constexpr int ID = eBehaviourProject::PROJECT_MISC_AVOID_ISLANDS;
    int _pBehaviourType() const override { return ID; }

    void RequestDestination(Vec3 position);
    // A point off the island's coast while there is one in the way, else the destination.
    Vec3 _pPosDest() const { return _pHasAvoidance() ? _posAvoidance : _posRequested; }
    bool _pHasAvoidance() const;

    void InitialiseData() override;
    void OnUpdate() override;

private:
    static constexpr float TIME_DEST_CASTS = 0.35f, TIME_WP_CASTS = 0.75f;  // seconds
    static constexpr float DIST_FOR_IMMEDIATE_RECAST_SQRD = 25;

    void CastForDestination();
    void UpdatePath();
    void LeaveEarlier();

    Ref<AvoidableIsland> _islandData;  // that it sails round
    int _indexCurrent = 0;             // the point of the ring that it steers for
    int _indexFinish = 0;              // the one from which it sees the destination
    bool _cw = false;                  // clockwise
    float _timerCastDestination = 0, _timerCastWp = 0;
    Vec3 _posRequested, _posAvoidance;
};
