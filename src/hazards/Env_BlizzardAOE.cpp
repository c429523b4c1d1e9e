/*
 * Runs on a timer for as long as the snow plays. At each check GetBoatHits renews the list of
 * ships in range, then BlizzardDamage slows and hurts those that belong to this machine. The
 * slowing stays on a ship until someone takes it off, so the list of the last check is also the
 * record of whom to let go, when a ship leaves or when the blizzard ends.
 */
#include "hazards/Env_BlizzardAOE.h"

#include "hazards/HazardTools.h"
#include "presentation/audio/SoundFacade.h"
#include "runtime/audio/AudioSource.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/picture/ParticleSystem.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(Env_BlizzardAOE, Component, _pfxSnowFlakes, _blizzardRadius, _damage, _brDamageScale, _checkFrequency,
         _speedModifier, DoAOE)

namespace {

constexpr const char* SOUND = "GAME_HAZARD_BLIZZARD";

// A multiplier of 1 means full speed. The ship may have gone since it was found, hence the check.
void LetGo(const ActorBoatInRange& found) {
    if (found._actorLogicBoat) found._actorLogicBoat->_pIceStormSpeedMultiplier(1);
}

}  // namespace

void Env_BlizzardAOE::SetPosition(Vec3 position) { transform().SetPosition(position); }

void Env_BlizzardAOE::StartHazard() {
    Object().SetActive(true);
    Hazards::PlaySoundIfInView(SOUND, transform().Position());
}

void Env_BlizzardAOE::OnActivation() {
    _playingParticleFX = true;
    _hasFinished = false;
    _time = 0;
}

void Env_BlizzardAOE::EachFrame() {
    // Without a snow effect the blizzard ends on its first frame, before it has hurt anyone.
    if (_playingParticleFX && (!_pfxSnowFlakes || !_pfxSnowFlakes->IsPlaying())) return OnBlizzardEnd();
    _time += Time::Delta();
    // What runs over is dropped: with checks every 1 s and frames of 0.3 s, they come every fourth
    // frame, 1.2 s apart.
    if (_time <= _checkFrequency) return;
    _time = 0;
    GetBoatHits();
    BlizzardDamage();
}

void Env_BlizzardAOE::GetBoatHits() {
    const auto now = ActorDataBoat::GetAllBoatsWithinRange(transform().Position(), _blizzardRadius, true);
    // Ships are matched by actor id; one that is in both lists keeps its slowing without a break.
    for (const ActorBoatInRange& before : _previousBoatHits)
        if (std::ranges::find(now, before._idActor, &ActorBoatInRange::_idActor) == now.end()) LetGo(before);
    _previousBoatHits = now;
}

void Env_BlizzardAOE::BlizzardDamage() {
    const float damage = Hazards::DamageInThisMode(_damage, _brDamageScale);
    for (const ActorBoatInRange& found : std::vector(_previousBoatHits)) {  // a death can end the match, and this
        ActorLogicBoat* const ship = found._actorLogicBoat.Get();
        // Each machine deals only with its own ships, so a blow is not counted twice.
        if (!ship || ship->_pIsDead() || !ship->_pIsInUse() || !ship->_pIsLocalActor()) continue;
        ship->_pIceStormSpeedMultiplier(_speedModifier);
        Hazards::Strike(*ship, damage, transform().Position());
    }
}

void Env_BlizzardAOE::OnBlizzardEnd() {
    Object().SetActive(false);
    _playingParticleFX = false;
    _hasFinished = true;
    for (const ActorBoatInRange& found : _previousBoatHits) LetGo(found);
    _previousBoatHits.clear();
}

// Also when the sea is left in the middle of it.
void Env_BlizzardAOE::OnDeactivation() {
    if (!SoundFacade::_pExists()) return;
    if (const Ref<AudioSource> howling = SoundFacade::_pInstance()->GetPlayingAudioSourceByClipName(SOUND))
        howling->Stop();
}
