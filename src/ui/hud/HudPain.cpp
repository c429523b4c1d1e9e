/*
 * Watches the ship's out-of-bounds flag and runs a clip while it is set. Leaving only asks for an
 * end; the clip's own call to AnimTrigStopIfRequested carries it out.
 */
#include "ui/hud/HudPain.h"

#include "presentation/audio/SoundFacade.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/SeaMatch.h"

DESCRIBE(HudPain, Component, _anim, AnimTrigAudio, AnimTrigStopIfRequested)

void HudPain::EachFrame() {
    if (!_boatToTrack) _boatToTrack = ActorDataBoat::FindLocalPlayerBoat();
    const bool hurts = _boatToTrack && SeaMatch::_pGamePlayActive() && _boatToTrack->_pIsAlive() &&
                       _boatToTrack->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::OUT_OF_BOUNDS);
    if (hurts && !_active) {
        // Coming back before the clip has ended withdraws the request.
        _stopWhenPoss = false;
        if (_anim) _anim->Play();
    } else if (!hurts) _stopWhenPoss = true;
    _active = hurts;
}

void HudPain::AnimTrigAudio() { SoundFacade::PlayOneShotSFX("GAME_PAIN_BORDER"); }
void HudPain::AnimTrigStopIfRequested() {
    if (_stopWhenPoss) Stop();
}
// The last match may have been left in the storm.
void HudPain::OnActivation() {
    // A ship still out of bounds then counts as newly entered, and the clip starts again.
    _active = false;
    Stop();
}

void HudPain::Stop() const {
    if (!_anim) return;
    _anim->Stop();
    _anim->Sample();  // else a last trace of red stays
}
