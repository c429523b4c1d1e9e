// The oars of a ship that rows.
#pragma once

#include "runtime/core/Component.h"

class ActorLogicBoat;
class ClipPlayer;
class ParticleSystem;

// Stands beside the player of the rowing clip. Ships that are held, or out of sight, don't row.
class TurtleAnimController : public Component {
    DESCRIBED(TurtleAnimController)
public:
    static constexpr const char* AUDIOGROUP_GAME_SHIP_ROW = "GAME_SHIP_ROW";

    void PlayParticles();  // by the clip: the blades dip in

    void OnCreation() override;
    void BeforeFirstFrame() override;
    void EachFrame() override;

private:
    // Authored.
    Ref<ActorLogicBoat> _turtleBoatLogic;  // none: it never rows
    Ref<ParticleSystem> _rippleParticles;

    Ref<ClipPlayer> _turtleAnim;
    Ref<ActorLogicBoat> _boatOwner;
};
