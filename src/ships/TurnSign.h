// Shows the player which way to come about for a shot: a curved arrow on the water at his bow, which pales once he steers
// so. The steering pad marks the place where to push.
#pragma once

#include <array>
#include <optional>

#include "runtime/core/Component.h"

class ActorLogicBoat;
class CanvasGroup;

class TurnSign : public Component {
    DESCRIBED(TurnSign)
public:
    // Each frame: the seconds until his guns would bear if he turned to port, and to starboard. None: he needn't turn.
    // It stays for a moment then, unless guns bear already.
    void Show(const ActorLogicBoat& ship, const std::optional<std::array<float, 2>>& untilGunsBear,
              bool gunsBear = false);
    int _pSide() const { return _light > 0 ? _side : 0; }  // -1: to port, 1: to starboard, 0: it isn't seen
    float _pLight() const { return _light; }               // how clearly it is seen, 0 to 1
    float _pSwell() const { return _swell; }               // more than its size, as a share
    void Insist();                                         // a shot in vain: it comes at once, and swells
    float _pCourse() const { return _course; }             // where to steer meanwhile: degrees, as a yaw in the world
    // Degrees a second, of a ship that is steered far off its course.
    static float TurnsOf(const ActorLogicBoat& ship);

private:
    int FindSooner(const std::array<float, 2>& untilGunsBear) const;
    int Choose(const std::array<float, 2>& untilGunsBear);
    void SetCourse(const ActorLogicBoat& ship, float untilGunsBear);
    void ShowArrow(const ActorLogicBoat& ship);

    // Authored.
    Ref<CanvasGroup> _arrow;  // to starboard
    float _patience = 0.3f;   // seconds until it comes
    float _calm = 0.8f;       // its alpha after a while
    float _heeded = 0.35f;    // the arrow's, once he steers so

    float _wantedFor = 0, _missedFor = 0;  // seconds
    float _light = 0, _arrowLight = 1;     // the second one: shares of the first
    float _course = 0;
    float _swell = 0;
    int _side = 0;  // that it shows, or has shown last
    float _seenFor = 0, _unseenFor = 0;
    int _sooner = 0;  // the side to which guns would bear first, and for how long
    float _soonerFor = 0;
};
