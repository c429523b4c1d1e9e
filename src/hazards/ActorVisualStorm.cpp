/*
 * Gives an active storm its look, its looping sound and its pull on ships. ShowActivity reacts
 * when the flag becomes set; OnStormEnded, called by the clip's forwarder or by EachFrame, hides
 * the look, and on the owner's machine also clears the flag and returns the actor. Synced steps
 * come in through AddPositionHistoryDelta and feed the remote motion. Deactivation resets all of
 * this for the next life.
 */
#include "hazards/ActorVisualStorm.h"

#include "engine/core/AnimationEventForwarder.h"
#include "hazards/ActorDataStorm.h"
#include "hazards/ActorLogicStorm.h"
#include "hazards/ActorMessagesStorm.h"
#include "presentation/audio/SoundFacade.h"
#include "runtime/audio/AudioSource.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(ActorVisualStorm, ActorVisualProject, _goStorm)

void ActorVisualStorm::OnCreation() {
    ActorVisualProject::OnCreation();
    _actorDataStorm = Object().Get<ActorDataStorm>();
    _actorMsgsStorm = Object().Get<ActorMessagesStorm>();
    if (auto* const forwarder = Object().GetBelow<AnimationEventForwarder>(true))
        forwarder->_OnComplete.Add(this, &ActorVisualStorm::OnStormEnded);
}

void ActorVisualStorm::EachFrame() {
    ActorVisualProject::EachFrame();
    if (!_pIsInUse()) return;
    // Comes first because it renews _wasActive, which the next check and PullShips rely on. It
    // also switches the look on, so a storm that has just started isn't taken for one that has
    // ended.
    ShowActivity();
    // Who owned it then may have left before he could put it away.
    if (_wasActive && _goStorm && !_goStorm->IsActive()) return OnStormEnded();
    // With a top speed of 10 the glide is given 9.5, a little less than the storm's own pace.
    _remoteMotion.GlideAt(_actorData->_pSpeedMax() * 0.95f);
    PullShips();
}

void ActorVisualStorm::ShowActivity() {
    const bool isActive = _actorDataStorm && _actorDataStorm->CheckFlagStorm(eStormFlags::ACTIVE);
    // Only the change from clear to set gets past here. The new state is stored either way, so a
    // flag that is cleared and set again starts the look anew.
    if (isActive == std::exchange(_wasActive, isActive) || !isActive) return;
    if (_goStorm) _goStorm->SetActive(true);
    if (!_audioLoop) _audioLoop = SoundFacade::PlayLoopingSFX("GAME_HAZARD_TORNADO", transform());
}

void ActorVisualStorm::OnStormEnded() {
    if (_goStorm) _goStorm->SetActive(false);
    // Every machine hides the look when its clip ends, but the shared state is left to the owner.
    if (!_pIsLocalActor() || !_actorDataStorm) return;
    _actorDataStorm->SetFlagStorm(eStormFlags::ACTIVE, false);
    _actorLogic->ReturnActor();
}

// Back in its pool, whoever has put it there, it leaves nothing behind.
void ActorVisualStorm::OnDeactivation() {
    ActorVisualProject::OnDeactivation();
    if (_goStorm) _goStorm->SetActive(false);
    if (_audioLoop) SoundFacade::StopLoopingAudioByAudioSource(_audioLoop);
    _audioLoop = nullptr;
    _wasActive = false;
    _remoteMotion.Stop();
}

void ActorVisualStorm::AddPositionHistoryDelta(Vec3 delta) {
    _remoteMotion.AddStep(_actorMsgsStorm->_pPositionSync(), delta);
}

// ---- ships near by ----

void ActorVisualStorm::PullShips() {
    // A radius of 0 would also be a division by zero below.
    if (!_wasActive || _actorDataStorm->_pRadiusMax() <= 0) return;
    const float radius = _actorDataStorm->_pRadiusMax();
    for (const ActorBoatInRange& found : ActorDataBoat::GetAllBoatsWithinRange(_pPosition(), radius, true)) {
        ActorLogicBoat& ship = *found._actorLogicBoat;
        if (!ship._pIsLocalActor()) continue;
        // The pull falls evenly from the middle to the edge. With a radius of 40 and a pull of 8,
        // a ship at 10 is drawn at 6 metres a second, and one at 40 not at all.
        const float speed = (1 - found._dist / radius) * _actorDataStorm->_pSpeedPull();
        // The direction points from the storm to the ship, so subtracting it draws the ship
        // inwards.
        ship._pPosition(ship._pPosition() - found._dirFromPosToThis * (speed * Time::Delta()));
    }
}
