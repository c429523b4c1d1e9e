#include "match/FreeSailTreasureIsland.h"

#include "actors/MatchDisplay.h"
#include "engine/core/PlaneExtensions.h"
#include "islands/ControllerIslandHop.h"
#include "islands/cameras/ControllerIslandRevealCamera.h"
#include "net/pools/PoolHubLocal.h"
#include "presentation/audio/HapticManager.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/Moments.h"
#include "runtime/core/Time.h"
#include "runtime/physics/SphereCollider.h"
#include "runtime/picture/ParticleSystem.h"
#include "runtime/picture/WaterSurface.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/SeaMatch.h"

DESCRIBE(FreeSailTreasureIsland, RisingIsland, _transCamLookAtOnRaise, _signsPFX, _hapticFreq, _revealCamera)

void FreeSailTreasureIsland::OnCreation() {
    _controllerIsland = Object().GetBelow<ControllerIslandHop>(true);
    RisingIsland::OnCreation();
}

Vec3 FreeSailTreasureIsland::_pPosRaiseCamTarget() const {
    return (_transCamLookAtOnRaise ? *_transCamLookAtOnRaise : transform()).Position();
}
bool FreeSailTreasureIsland::_pRevealCameraIsPlaying() const {
    return _revealCamera && _revealCamera->_pIsPlayingCamera();
}

void FreeSailTreasureIsland::Announce(float secondsLeft) {
    constexpr float Notice = 3;  // seconds
    if (_pCurrentIslandState() != eIslandState::HIDDEN || secondsLeft > Notice) return;
    if (_signsPFX && !_signsPFX->IsPlaying()) _signsPFX->Play();
    CarryOff(std::max(secondsLeft, 0.3f));
}

// Each machine moves its own ships.
void FreeSailTreasureIsland::CarryOff(float secondsLeft) const {
    constexpr float Beside = 4, Fastest = 13;  // metres off the coast; metres a second
    const SphereCollider* const coast = Object().GetBelow<SphereCollider>(true);
    const float room = (coast ? coast->Radius() : 0) + Beside;
    for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats()) {
        if (!ship || !ship->_pIsInUse() || !ship->_pIsAlive() || !ship->_pIsLocalActor()) continue;
        Vec3 out = Extensions::Level(ship->_pPosition() - _pPosition());
        const float missing = room - out.Length();
        if (missing <= 0) continue;
        out = out.Length() > 0.1f ? out.Normalised() : ship->_pForward();
        ship->_pPosition(ship->_pPosition() + out * (std::min(missing / secondsLeft, Fastest) * Time::Delta()));
    }
}

void FreeSailTreasureIsland::OnRaise() {
    HapticManager::DoHaptic(eHapticType::HEAVY_IMPACT);
    // In a battle it is there before one could turn to it.
    if (_revealCamera && SeaMatch::_pIsEndless()) _revealCamera->PlayCamera();
    constexpr float Height = 1.5f;  // metres
    WaterSurface::Surge(_pPosition(), Height);
    MatchDisplay::Get()->ShowLocalisedBannerMessage("IN_GAME_MESSAGING.ISLAND_APPEARED.TITLE",
                                                    "IN_GAME_MESSAGING.ISLAND_APPEARED.SUBTITLE");
}

void FreeSailTreasureIsland::OnSink() {
    MatchDisplay::Get()->ShowLocalisedBannerMessage("IN_GAME_MESSAGING.ISLAND_SINK.TITLE",
                                                    "IN_GAME_MESSAGING.ISLAND_SINK.SUBTITLE");
}

void FreeSailTreasureIsland::OnRisen() {
    HapticManager::DoVibrate();
    if (_revealCamera) _revealCamera->StopCamera();
    Moments::_OnIslandRisen();
}

void FreeSailTreasureIsland::OnStateEntered(eIslandState before) {
    if (_controllerIsland) {
        _controllerIsland->_pIsLocked(!_pHasRisen());
        if (before == eIslandState::HIDDEN) _controllerIsland->ResetIslandForRepeatUse();
    }
    if (_signsPFX) _signsPFX->Stop();
    _hapticTime = 0;
    if (_pIsMoving() && SoundFacade::_pExists())
        SoundFacade::_pInstance()->PlayOneShotSFX("GAME_ISLAND_RAISE", _pPosition());
}

void FreeSailTreasureIsland::EachFrame() {
    RisingIsland::EachFrame();
    if (_pIsMoving()) Rumble();
}

// The whole sea feels it, who is near most.
void FreeSailTreasureIsland::Rumble() {
    if ((_hapticTime += Time::Delta()) <= _hapticFreq) return;
    _hapticTime = 0;
    HapticManager::DoHaptic(eHapticType::HEAVY_IMPACT);
    constexpr float Strongest = 0.3f, Reach = 120;  // metres
    constexpr float Least = 0.5f;                   // a share of the strongest, wherever one is
    const float away = Distance(ControllerCamera::_pPosCamera(), _pPosition());
    ControllerCamera::Shake(Strongest * std::max(1 - away / Reach, Least));
    for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats()) {
        if (!ship || !ship->_pIsInUse() || !ship->_pIsAlive() || !ship->_pActorVisBoat()) continue;
        ship->_pActorVisBoat()->Jolt(0.5f);
        if (!ControllerCamera::IsInView(ship->_pPosition())) continue;
        constexpr float Astern = 4.5f;  // metres: there it hides no hull
        PoolHubLocal::ShowEffect(ePooledTypeLocal::FX_SPLASH, ship->_pPosition() - ship->_pForward() * Astern);
    }
}
