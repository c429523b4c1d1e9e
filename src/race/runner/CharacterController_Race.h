// Steers a bot's runner along the track.
#pragma once

#include <optional>

#include "islands/hopper/CharacterController.h"
#include "race/runner/Lookout.h"

class ActorLogicCharacter;
class TrackDataCollector;

// He follows the point that the track leads him to, in a lane of his own. He jumps where he has to, waits for what strikes,
// and finds a way out when he is stuck.
class CharacterController_Race : public CharacterController {
    DESCRIBED(CharacterController_Race)
public:
    // Seconds in which he gets nowhere: then he jumps, tries beside it, and is put back.
    static constexpr float TIME_STUCK_JUMP = 0.7f, TIME_STUCK_ASIDE = 1.2f, TIME_STUCK_LOST = 2.7f;
    static constexpr float MOST_PATIENCE = 2.3f;  // seconds for which he waits
    static constexpr float TIME_LOOK = 0.06f;     // from one look ahead to the next

    bool _pIsAiInput() const override { return true; }

    void OnCreation() override;
    void EachFrame() override;

private:
    TrackDataCollector* Track() const;
    float Speed() const;  // metres a second
    Vec3 Goal();
    void KeepLane();
    Vec3 Decide(Vec3 way);
    std::optional<Vec3> PassEdge(const Lookout& lookout, Vec3 way);
    std::optional<Vec3> PassWall(const Lookout& lookout, Vec3 way);
    Vec3 PassStrikers(const Lookout& lookout, Vec3 way);
    void JumpFor(float seconds);
    void NoticeStuck();

    Ref<ActorLogicCharacter> _runner;
    float _lane = 0, _laneWanted = 0;                       // metres to the right of the middle
    float _timeToLane = 0, _timeToLook = 0, _timeJump = 0;  // seconds left
    float _timeWaiting = 0, _timeStuck = 0;
    float _placeStuck = 0;
    float _side = 1;              // 1: he first tries what lies to his right
    std::optional<Vec3> _finish;  // where he heads for at the end
    Vec3 _way;                    // that he has decided on
};
