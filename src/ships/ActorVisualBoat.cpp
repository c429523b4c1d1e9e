/*
 * Shows a ship and what happens to it: model, sails, flags, outline, fire cones and sounds. Each
 * frame reads the flags and synced values of the data, logic and message parts, which
 * InitialiseActorVisual looks up. Visibility, markers and other state are updated first, then the
 * effects that matter only where somebody watches. Changes are found by comparing a value with
 * that of the frame before, so the order of reading and storing matters. OnCreation has to run
 * before InitialiseActorVisual, which uses the damage numbers made there.
 */
#include "ships/ActorVisualBoat.h"

#include "actors/MatchDisplay.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "net/UserData.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/Crew.h"
#include "progression/GameData.h"
#include "runtime/core/Application.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Cloth.h"
#include "runtime/picture/KeptInView.h"
#include "runtime/picture/MeshRenderer.h"
#include "runtime/picture/Outline.h"
#include "runtime/picture/ParticleSystem.h"
#include "runtime/picture/Trail.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/BoatSinker.h"
#include "ships/ConeFire.h"
#include "ships/ControllerDamageIndicators.h"
#include "ships/GunRecoil.h"
#include "ships/HitFlash.h"
#include "ships/SeaMatch.h"
#include "ships/ShipSailWindBehaviour.h"
#include "ships/Wobbler.h"
#include "ships/links/ShipLinkConkerPowerUp.h"
#include "ships/links/ShipLinkLifeSteal.h"
#include "ships/links/ShipLinkWeighAnchor.h"
#include "ships/shots/Cannon.h"
#include "weather/ControllerWindDirection.h"

DESCRIBE(ActorVisualBoat, ActorVisualProject, _cannons, _actorIslandHopper, _trail, _flags, _flagWindSpeedModifier,
         _coloursOfFoes, _pfxDamage, _pfxThruster, _coneFirePort, _coneFireStarboard, _coneFireBow, _pfxFastAimPort,
         _pfxFastAimStartboard, _pfxFastAimBow, _pfxDiveStartEnd, _pfxDiveLoop, _pfxSleepStartEnd, _pfxSleepLoop,
         _pfxAsleep, _pfxRocking, _pfxDragonBreath, _pfxSirenScream, _pfxPoisonedLoop, _pfxBurnEmLoop, _pfxMeteorImpact,
         _pfxRammed, _pfxBananageddon, _pfxFrozen, _pfxCursed, _goSleepyHat, _goIce, _goAnchor, _goModel,
         _goIslandShipMarkerBeam, _remoteRotationDampening, _boatSinker, _markerDamage, _vfxOutline, _hitFlash)

ActorVisualBoat::ActorVisualBoat() = default;
// Defaulted here, where ControllerDamageIndicators is a complete type, as the unique_ptr that
// holds one needs to delete it.
ActorVisualBoat::~ActorVisualBoat() = default;

// ---- how it is ----

int ActorVisualBoat::_pNetworkIdOfUserInControl() const {
    return _actorLogicBoat ? _actorLogicBoat->_pNetworkIdOfUserInControl() : -1;
}
Vec2 ActorVisualBoat::_pForward2D() const {
    const Vec3 forward = _pForward();
    // Made length 1 again after the height is dropped: a bow pointing to (0, 0.6, 0.8) gives (0,
    // 0.8) and then (0, 1).
    return Vec2{forward.x, forward.z}.Normalised();
}
bool ActorVisualBoat::_pIsSinking() const {
    return _actorDataBoat && _actorDataBoat->CheckFlagBoat(eBoatFlags::SINKING);
}
// Being dead isn't enough: the model must be hidden too. A ship without a model never counts as
// sunk.
bool ActorVisualBoat::_pIsSunk() const { return !_pIsAlive() && _goModel && !_goModel->IsActiveSelf(); }
bool ActorVisualBoat::_pHopperIsActive() const {
    return _actorIslandHopper && _actorDataBoat && _actorDataBoat->CheckFlagBoat(eBoatFlags::HOPPER_ACTIVE);
}
bool ActorVisualBoat::IsHiddenFromOthers() const {
    return !_pIsPlayer() && _actorLogicBoat && _actorLogicBoat->_pIsInVisibleToRemotes();
}
bool ActorVisualBoat::Has(eBoatFlags flag) const {
    // Flags of a dead ship, or outside play, count as not set. The data part must be there, as it
    // isn't checked.
    return SeaMatch::_pGamePlayActive() && _pIsAlive() && _actorDataBoat->CheckFlagBoat(flag);
}

// ---- how it looks ----

void ActorVisualBoat::ApplySkin(int skinIdx) {
    // Cleared first, so that an unknown ship or skin leaves none behind instead of the former one.
    // The model isn't touched then.
    _currentSkin = nullptr;
    const Ref<Ship> ship = GameData::_pInstance() && _actorDataBoat
                               ? GameData::_pInstance()->GetShipDataByInternalId(_actorDataBoat->_pInternalId())
                               : nullptr;
    if (ship) _currentSkin = ship->GetSkin(skinIdx);
    if (_currentSkin) _currentSkin->ApplyToShip(Object());
}

void ActorVisualBoat::ApplyCrewSails(const Ref<Crew>& crewFront, const Ref<Crew>& crewRear) {
    if (!_actorDataBoat) return;
    // Each sail is optional: without a crew for it, that sail stays as it is.
    if (crewFront) crewFront->ApplySailToShipModel(eFrontOrRear::FRONT, Object(), _actorDataBoat->_pInternalId());
    if (crewRear) crewRear->ApplySailToShipModel(eFrontOrRear::REAR, Object(), _actorDataBoat->_pInternalId());
}

void ActorVisualBoat::ToggleOutline(bool enabled, Colour colour) {
    // Remembered apart from what is drawn, because ShowColours reads the ship's team from it.
    // ShowLine alone changes the line but not the team.
    _ownLine = enabled ? std::optional(colour) : std::nullopt;
    ShowLine(_ownLine);
}
void ActorVisualBoat::ShowLine(std::optional<Colour> colour) {
    if (!_vfxOutline) return;
    _vfxOutline->SetEnabled(colour.has_value());
    if (!colour) return;
    // On a view 1000 pixels high that makes 4.6 pixels for the player's ship and 3.6 for others.
    constexpr float WidthOfPlayers = 0.0046f, WidthOfOthers = 0.0036f;  // of the view's height
    _vfxOutline->SetColour(*colour);
    _vfxOutline->SetWidth(_pIsPlayer() ? WidthOfPlayers : WidthOfOthers);
}
void ActorVisualBoat::OnTurnedToZombie() {
    if (GameData::_pInstance()) ToggleOutline(true, GameData::_pInstance()->_pTeamDataCurseMode_Zombies()._color);
}

void ActorVisualBoat::OnNewNetworkOwnerSet() {
    if (_pIsPlayer()) {
        StartAmbience();
        ToggleOutline(true);  // white, unless the rules show teams
    }
    // Places told by the former owner must not be joined with those of the new one into one
    // movement.
    _remoteMotion.ForgetHistory();
}

// Hidden while the camera follows the pirate who is fired from it.
void ActorVisualBoat::SetLocalModelState(bool shown, bool isFiringCannon) {
    if (!_pIsPlayer() || !_pIsLocalActor()) return;
    if (_goModel->IsActiveSelf() != shown) _goModel->SetActive(shown);
    // UpdateVisibility keeps its hands off while this is set. Without it, the hidden model of a
    // living ship would be brought back in the next frame.
    _isFiringCannon = isFiringCannon;
}

void ActorVisualBoat::StartAmbience() {
    // Stopped first, so that a second call doesn't lay one loop over another. A ship without a
    // named sound stays silent.
    StopLoop(LOOP_AMBIENCE);
    if (_actorDataBoat && !_actorDataBoat->_pAmbientAudio().empty())
        _loops[LOOP_AMBIENCE] = SoundFacade::PlayLoopingSFX(_actorDataBoat->_pAmbientAudio());
}

void ActorVisualBoat::ReturnHudMarker() { MatchDisplay::Get()->UnmarkShip(_pIdActor()); }
void ActorVisualBoat::ClearTrail() {
    if (!_trail) return;
    _trail->Clear();
    // Emission ends as well, whereas OnTeleport only clears the trail and lets it go on from the
    // new place.
    _trail->_emitting = false;
}
void ActorVisualBoat::OnTeleport() {
    // Otherwise the trail would stretch from the old place to the new one. Ships steered elsewhere
    // also take their synced heading at once.
    if (_trail) _trail->Clear();
    if (!_pIsLocalActor() && _actorMsgsBoat) _pRotation(Quat::About(Vec3::Up(), _actorMsgsBoat->_pRotationSync()));
}

// ---- each frame ----

void ActorVisualBoat::EachFrame() {
    if (!_pIsInUse()) return;
    ActorVisualProject::EachFrame();
    if (!_actorMsgsBoat) return;
    UpdateVisibility();
    UpdateHopperOfOthers();
    UpdateModeMarkers();
    UpdateDive();
    UpdateLinks();
    UpdatePrediction();
    UpdateShopOfOthers();
    if (!Application::IsUnseen()) UpdateLooks();
}

// What is only for eyes and ears.
void ActorVisualBoat::UpdateLooks() {
    _damageNumbers->Update();
    UpdateFireCones();
    UpdateLoopingEffects();
    UpdateSleep();
    UpdateRockOut();
    UpdateFrozen();
    UpdateTint();
    UpdateShove();
    UpdateFlags();
    UpdateAnchor();
    // Rocks and palms don't open before what is not there.
    if (auto* const kept = Object().Get<KeptInView>())
        kept->SetEnabled(_goModel->IsActiveSelf() && !IsHiddenFromOthers());
    FollowWithLoops();
    // Pointers let the loop change the fields themselves. A timer may end a little below 0: with
    // 0.01 left, a frame of 0.016 makes it -0.006, and there it rests.
    for (float* const timer : {&_timerCollisionAudio, &_timerGust})
        if (*timer > 0) *timer -= Time::Delta();
}

// On other machines a ship comes back when its flags say that it lives.
void ActorVisualBoat::UpdateVisibility() {
    if (IsHiddenFromOthers() || _isFiringCannon ||
        _actorDataBoat->CheckFlagBoat(eBoatFlags::DIVING | eBoatFlags::SINKING) ||
        _goModel->IsActiveSelf() == _pIsAlive())
        return;
    if (_pIsAlive()) OnRespawn();
    else _goModel->SetActive(false);
}

void ActorVisualBoat::UpdateFireCones() {
    if (!_pIsPlayer()) return;
    // True for the one frame in which the port side becomes full, say from 0.97 to 1. It must be
    // worked out before UpdateFireCone overwrites the old fill.
    _didPlayerCannonsRecharge = !_firstUpdate && _port.fill == 1 && _port.was < 1;
    UpdateFireCone(_port, _coneFirePort.Get(), _pfxFastAimPort.Get());
    UpdateFireCone(_starboard, _coneFireStarboard.Get(), _pfxFastAimStartboard.Get());
    UpdateFireCone(_bow, _coneFireBow.Get(), _pfxFastAimBow.Get());
}
void ActorVisualBoat::UpdateFireCone(FireCone& cone, ConeFire* shown, ParticleSystem* burst) {
    // The last picture of a match shows the ship alone.
    if (shown) shown->_pFillAmount(SeaMatch::_pGamePlayActive() ? cone.fill : 0);
    if (_firstUpdate) return;
    // The burst marks the start of filling: from 0 to 0.05 it plays, from 0.05 to 0.1 it doesn't.
    // The old fill is replaced only afterwards.
    if (cone.fill != 0 && cone.was == 0 && _actorDataBoat->CheckFlagBoat(eBoatFlags::FAST_LOCK_ON)) Play(burst);
    cone.was = cone.fill;
}

void ActorVisualBoat::UpdateModeMarkers() {
    // One flag serves both modes; the match's objective decides whether it means a flag or the
    // skull.
    const bool carries = _actorDataBoat->CheckFlagBoat(eBoatFlags::HAS_CTF_FLAG);
    const eObjective objective = SeaMatch::_pObjective();
    _hasFlag.is = carries && objective == eObjective::FLAGS;
    _hasSkull.is = carries && objective == eObjective::SKULL;
    _hasCurse.is = _actorDataBoat->_pIsZombie();

    // These reactions come before the markers are told, since telling brings the old state level
    // with the new and the change could no longer be seen.
    if (_hasCurse.is && !_hasCurse.was) OnTurnedToZombie();
    if (_hasCurse.is != _hasCurse.was) DyeSails();
    const UserData* const user = _actorDataBoat->_pUserData();
    if (_hasFlag.is && !_hasFlag.was && user && SeaMatch::Get()) SeaMatch::Get()->OnFlagTaken(*user);
    const auto tell = [](Marker& marker, const Event<bool>& onChanged) {
        // The new state is stored before listeners are called, and they hear of changes only.
        if (std::exchange(marker.was, marker.is) != marker.is) onChanged(marker.is);
    };
    tell(_hasFlag, _OnHasFlagChanged);
    tell(_hasSkull, _OnHasSkullChanged);
    tell(_hasCurse, _OnHasCurseChanged);
}

// Whoever lies alongside is told from the player by the largest thing there is to see of a ship.
void ActorVisualBoat::DyeSails() {
    constexpr Colour Rotten{0.47f, 0.68f, 0.25f}, Canvas{0.98f, 0.95f, 0.88f};
    constexpr float Dyed = 0.55f;  // the crew's signs still show
    std::optional<Colour> dye;
    // The curse outweighs the colours of a team or foe. Otherwise each channel goes 0.55 of the
    // way from canvas: a green of 0.95 towards 0.1 becomes about 0.48. The player's own uncursed
    // sails get no dye.
    if (_hasCurse.is) dye = Rotten;
    else if (_colours && !_pIsPlayer()) dye = Lerp(Canvas, *_colours, Dyed);
    for (ShipSailWindBehaviour* const sail : Object().GetAll<ShipSailWindBehaviour>()) sail->Dye(dye);
}

// Foes fly red, friends and the player what their rules or ships give them.
void ActorVisualBoat::ShowColours() {
    const ActorLogicBoat* const player = ActorDataBoat::FindLocalPlayerBoat();
    // A line in the default colour only marks the player's own ship, so it doesn't count as a
    // team's.
    const bool isInTeam = _ownLine && _ownLine != Colour();
    if (!player && !isInTeam) return;  // his ship is gone: who was a foe still is
    // Without its line a ship of a team still flies its colours in the last picture.
    if (!isInTeam && _colours && !SeaMatch::_pGamePlayActive()) return;
    const bool isFoe = player && !_pIsPlayer() && player->_pAllegiance() != _pAllegiance();
    std::optional<Colour> colours;
    // A team's colour comes first, even for a foe. Red is for foes without one, and whoever is
    // neither gets no colours.
    if (isInTeam) colours = _ownLine;
    else if (isFoe) colours = _coloursOfFoes;
    // Stores the new colours and stops if they are the old ones, so materials are touched only at
    // a change. DyeSails reads the stored value and therefore has to come after.
    if (colours == std::exchange(_colours, colours)) return;
    DyeSails();
    // Stays empty without colours, so that the override then given to the flags names no _Flag
    // colour.
    MaterialValues dye;
    if (colours) dye.SetColour(Material::Id("_Flag"), *colours);
    for (const Ref<Cloth>& flag : _flags)
        if (MeshRenderer* const renderer = flag ? flag->Object().Get<MeshRenderer>() : nullptr)
            renderer->SetOverride(dye);
}

void ActorVisualBoat::UpdateFlags() {
    ShowColours();
    const Vec3 wind = ControllerWindDirection::_pDirectionOfWind3d() * _flagWindSpeedModifier;
    for (const Ref<Cloth>& flag : _flags) {
        if (!flag) continue;
        flag->SetExternalAcceleration(wind);
        // Gusts of half the wind's strength on top of the steady pull: with a wind of (4, 0, 0)
        // they get (2, 0, 0).
        flag->SetRandomAcceleration(wind * 0.5f);
    }
}

void ActorVisualBoat::Jolt(float share) {
    if (_wobbler) _wobbler->Squash(share);
    for (ShipSailWindBehaviour* const sail : Object().GetAll<ShipSailWindBehaviour>()) sail->Flap();
}

// ---- life ----

void ActorVisualBoat::OnCreation() {
    ActorVisualProject::OnCreation();
    if (_goModel) {
        _divingModel.SetUp(_goModel->transform());
        // The model's turn at rest, kept before anything tilts it.
        _turnLocalModelStart = _goModel->transform().LocalRotation();
    }
    // A sinker that is already assigned keeps its own setup; one is added only where there is none
    // and a model to sink.
    if (!_boatSinker && _goModel) {
        _boatSinker = Object().Add<BoatSinker>();
        _boatSinker->SetupSink(_goModel->transform(), -2);
    }
    _damageNumbers = std::make_unique<ControllerDamageIndicators>(_markerDamage);
}

void ActorVisualBoat::InitialiseActorVisual() {
    ActorVisualProject::InitialiseActorVisual();
    _remoteMotion.Stop();
    _actorDataBoat = Object().Get<ActorDataBoat>();
    _actorLogicBoat = Object().Get<ActorLogicBoat>();
    _actorMsgsBoat = Object().Get<ActorMessagesBoat>();
    _wobbler = Object().GetBelow<Wobbler>(true);
    _gunRecoil = Object().GetBelow<GunRecoil>(true);
    if (_actorIslandHopper) {
        // The hopper learns whose it is before it is initialised, and only then is it called back
        // aboard.
        _actorIslandHopper->_pActorBoatOwner(this);
        _actorIslandHopper->InitialiseActor();
        _actorIslandHopper->RecallToShip(false);
    }
    ShowAfloat();  // whoever had it before may have left while it sank
    // States left from the last life would otherwise look like changes in the first frame of this
    // one.
    _diving = _tellingTale = _sleeping = _rocking = _frozen = {};
    ClearTrail();
    _damageNumbers->Initialise();
    // Also forgets the remembered line, so that the ship doesn't stay in its last team.
    ToggleOutline(false);
}

void ActorVisualBoat::OnDestruction() {
    ActorVisualProject::OnDestruction();
    // Looping sounds don't end by themselves and would outlast the ship.
    for (Loop loop : {LOOP_AMBIENCE, LOOP_DIVE, LOOP_SLEEP, LOOP_ROCKOUT}) StopLoop(loop);
}
