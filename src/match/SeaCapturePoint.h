// A stretch of sea that belongs to the team with the most ships in it. Every machine judges it by the ships that it sees.
#pragma once

#include <vector>

#include "runtime/core/Component.h"
#include "runtime/core/Enum.h"
#include "runtime/core/Event.h"

class ActorLogicBoat;

class SeaCapturePoint : public Component {
    DESCRIBED(SeaCapturePoint)
public:
    enum class eCaptureState { EMPTY = 0, CONTESTED = 1, CAPTURING = 3 };  // CAPTURING: a team holds it

    Event<int, int> _pOnZoneCaptured;  // its id, the team

    void Setup(int id) { _id = id; }  // its place among all points
    void EnableZone();
    void DisableZone();

    int _pId() const { return _id; }
    int _pOccupyingTeam() const { return _occupyingTeam; }  // -1: none
    eCaptureState _pCurrentCaptureState() const { return _currentState; }
    bool IsBoatInZone(int actorId) const;

    void EachFrame() override;

private:
    static constexpr int MAX_BOATS = 16;

    void FindBoats();
    int FindLeadingTeam() const;  // -1: none has more ships here than all others
    void UpdateHolder();
    bool HasHeldOut();  // time for a team to lose what it does not defend
    void Capture(int team);
    void Release(eCaptureState state);

    // Authored.
    float _collisionRadius = 6;  // metres
    float _releaseTime = 3;      // seconds until the point is lost to others, or to nobody

    int _id = 0;
    eCaptureState _currentState = eCaptureState::EMPTY;
    int _occupyingTeam = -1;
    float _releaseTimer = 0;                  // seconds
    std::vector<Ref<ActorLogicBoat>> _boats;  // afloat, and in here
};
DESCRIBE_ENUM(SeaCapturePoint::eCaptureState, EMPTY, CONTESTED, CAPTURING)
