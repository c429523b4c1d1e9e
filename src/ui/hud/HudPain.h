// The edge of the screen hurts while the player's ship is in the storm.
#pragma once

#include "runtime/animation/ClipPlayer.h"

class ActorLogicBoat;

class HudPain : public Component {
    DESCRIBED(HudPain)
public:
    static const Ref<HudPain>& _pInstance() { return _instance; }
    void _pBoatToTrack(const Ref<ActorLogicBoat>& ship) { _boatToTrack = ship; }

    // By the clip: it ends where it may, not at once.
    void AnimTrigAudio();
    void AnimTrigStopIfRequested();

    void OnCreation() override { _instance = this; }
    void EachFrame() override;
    void OnActivation() override;

private:
    void Stop() const;

    Ref<ClipPlayer> _anim;  // authored
    bool _active = false, _stopWhenPoss = false;
    Ref<ActorLogicBoat> _boatToTrack;  // the player's own unless another was set
    static inline Ref<HudPain> _instance;
};
