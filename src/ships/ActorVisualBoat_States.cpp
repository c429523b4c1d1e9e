// What shows that a ship burns, dives, sleeps and so on.
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "net/pools/PoolHubLocal.h"
#include "presentation/audio/SoundFacade.h"
#include "runtime/audio/AudioSource.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/interface/Image.h"
#include "runtime/picture/BowWave.h"
#include "runtime/picture/Outline.h"
#include "runtime/picture/ParticleSystem.h"
#include "runtime/picture/Trail.h"
#include "runtime/picture/WaterSurface.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/GunSights.h"
#include "ships/HitFlash.h"
#include "ships/Plight.h"
#include "ships/SeaMatch.h"
#include "ships/Wobbler.h"

using enum eBoatFlags;

// ---- tools ----

void ActorVisualBoat::Play(const Ref<ParticleSystem>& effect) {
    if (effect) effect->Play();
}
void ActorVisualBoat::Switch(const Ref<ParticleSystem>& effect, bool on) {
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
    StopLoop(loop);
    _loops[loop] = SoundFacade::PlayLoopingSFX(soundGroup, follow);
}
void ActorVisualBoat::StopLoop(Loop loop) {
    if (_loops[loop]) SoundFacade::StopLoopingAudioByAudioSource(_loops[loop]);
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
    const Vec3 wanted = isShown ? scale : Vec3();
    if (transform.LocalScale() != wanted)
        transform.SetLocalScale(
            MoveTowards(transform.LocalScale(), wanted, ActorVisualBoat::SPEED_SCALE_SLEEPHAT * Time::Delta()));
    sign->SetActive(transform.LocalScale() != Vec3());
}

}  // namespace

// ---- states ----

void ActorVisualBoat::UpdateLoopingEffects() {
    const bool isAlive = _pIsAlive();
    Switch(_pfxDamage, isAlive && _actorDataBoat->CheckFlagBoat(DAMAGED) && !_actorDataBoat->CheckFlagBoat(DIVING));
    Switch(_pfxThruster, isAlive && Has(SPEED_BOOST));
    Switch(_pfxPoisonedLoop, isAlive && Has(TAKEN_MEDICINE));
    Switch(_pfxBurnEmLoop, isAlive && Has(BURNING_DOT));
    const bool throwsBananas = isAlive && Has(BANANAGEDDON);
    if (throwsBananas && _pfxBananageddon && !_pfxBananageddon->IsPlaying())
        PlaySoundIfInView("GAME_ABILITY_BANANAGEDDON_START");
    Switch(_pfxBananageddon, throwsBananas);

    const bool isSeen = SeaMatch::_pGamePlayActive() && !IsHiddenFromOthers();
    Switch(_pfxCursed, isSeen && _hasCurse.is);
    if (_trail && _trail->_emitting != isSeen) {
        _trail->Clear();
        _trail->_emitting = isSeen;
    }
}

void ActorVisualBoat::UpdateDive() {
    if (!_goModel || !_pIsAlive()) return;
    _diving.is = Has(DIVING);
    _divingModel.Update(_diving.is);
    if (_pfxDiveLoop) {  // until the ship itself is there again
        constexpr float Seen = 0.7f;
        SceneObject& outline = _pfxDiveLoop->Object();
        const bool isComingUp = outline.IsActive() && _goModel->transform().LocalScale().x < Seen;
        outline.SetActive((_diving.is || isComingUp) && _pIsPlayer());
    }

    if (std::exchange(_diving.was, _diving.is) == _diving.is) return;
    Play(_pfxDiveStartEnd);
    if (_diving.is && _isInCameraViewPart) {
        PlaySound("GAME_SPLASH_DIVE", _pPosition());
        PlaySound("GAME_ABILITY_DIVE_INTO", _pPosition());
    }
    if (_diving.is) {
        StartLoop(LOOP_DIVE, "GAME_ABILITY_DIVE_LOOP", _pTargetTrans());
    } else {
        StopLoop(LOOP_DIVE);
        PlaySound("GAME_SPLASH_DIVE", _pPosition());
    }
}

void ActorVisualBoat::UpdateSleep() {
    _sleeping.is = Has(ASLEEP);
    Grow(_goSleepyHat, _sleeping.is, SCALE_SLEEPY_HAT);
    Switch(_pfxAsleep, _sleeping.is);
    if (std::exchange(_sleeping.was, _sleeping.is) != _sleeping.is) {
        if (!_sleeping.is) StopLoop(LOOP_SLEEP);
        else if (_pIsPlayer()) StartLoop(LOOP_SLEEP, "GAME_ABILITY_SLEEPING_LOOP", _pTargetTrans());
    }

    _tellingTale.is = _actorDataBoat->CheckFlagBoat(TELLING_TALL_TALE);
    Switch(_pfxSleepLoop, _tellingTale.is);
    if (_pfxSleepLoop) _pfxSleepLoop->transform().SetUp(-Vec3::Forward());
    if (std::exchange(_tellingTale.was, _tellingTale.is) == _tellingTale.is) return;
    Play(_pfxSleepStartEnd);
    if (_tellingTale.is && _isInCameraViewPart) PlaySound("GAME_ABILITY_TELLTALE", _pPosition());
}

void ActorVisualBoat::UpdateRockOut() {
    _rocking.is = Has(ROCKING_OUT);
    if (std::exchange(_rocking.was, _rocking.is) == _rocking.is) return;
    if (_wobbler) _wobbler->TurnOnRockOutWobble(_rocking.is);
    if (!_rocking.is) StopLoop(LOOP_ROCKOUT);
    else if (_pIsPlayer()) StartLoop(LOOP_ROCKOUT, "GAME_ABILITY_ROCKOUT", transform());
    Switch(_pfxRocking, _rocking.is);
}

void ActorVisualBoat::UpdateFrozen() {
    _frozen.is = Has(FROZEN);
    Grow(_goIce, _frozen.is, Vec3::One());
    if (_imgThaw) {  // its captain wants to know how long
        _imgThaw->SetFill(_actorLogicBoat->_pPlight()._pShareFrozen());
        _imgThaw->Object().SetActive(_frozen.is && _pIsPlayer());
    }
    if (!std::exchange(_frozen.was, _frozen.is) && _frozen.is) Play(_pfxFrozen);
    Switch(_pfxFrosty, _actorLogicBoat->_pFreezesAttackers() && SeaMatch::_pGamePlayActive() && !IsHiddenFromOthers());
}

// One sees from afar that it can't move, or that one had better not hit it. The player keeps his own colours.
void ActorVisualBoat::UpdateTint() {
    constexpr Colour Ice{0.62f, 0.87f, 1, 0.6f}, Night{0.12f, 0.14f, 0.36f, 0.35f}, Frost{0.32f, 0.62f, 0.85f, 0.35f};
    if (!_hitFlash) return;
    const bool isFrosty = _actorLogicBoat->_pFreezesAttackers() && !_pIsPlayer();
    _hitFlash->Tint(_frozen.is || _sleeping.is || isFrosty, _frozen.is ? Ice : _sleeping.is ? Night : Frost);
}

// Others see an anchor, the player a beam, to find the ship again.
void ActorVisualBoat::UpdateAnchor() {
    const bool isDocked = _actorDataBoat->CheckFlagBoat(DOCKED_WITH_ISLAND);
    Grow(_goAnchor, isDocked && !_pIsPlayer(), SCALE_ANCHOR);
    // It shows the pirate ashore the way home.
    const bool isAshore = isDocked && _pIsPlayer() && _actorIslandHopper && _actorIslandHopper->Object().IsActive() &&
                          !_actorDataBoat->CheckFlagBoat(HOPPER_FLYING);
    if (_goIslandShipMarkerBeam && _goIslandShipMarkerBeam->IsActiveSelf() != isAshore)
        _goIslandShipMarkerBeam->SetActive(isAshore);
    // He sees his ship beneath another, but not through the rock on which he stands, nor as a ghost on roofs.
    if (_vfxOutline) _vfxOutline->SetShowsThrough(_pIsPlayer() && _actorLogicBoat->_pIsAlive() && !isAshore);
}

// On the machine that sails it. It heels over, and ploughs up the sea.
void ActorVisualBoat::UpdateShove() {
    constexpr float Between = 0.1f, Beam = 2;  // seconds, metres
    const Vec3 goal = _actorLogicBoat->_pKnockbackPos();
    _timerSpray = std::max(_timerSpray - Time::Delta(), 0.f);
    if (goal == Vec3() || _timerSpray > 0 || !_isInCameraViewPart) return;
    _timerSpray = Between;
    const Vec3 place = _pPosition(), way = (goal - place).Normalised();
    if (_wobbler) _wobbler->LeanAwayFrom(place - way, 10);
    PoolHubLocal::ShowEffect(ePooledTypeLocal::FX_SPLASH, {place.x + way.x * Beam, 0, place.z + way.z * Beam});
}

HullShape ActorVisualBoat::Shape() const {
    const Vec2 forward = _pForward2D();
    const Vec3 way{forward.x, 0, forward.y};
    return _bowWave ? HullShape{_pPosition(), way, _bowWave->HalfWidth(), _bowWave->Bow(), _bowWave->Stern()}
                    : HullShape{_pPosition(), way, 0, 0, 0};
}

int ActorVisualBoat::GunsOn(const ActorLogicBoat& target) const {
    return _gunSights ? _gunSights->GunsOn(*_actorLogicBoat, target) : 0;
}

// It lasts long enough to be noticed. The line round it swells until its broadside comes.
void ActorVisualBoat::UpdateThreat() {
    constexpr float Near = 24, AfterHit = 2.5f, AfterAim = 1;             // metres, seconds
    constexpr float AlmostLoaded = 0.55f, Swells = 6, FlaresFor = 0.45f;  // a second; seconds
    const ActorLogicBoat* const player = ActorDataBoat::FindLocalPlayerBoat();
    _timerThreat = std::max(_timerThreat - Time::Delta(), 0.f);
    _flare = std::max(_flare - Time::Delta() / FlaresFor, 0.f);
    const bool isFoe = player && player->_pIsAlive() && _pIsAlive() && SeaMatch::_pGamePlayActive() && !Has(DIVING) &&
                       player->_pAllegiance() != _pAllegiance();
    const int guns = isFoe && Distance(player->_pPosition(), _pPosition()) < Near ? GunsOn(*player) : 0;
    _aim = MoveTowards(_aim, guns > 1 ? SmoothShare(AlmostLoaded, 1, _port.fill) : 0, Swells * Time::Delta());
    if (!isFoe) _timerThreat = 0;
    else if (const Wounds& wounds = player->_pWounds();
             wounds._pLast() != eHarm::NONE && wounds._pLastDamager() == _pIdActor())
        _timerThreat = AfterHit;
    else if (guns > 0) _timerThreat = std::max(_timerThreat, AfterAim);
}

// Who is dangerous is seen at a glance among many, and who lies alongside even behind the player's sails.
void ActorVisualBoat::UpdateLine() {
    if (_ownLine) return;
    constexpr float Alongside = 8;  // metres
    const ActorLogicBoat* const player = ActorDataBoat::FindLocalPlayerBoat();
    const bool isAlongside = player && player->_pIsAlive() && _pIsAlive() && !Has(DIVING) &&
                             SeaMatch::_pGamePlayActive() && player->_pAllegiance() != _pAllegiance() &&
                             Distance(player->_pPosition(), _pPosition()) < Alongside;
    const bool isIcy = _frozen.is || _actorLogicBoat->_pFreezesAttackers();
    if (_pThreatens() || isAlongside) ShowLine(_coloursOfFoes);
    else if (isIcy && _pIsAlive() && !Has(DIVING)) ShowLine(_lineOfIce);
    else ShowLine({});
}

// In a crowd the player sees first what matters to him.
void ActorVisualBoat::UpdateLoudness() {
    constexpr float Reach = 20, AfterAim = 1, Fades = 3;  // metres, seconds, shares a second
    const ActorLogicBoat* const player = ActorDataBoat::FindLocalPlayerBoat();
    const bool fights = player && player->_pIsAlive() && !_pIsPlayer();
    const float away = fights ? Distance(player->_pPosition(), _pPosition()) : 0;
    _timerAimedAt = std::max(_timerAimedAt - Time::Delta(), 0.f);
    if (fights && away < Reach && player->_pAllegiance() != _pAllegiance() &&
        player->_pActorVisBoat()->GunsOn(*_actorLogicBoat) > 0)
        _timerAimedAt = AfterAim;
    _loudness = !fights || _pThreatens() || _timerAimedAt > 0 ? eLoudness::FIRST
                : away < Reach                                ? eLoudness::NEAR
                                                              : eLoudness::REST;

    const Loudness& wanted = Loudness::Of(_loudness);
    if (_foam != wanted.foam) {
        _foam = MoveTowards(_foam, wanted.foam, Time::Delta());
        if (_trail) _trail->_colour.a = _foam;
        if (_pfxThruster) _pfxThruster->SetStrength(_foam);
        if (_bowWave) _bowWave->SetStrength((1 + _foam) / 2);  // a ship still lies in the water
    }
    if (_tricks == wanted.tricks) return;
    _tricks = MoveTowards(_tricks, wanted.tricks, Fades * Time::Delta());
    for (const Ref<ParticleSystem>& effect :
         {_pfxPoisonedLoop, _pfxBurnEmLoop, _pfxBananageddon, _pfxSleepLoop, _pfxAsleep, _pfxRocking, _pfxCursed,
          _pfxFrozen, _pfxSirenScream, _pfxDragonBreath, _pfxMeteorImpact})
        if (effect) effect->SetStrength(_tricks);
}

// The sea steps back while the player has a foe near by.
void ActorVisualBoat::UpdateHush() {
    constexpr float Near = 30, Comes = 1.2f, Goes = 0.35f;  // metres, shares a second
    if (!_pIsPlayer()) return;
    const bool fights =
        _pIsAlive() && SeaMatch::_pGamePlayActive() && !ActorDataBoat::FindFoesNear(*_actorLogicBoat, Near).empty();
    _hush = MoveTowards(_hush, fights ? 1 : 0, (fights ? Comes : Goes) * Time::Delta());
    WaterSurface::SetHush({_pPosition(), _hush});
}
