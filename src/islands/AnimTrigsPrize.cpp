/*
 * Turns cues from the pile's animation into one-shot sounds at its place, the fanfare sounding
 * just where the local player is the winner.
 */
#include "islands/AnimTrigsPrize.h"

#include "islands/ControllerIslandHopPrize.h"
#include "presentation/audio/SoundFacade.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(AnimTrigsPrize, Component, AnimTrigAudioChestOpen, AnimTrigAudioCollect, AnimTrigAudioFanfare,
         AnimTrigComplete)

void AnimTrigsPrize::OnCreation() { _controllerPrize = Object().GetAbove<ControllerIslandHopPrize>(); }

void AnimTrigsPrize::Play(const char* sound) { SoundFacade::PlayOneShotSFX(sound, transform().Position()); }
void AnimTrigsPrize::AnimTrigAudioFanfare() {
    // The winner is forgotten once collecting completes, so a later cue stays silent.
    if (_controllerPrize && _controllerPrize->_pWinnerIsLocalplayer()) Play("GAME_TREASURE_FANFARE");
}
