// Hits, death and coming back; the pirate who goes ashore.
#include "actors/MatchDisplay.h"
#include "actors/eDamageType.h"
#include "islands/CannonHopperSpawner.h"
#include "islands/ControllerIslandHop.h"
#include "islands/ControllerIslandShop.h"
#include "islands/LandingArea.h"
#include "islands/TriggerDockForHop.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "net/pools/PoolHubLocal.h"
#include "presentation/audio/HapticManager.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Collider.h"
#include "runtime/physics/Physics.h"
#include "runtime/picture/ParticleSystem.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/BoatSinker.h"
#include "ships/ConeFire.h"
#include "ships/ControllerDamageIndicators.h"
#include "ships/HitFlash.h"
#include "ships/SeaMatch.h"
#include "ships/Wobbler.h"
#include "ships/pickups/ControllerPowerUps.h"
#include "ships/pickups/PickupBase.h"
#include "ui/hud/ScreenIslandHop.h"

// ---- hits ----

void ActorVisualBoat::TakeDamage(float amount, Vec3 place, Vec3, int damageType, int damagerId) {
    // The player's own ship counts as taken even if he hurt himself; dealt means that his ship hit
    // another. Hits between other ships flash at half strength, so that his own stand out.
    const ActorLogicBoat* const player = ActorDataBoat::FindLocalPlayerBoat();
    const bool isTaken = _pIsPlayer(), isDealt = !isTaken && player && player->_pIdActor() == damagerId;
    const float light = isTaken || isDealt ? 1 : 0.5f;
    const Colour colour = isDealt ? Colour{1, 0.78f, 0.24f} : Colour();
    const auto feel = [isTaken](eHapticType type) {
        if (isTaken) HapticManager::DoHaptic(type);
    };
    bool showsNumber = true;
    switch (eDamageTypeProject(damageType)) {
        case eDamageTypeProject::METEOR:
            // A meteor adds its blast and then falls through to everything a cannonball does.
            Play(_pfxMeteorImpact);
            PlaySound("GAME_EXPLODE_LARGE", _pPosition());
            [[fallthrough]];
        case eDamageTypeProject::CANNON_BALL:
        case eDamageTypeProject::GAS:
        case eDamageTypeProject::BLUNDERBUSS:
            SimulateCannonHit();
            if (_wobbler) _wobbler->LeanAwayFrom(place);
            Jolt(1);
            if (_hitFlash) _hitFlash->Strike(light, colour);
            feel(eHapticType::LIGHT_IMPACT);
            if (isTaken) ControllerCamera::Shake(0.3f);
            if (isTaken || isDealt) PlaySound(isTaken ? "GAME_HIT_TAKEN" : "GAME_HIT_DEALT", _pPosition());
            break;
        case eDamageTypeProject::STORM:
            // The storm hurts all the time, so it shows no numbers, and its effects wait for the
            // timer. Hits that come within 0.9 seconds of the last gust show nothing.
            showsNumber = false;
            if (_timerGust > 0) break;
            _timerGust = TIME_BETWEEN_GUSTS;
            SufferGust();
            feel(eHapticType::WARNING);
            break;
        case eDamageTypeProject::DOT:
            if (_wobbler) _wobbler->DotDamageVibrate();
            break;
        case eDamageTypeProject::ABSORBED:
            if (_hitFlash) _hitFlash->Strike(1, {0.45f, 0.8f, 1});  // a shield has taken it
            break;
        default:  // an arm of the kraken, a boulder
            if (_hitFlash && amount >= 1) _hitFlash->Strike(light, colour);
    }
    // An absorbed hit may come with an amount of 0 and is still tallied; other hits of 0 are not.
    if (showsNumber && (amount > 0 || damageType == int(eDamageTypeProject::ABSORBED)))
        _damageNumbers->TallyDamage(amount, damageType);
}

// It blows from outside the ring, and heels the ship towards the middle.
void ActorVisualBoat::SufferGust() {
    Jolt(0.5f);
    constexpr Colour Lightning{0.66f, 0.42f, 1};
    if (_hitFlash) _hitFlash->Strike(_pIsPlayer() ? 0.8f : 0.4f, Lightning);
    if (_pIsPlayer()) ControllerCamera::Shake(0.2f);
    if (!_wobbler) return;
    _wobbler->DotDamageVibrate();
    // Twice the ship's position is a point farther out on the same line from the middle: a ship at
    // (30, 0, 40) leans away from (60, 0, 80), and so towards the origin.
    _wobbler->LeanAwayFrom(_pPosition() * 2, 12);
}

void ActorVisualBoat::SimulateCannonHit() {
    if (_wobbler) _wobbler->CannonHitJolt();
}

// Hulls that rub against each other thud once.
void ActorVisualBoat::OnCollision() {
    if (_timerCollisionAudio <= 0 && _isInCameraViewPart) PlaySound("GAME_SHIP_COLLIDE", _pTargetPos());
    // Set again at each contact, heard or not, so the ships must stay apart for three seconds
    // before the next thud. With contacts at 0, 2 and 4 seconds, only the first is heard.
    _timerCollisionAudio = TIME_BETWEEN_COLLISION_AUDIO_MIN;
}

// Both hulls roll away from each other, and splinters fly, and the sea is squeezed up between them. Once, as the thud.
void ActorVisualBoat::BumpInto(ActorVisualBoat& other) {
    // This reads the timer but does not start it; OnCollision does. For the same contact this must
    // therefore be called first, or it would return here.
    if (_timerCollisionAudio > 0) return;
    // Each ship leans away from the other, so the loop runs over the pair in both orders. A hull
    // without a wobbler is passed over, but the other still rolls.
    for (const auto& [ship, from] : {std::pair{this, &other}, std::pair{&other, this}}) {
        if (!ship->_wobbler) continue;
        ship->_wobbler->LeanAwayFrom(from->_pPosition(), 14);
        ship->_wobbler->CannonHitJolt();
    }
    Vec3 between = Lerp(_pPosition(), other._pPosition(), 0.5f);
    // The sea lies at height 0, and the splashes belong on it whatever the heights of the hulls.
    between.y = 0;
    // At right angles to the line between the ships and level, so it points along the gap. The two
    // splashes land 1.4 to either side of the middle.
    const Vec3 along = Cross(Vec3::Up(), other._pPosition() - _pPosition()).Normalised();
    if (_pfxRammed) {
        _pfxRammed->transform().SetPosition(between + Vec3::Up());
        Play(_pfxRammed);
    }
    for (const float metres : {-1.4f, 1.4f})
        PoolHubLocal::ShowEffect(ePooledTypeLocal::FX_SPLASH, between + along * metres);
    ControllerCamera::Shake(0.3f);
}

// ---- death ----

void ActorVisualBoat::OnDeath(bool quiet, int damageType, int killerId) {
    // The exchange reads and clears the flag in one step, so repeated news of the same death ends
    // here. ShowAfloat sets it again, and without that the next death would go unseen.
    if (!std::exchange(_isAfloat, false)) return;  // its owner may tell it again and again
    ActorVisualProject::OnDeath(quiet, damageType, killerId);
    _damageNumbers->OnOwnerDeath();
    ReturnHudMarker();
    // Both the stored fill and the shown cones are emptied, so that no half-loaded cone is left
    // beside a sinking ship.
    _port.fill = _starboard.fill = _bow.fill = 0;
    for (const Ref<ConeFire>& cone : {_coneFirePort, _coneFireStarboard, _coneFireBow})
        if (cone) cone->_pFillAmount(0);
    for (Loop loop : {LOOP_AMBIENCE, LOOP_DIVE}) StopLoop(loop);
    _actorDataBoat->SetFlagBoat(eBoatFlags::DAMAGED, false);
    SoundFacade::PlayOneShotSFX("GAME_PLAYER_DIE");
    SinkShip();
    // A quiet death still sinks the ship, but has no blast, no report to the match and no handing
    // over of power-ups.
    if (quiet) return;

    if (_isInCameraViewPart) {
        if (SceneObject* const blast = PoolHubLocal::ShowEffect(ePooledTypeLocal::FX_SHIP_KILLED, _pTargetPos())) {
            const Ref<Transform> camera = ControllerCamera::_pTransformCamera();
            Vec3 towardsCamera = (camera ? camera->Position() : Vec3()) - _pPosition();
            // Flattened so that the blast turns to the camera without tilting up towards it.
            towardsCamera.y = 0;
            blast->transform().SetForward(towardsCamera.Normalised());
        }
    }
    if (const auto& match = SeaMatch::Get()) match->OnBoatDeath(_pIdActor(), killerId, false);
    ClearLinks();

    // Who sinks a ship takes over its power-ups.
    const ActorLogicBoat* const killer = ActorDataBoat::FindActorLogicBoat(killerId);
    // Only in ranked play, and only if the killer still lives and is in use. The new link is held
    // by the killer's visual, so clearing this ship's own links does not touch it.
    if (killer && killer->_pIsAlive() && killer->_pIsInUse() && killer->_pActorVisBoat() &&
        SeaMatch::_pGamePlayActive() && SeaMatch::_pGameMode() == eGameModes::RANKED_MODE &&
        _actorLogicBoat->_pPowerUps())
        killer->_pActorVisBoat()->OnPowerUpConkerGain(_pPosition(),
                                                      _actorLogicBoat->_pPowerUps()->GetDataForPowerUpLeachBeam());
    // Steps from before the death must not be used to carry the ship on from where it went down.
    _remoteMotion.ForgetHistory();
}

void ActorVisualBoat::SinkShip() {
    _actorDataBoat->SetFlagBoat(eBoatFlags::SINKING, true);
    // Off while the sinker has the model; ShowAfloat turns it on again and also brings back the
    // line that is taken away next.
    if (_wobbler) _wobbler->SetEnabled(false);
    ShowLine({});  // round what is under water it would be a ghost
    if (_boatSinker)
        _boatSinker->StartSinking(*this, _actorDataBoat->_pTimeDeath() - 0.2f, {this, &ActorVisualBoat::OnShipSunk});
}

void ActorVisualBoat::OnShipSunk() {
    // The model's place and not the ship's, since it is the model that went down. The splash is
    // put at height 0, straight above it.
    const Vec3 place = _goModel->transform().Position();
    PoolHubLocal::ShowEffect(ePooledTypeLocal::FX_SPLASH, {place.x, 0, place.z}, 2.4f);  // the sea closes over it
    _goModel->SetActive(false);
    const bool sailsFreely = SeaMatch::_pIsEndless();
    if (!_pIsPlayer()) {
        // In endless play a bot's ship comes back at once, but only on the machine that owns it.
        if (sailsFreely && _actorLogicBoat->_pAssignedToBotUser() && _pIsLocalActor()) OnRespawn();
    } else {
        // The player is asked first: his display gets OnRespawn to call back, or nothing when he
        // can't return, as in a match that is not endless.
        const bool isAsked = sailsFreely && SeaMatch::_pGamePlayActive();
        MatchDisplay::Get()->ShowOwnShipGone(isAsked ? Callback<void()>(this, &ActorVisualBoat::OnRespawn) : nullptr);
    }
}

void ActorVisualBoat::OnRespawn() {
    // Before the ship forgets that its pirate is out.
    if (_pHopperIsActive()) ControllerIslandHop::ReturnLocalHopperToBoat(false, _actorIslandHopper);
    // The logic comes back only on the owning machine, in an endless game that is running. What
    // follows puts the looks in order on other machines too.
    if (SeaMatch::_pGamePlayActive() && SeaMatch::_pIsEndless() && _pIsLocalActor()) _actorLogicBoat->OnRespawn();
    _actorDataBoat->SetFlagBoat(eBoatFlags::SINKING, false);
    ClearAllFx();
    MatchDisplay::Get()->MarkShip(*this);
    ShowAfloat();
    // ClearAllFx has just stopped the ambience, so the player's must be started anew, after it.
    if (_pIsPlayer()) StartAmbience();
}

void ActorVisualBoat::ShowAfloat() {
    // Arms OnDeath again for the next sinking.
    _isAfloat = true;
    // Stopped before scale and turn are put right, so that the sinker does not go on moving a
    // model that has been set upright.
    if (_boatSinker) _boatSinker->StopSinking();
    if (_wobbler) _wobbler->SetEnabled(true);
    if (!_goModel) return;
    _goModel->transform().SetLocalScale(Vec3::One());
    _goModel->transform().SetLocalRotation(_turnLocalModelStart);  // it went down askew
    ShowLine(_ownLine);
    _goModel->SetActive(true);
}

void ActorVisualBoat::ReturnActor() {
    ActorVisualProject::ReturnActor();
    ClearAllFx();
    // Nothing is heard from where pooled ships lie.
    const Ref<Transform>& listensAt = SoundFacade::_pAudioListenerFollowTransform();
    // The listener is let go only if it hangs on this ship; if it follows something else, it stays
    // there.
    if (listensAt && listensAt->IsBelow(transform())) SoundFacade::MakeAudioListenerTrackTransform(nullptr);
}

void ActorVisualBoat::ClearAllFx() {
    StopLoop(LOOP_AMBIENCE);
    // Handing over clears everything but the ambience, so a full clearing is that plus the one
    // loop.
    OnHandedOver();
}

void ActorVisualBoat::OnHandedOver() {
    ClearLinks();
    ReturnHudMarker();
    ClearTrail();
    for (Loop loop : {LOOP_DIVE, LOOP_SLEEP, LOOP_ROCKOUT}) StopLoop(loop);
    // Parts may be missing from a template, so each is tested. Stopping is followed by clearing,
    // so that particles already out do not linger on a ship that changes hands or goes back to its
    // pool.
    for (const Ref<ParticleSystem>& effect :
         {_pfxDamage, _pfxThruster, _pfxPoisonedLoop, _pfxBurnEmLoop, _pfxBananageddon, _pfxSleepLoop, _pfxAsleep,
          _pfxDiveLoop, _pfxRocking, _pfxFrozen, _pfxCursed}) {
        if (!effect) continue;
        effect->Stop();
        effect->Clear();
    }
    // Shrunk to nothing and not switched off, so whatever shows them again has to give them back
    // their scale.
    for (const Ref<SceneObject>& sign : {_goIce, _goSleepyHat})
        if (sign) sign->transform().SetLocalScale({});
    // Movement recorded so far must not steer the ship under its new owner or in its next life.
    _remoteMotion.ForgetHistory();
}

// ---- chests and the pirate ashore ----

void ActorVisualBoat::OnBankedChest() {
    // The count is read from the logic, so it must be up to date before this is called. Listeners
    // get the total and not the difference.
    const int chests = _actorLogicBoat->_pNumChests();
    _OnAnyBoatChestNumberChange(_pIdActor(), chests);
    _OnBoatChestNumberChange(chests);
    if (_pIsPlayer()) _OnPlayerBoatChestNumberChange(chests);
}

void ActorVisualBoat::SendOutIslandHopper() {
    // Only the owning machine sends the pirate out, and only while the ship's flags allow it.
    if (!_actorDataBoat || !_actorIslandHopper || !_pIsLocalActor() ||
        !_actorDataBoat->CheckFlagBoat(eBoatFlags::CAN_ISLAND_HOP))
        return;
    const TriggerDockForHop* const dock = _actorLogicBoat->_pHoppableIslandTrig();
    const Ref<ControllerIslandHop> island = dock ? dock->_pHoppableIsland() : nullptr;
    if (!island || island->_pIsLocked()) return;
    _actorIslandHopper->_pControllerIsland(island);
    const Ref<Transform> start = island->GetStartTransByIndex(dock->_pStartPosIndex());
    if (_pIsPlayer()) {
        const Ref<LandingArea> area = island->GetStartAreaByIndex(dock->_pStartPosIndex());
        // One of the two is enough for the player, and OnHopperCannonSpawnRequest relies on that:
        // it reads the target's position without a further test. The landing area wins, and the
        // plain start is passed on only without it.
        if (!area && !start) return;
        if (ScreenIslandHop::_pInstance()) ScreenIslandHop::_pInstance()->_pActorLocal(_actorIslandHopper);
        island->OnHopLocalPlayerToIsland();
        OnHopperCannonSpawnRequest(area, area ? nullptr : start);
    } else {
        // Other ships on this machine use no landing area and no cannon, so they need the start
        // itself.
        if (!start) return;
        _actorIslandHopper->InitialiseActor();
        _actorIslandHopper->DeployHopper(_pTargetTrans(), start->Position());
    }
    // Set past all the early returns, so that a trip that does not begin leaves the flags alone.
    // Other machines show or hide their copy of the pirate by the first of these flags.
    _actorDataBoat->SetFlagBoat(eBoatFlags::HOPPER_ACTIVE | eBoatFlags::DOCKED_WITH_ISLAND, true);
    _actorLogicBoat->StopMovement();
}

void ActorVisualBoat::OnHopperCannonSpawnRequest(const Ref<LandingArea>& landingArea,
                                                 const Ref<Transform>& islandTarget) {
    auto* const spawner = PoolHubLocal::Take<CannonHopperSpawner>(ePooledTypeLocal::HOPPER_CANNON_FIRE);
    const Ref<Transform> target = landingArea ? Ref<Transform>(landingArea->transform()) : islandTarget;
    if (spawner) spawner->SetUpAndGo(*this, target, landingArea, *_actorIslandHopper);
    else _actorIslandHopper->DeployHopper(_pTargetTrans(), target->Position());  // no cannon is free
}

void ActorVisualBoat::RecallIslandHopper(bool alive) {
    // Makes a second recall harmless, since the first one on the owning machine clears the flag.
    if (!_pHopperIsActive()) return;
    _actorIslandHopper->RecallToShip(alive);
    // The flags are the owner's to change; other machines just show the pirate coming home.
    if (!_pIsLocalActor()) return;
    _actorDataBoat->SetFlagBoat(eBoatFlags::HOPPER_ACTIVE | eBoatFlags::DOCKED_WITH_ISLAND, false);
    if (!_pIsPlayer()) return;
    const ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat();
    // The camera had gone ashore with the player's pirate and is brought back to his ship, or
    // given no target if he has none.
    ControllerCamera::Show(ship ? Ref<Transform>(ship->transform()) : nullptr, eCameraMods::SHIP_FOLLOW);
}

// On other machines the pirate is where the ship's flags say.
void ActorVisualBoat::UpdateHopperOfOthers() {
    if (_pIsLocalActor() || !_actorIslandHopper) return;
    const bool isOut = _actorIslandHopper->Object().IsActiveSelf();
    // Acts only when picture and flag differ, so the pirate is sent or recalled once per change
    // and not in each frame.
    if (isOut == _pHopperIsActive()) return;
    if (isOut) _actorIslandHopper->RecallToShip(true);  // a lost chest is told by the match
    else _actorIslandHopper->DeployHopper(nullptr, {});
}

void ActorVisualBoat::UpdateShopOfOthers() {
    if (_pIsLocalActor() || !_pIsAlive()) return;
    using namespace GlobalDefines;
    // A diving ship collides with other layers, so the search has to use the matching mask.
    const bool dives = _actorDataBoat->CheckFlagBoat(eBoatFlags::DIVING);
    const int count = Physics::Overlap(_pPosition(), _actorDataBoat->_pSphereCastRadius(),
                                       uint32_t(dives ? LAYERMASK_SHIP_COLLISION_DIVING : LAYERMASK_SHIP_COLLISION),
                                       Triggers::Count, _collisions);
    // With nothing at all nearby, the wait begins anew.
    if (count == 0) _chestShopTimer = 0;
    for (int i = 0; i < count; ++i) {
        const Collider* const collider = _collisions[size_t(i)].Get();
        // The search finds the ship's own collider too. Of the rest, only objects on the trigger
        // layer can be shops.
        if (!collider || &collider->Object() == &Object() || collider->Object().Layer != LAYER_BOAT_TRIGGER) continue;
        ControllerIslandShop* const shop = collider->Object().Get<ControllerIslandShop>();
        if (!shop) continue;
        // Time counts only while there are chests aboard; without them it falls back to 0. The
        // limit must be passed and not just reached: with 2 seconds to sell and frames of half a
        // second, the sale comes in the fifth frame.
        _chestShopTimer = _actorLogicBoat->_pNumChests() > 0 ? _chestShopTimer + Time::Delta() : 0;
        if (_chestShopTimer <= _actorLogicBoat->_pTimeToSellChests()) continue;
        shop->SetUpSalesProcedureWithBoat(*this, 1);
        // Starts the wait over, so a ship that stays for another sale waits the full time again.
        _chestShopTimer = 0;
    }
}
