// What shows that a ship burns, dives, sleeps and so on.
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "net/pools/PoolHubLocal.h"
#include "presentation/audio/SoundFacade.h"
#include "runtime/audio/AudioSource.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Outline.h"
#include "runtime/picture/ParticleSystem.h"
#include "runtime/picture/Trail.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/HitFlash.h"
#include "ships/SeaMatch.h"
#include "ships/Wobbler.h"

using enum eBoatFlags;

// ---- tools ----

void ActorVisualBoat::Play(const Ref<ParticleSystem>& effect) {
    if (effect) effect->Play();
}
void ActorVisualBoat::Switch(const Ref<ParticleSystem>& effect, bool on) {
    // Asking first lets callers use this each frame: an effect that already plays is not started
    // again.
    if (!effect || effect->IsPlaying() == on) return;
    if (on) effect->Play();
    else effect->Stop();
}
void ActorVisualBoat::PlaySound(const std::string& soundGroup, Vec3 place) {
    SoundFacade::PlayOneShotSFX(soundGroup, place);
}
void ActorVisualBoat::PlaySoundIfInView(const std::string& soundGroup) const {
    if (_isInCameraViewPart) SoundFacade::PlayOneShotSFX(soundGroup, Ref<Transform>(_pTargetTrans()));
}

void ActorVisualBoat::StartLoop(Loop loop, const std::string& soundGroup, const Ref<Transform>& follow) {
    // Each slot holds one source. Starting over a running loop without this would drop the only
    // handle here through which it can be stopped.
    StopLoop(loop);
    _loops[loop] = SoundFacade::PlayLoopingSFX(soundGroup, follow);
}
void ActorVisualBoat::StopLoop(Loop loop) {
    if (_loops[loop]) SoundFacade::StopLoopingAudioByAudioSource(_loops[loop]);
    // Emptying the slot makes a second stop harmless, so callers needn't know whether the loop
    // ever ran.
    _loops[loop] = nullptr;
}
void ActorVisualBoat::FollowWithLoops() {
    for (const Ref<AudioSource>& source : _loops)
        if (source) source->transform().SetPosition(_pPosition());
}

namespace {

// What has shrunk to nothing is not drawn.
void Grow(const Ref<SceneObject>& sign, bool isShown, Vec3 scale) {
    if (!sign) return;
    Transform& transform = sign->transform();
    // The size moves a little each frame, so this has to be called on every frame and not just
    // when the state changes. The sign stays active while it shrinks, because its activity follows
    // the size it has and not isShown.
    const Vec3 wanted = isShown ? scale : Vec3();
    if (transform.LocalScale() != wanted)
        transform.SetLocalScale(
            MoveTowards(transform.LocalScale(), wanted, ActorVisualBoat::SPEED_SCALE_SLEEPHAT * Time::Delta()));
    sign->SetActive(transform.LocalScale() != Vec3());
}

}  // namespace

// ---- states ----

void ActorVisualBoat::UpdateLoopingEffects() {
    // A ship that is dead or under water shows no damage, even while the flag is still set.
    Switch(_pfxDamage, _pIsAlive() && _actorDataBoat->CheckFlagBoat(DAMAGED) && !_actorDataBoat->CheckFlagBoat(DIVING));
    Switch(_pfxThruster, Has(SPEED_BOOST));
    Switch(_pfxPoisonedLoop, Has(TAKEN_MEDICINE));
    Switch(_pfxBurnEmLoop, Has(BURNING_DOT));
    const bool throwsBananas = Has(BANANAGEDDON);
    // Has to come before the switch below, which starts the effect: afterwards it would count as
    // playing and the sound would never be heard. So the sound comes once for each start.
    if (throwsBananas && _pfxBananageddon && !_pfxBananageddon->IsPlaying())
        PlaySoundIfInView("GAME_ABILITY_BANANAGEDDON_START");
    Switch(_pfxBananageddon, throwsBananas);

    const bool isAfloat = _isAfloat && _pIsAlive();
    const bool isSeen = isAfloat && SeaMatch::_pGamePlayActive() && !IsHiddenFromOthers();
    Switch(_pfxCursed, isSeen && _hasCurse.is);
    // Acts only on a change. Clearing at the start keeps the new wake from being joined to an old
    // place, and a ship that hides while afloat leaves no wake behind to betray it.
    if (_trail && _trail->_emitting != isSeen) {
        if (isAfloat) _trail->Clear();  // the wake of a sunk one fades
        _trail->_emitting = isSeen;
    }
}

void ActorVisualBoat::UpdateDive() {
    // A dead ship's model is not moved here, so that diving and sinking don't both set its pose.
    if (!_goModel || !_pIsAlive()) return;
    _diving.is = Has(DIVING);
    _divingModel.Update(_diving.is);
    if (_pfxDiveLoop) {  // until the ship itself is there again
        constexpr float Seen = 0.7f;
        SceneObject& outline = _pfxDiveLoop->Object();
        // The outline must already be active, so it only outlasts a dive and never starts by
        // itself. It goes once the model has grown back to 0.7 of its size.
        const bool isComingUp = outline.IsActive() && _goModel->transform().LocalScale().x < Seen;
        outline.SetActive((_diving.is || isComingUp) && _pIsPlayer());
    }

    // The exchange stores the new state and hands back the old one. If they are equal nothing has
    // changed, so what follows runs once at each start and end of a dive; work for each frame
    // belongs above.
    if (std::exchange(_diving.was, _diving.is) == _diving.is) return;
    Play(_pfxDiveStartEnd);
    if (_diving.is && _isInCameraViewPart) {
        PlaySound("GAME_SPLASH_DIVE", _pPosition());
        PlaySound("GAME_ABILITY_DIVE_INTO", _pPosition());
    }
    // The loop starts whether or not the ship is in view, as it may come into view during the
    // dive. Its slot lets the end of the dive find it again.
    if (_diving.is) {
        StartLoop(LOOP_DIVE, "GAME_ABILITY_DIVE_LOOP", _pTargetTrans());
    } else {
        StopLoop(LOOP_DIVE);
        PlaySound("GAME_SPLASH_DIVE", _pPosition());
    }
}

void ActorVisualBoat::UpdateSleep() {
    _sleeping.is = Has(ASLEEP);
    // The hat and the effect are served each frame, since the hat needs several to grow. The loop
    // below is touched only when the state changes.
    Grow(_goSleepyHat, _sleeping.is, SCALE_SLEEPY_HAT);
    Switch(_pfxAsleep, _sleeping.is);
    if (std::exchange(_sleeping.was, _sleeping.is) != _sleeping.is) {
        // Only the player's own ship starts this loop, yet any ship may stop it, because an empty
        // slot is ignored.
        if (!_sleeping.is) StopLoop(LOOP_SLEEP);
        else if (_pIsPlayer()) StartLoop(LOOP_SLEEP, "GAME_ABILITY_SLEEPING_LOOP", _pTargetTrans());
    }

    _tellingTale.is = _actorDataBoat->CheckFlagBoat(TELLING_TALL_TALE);
    Switch(_pfxSleepLoop, _tellingTale.is);
    // Set anew each frame along a fixed axis of the world, so the effect keeps its direction while
    // the ship turns beneath it.
    if (_pfxSleepLoop && _tellingTale.is) _pfxSleepLoop->transform().SetUp(-Vec3::Forward());
    // Whatever is added below this line runs only in the frame in which the tale begins or ends.
    if (std::exchange(_tellingTale.was, _tellingTale.is) == _tellingTale.is) return;
    Play(_pfxSleepStartEnd);
    if (_tellingTale.is && _isInCameraViewPart) PlaySound("GAME_ABILITY_TELLTALE", _pPosition());
}

void ActorVisualBoat::UpdateRockOut() {
    _rocking.is = Has(ROCKING_OUT);
    // All that follows happens once per change, including the wobble, which is told both of the
    // start and of the end.
    if (std::exchange(_rocking.was, _rocking.is) == _rocking.is) return;
    if (_wobbler) _wobbler->TurnOnRockOutWobble(_rocking.is);
    if (!_rocking.is) StopLoop(LOOP_ROCKOUT);
    else if (_pIsPlayer()) StartLoop(LOOP_ROCKOUT, "GAME_ABILITY_ROCKOUT", transform());
    Switch(_pfxRocking, _rocking.is);
}

void ActorVisualBoat::UpdateFrozen() {
    _frozen.is = Has(FROZEN);
    Grow(_goIce, _frozen.is, Vec3::One());
    // True only on the step from not frozen to frozen. Thawing plays nothing; the ice just shrinks
    // away through the call above.
    if (!std::exchange(_frozen.was, _frozen.is) && _frozen.is) Play(_pfxFrozen);
}

// Reads the states that UpdateFrozen and UpdateSleep have stored. If it ran before them, the tint
// would lag a frame behind. Ice wins over night when a ship is both frozen and asleep.
void ActorVisualBoat::UpdateTint() {
    constexpr Colour Ice{0.62f, 0.87f, 1, 0.6f}, Night{0.12f, 0.14f, 0.36f, 0.35f};
    if (_hitFlash) _hitFlash->Tint(_frozen.is || _sleeping.is, _frozen.is ? Ice : Night);
}

// Others see an anchor, the player a beam, to find the ship again.
void ActorVisualBoat::UpdateAnchor() {
    const bool isDocked = _actorDataBoat->CheckFlagBoat(DOCKED_WITH_ISLAND);
    Grow(_goAnchor, isDocked && !_pIsPlayer(), SCALE_ANCHOR);
    const bool hasBeam = isDocked && _pIsPlayer();
    // Compared with the object's own switch, so it is set only when the answer differs.
    if (_goIslandShipMarkerBeam && _goIslandShipMarkerBeam->IsActiveSelf() != hasBeam)
        _goIslandShipMarkerBeam->SetActive(hasBeam);
    // He sees his ship beneath another, but not through the rock on which he stands, nor as a ghost on roofs.
    if (_vfxOutline) _vfxOutline->SetShowsThrough(_pIsPlayer() && _pIsAlive() && !isDocked);
}

// On the machine that sails it. It heels over, and ploughs up the sea.
void ActorVisualBoat::UpdateShove() {
    constexpr float Between = 0.1f, Beam = 2;  // seconds, metres
    const Vec3 goal = _actorLogicBoat->_pKnockbackPos(), place = _pPosition();
    // Counts down before the checks below, so the pause also passes while the ship is dead, out of
    // view or not being shoved.
    _timerSpray = std::max(_timerSpray - Time::Delta(), 0.f);
    // A goal of zero stands for no shove. A goal equal to the place has no direction to normalise.
    // The timer limits the splashes to about ten a second.
    if (_pIsDead() || goal == Vec3() || goal == place || _timerSpray > 0 || !_isInCameraViewPart) return;
    _timerSpray = Between;
    const Vec3 way = (goal - place).Normalised();
    // The point lies one metre behind the ship as seen along the shove, so leaning away from it
    // means leaning the way the ship is pushed.
    if (_wobbler) _wobbler->LeanAwayFrom(place - way, 10);
    // The splash lies two metres ahead along the shove, at height 0 whatever the ship's own
    // height. A ship at x 5 that is pushed along x gets it at x 7.
    PoolHubLocal::ShowEffect(ePooledTypeLocal::FX_SPLASH, {place.x + way.x * Beam, 0, place.z + way.z * Beam});
}
