/*
 * Adds to the rising and sinking of the base class what players see, hear and feel of it. The base
 * class's hooks start the banners, the surge, the reveal camera and the sound, and lock or unlock
 * the shore. Each frame the base class goes first; then pickups are washed out of the island's way
 * and, while it moves, the sea rumbles. The time since the last thump starts anew with each state.
 */
#include "match/FreeSailTreasureIsland.h"

#include "actors/MatchDisplay.h"
#include "ai/AvoidableIsland.h"
#include "engine/core/PlaneExtensions.h"
#include "islands/ControllerIslandHop.h"
#include "islands/cameras/ControllerIslandRevealCamera.h"
#include "net/pools/PoolHubLocal.h"
#include "presentation/audio/HapticManager.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/Moments.h"
#include "runtime/core/Time.h"
#include "runtime/picture/WaterSurface.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/pickups/PickupBoat.h"

DESCRIBE(FreeSailTreasureIsland, RisingIsland, _transCamLookAtOnRaise, _hapticFreq, _revealCamera)

void FreeSailTreasureIsland::OnCreation() {
    _controllerIsland = Object().GetBelow<ControllerIslandHop>(true);
    _coast = Object().GetBelow<AvoidableIsland>(true);
    RisingIsland::OnCreation();
}

Vec3 FreeSailTreasureIsland::_pPosRaiseCamTarget() const {
    return (_transCamLookAtOnRaise ? *_transCamLookAtOnRaise : transform()).Position();
}
bool FreeSailTreasureIsland::_pRevealCameraIsPlaying() const {
    return _revealCamera && _revealCamera->_pIsPlayingCamera();
}

void FreeSailTreasureIsland::OnRaise() {
    HapticManager::DoHaptic(eHapticType::HEAVY_IMPACT);
    if (_revealCamera) _revealCamera->PlayCamera();
    constexpr float Height = 1.5f;  // metres
    WaterSurface::Surge(_pPosition(), Height);
    MatchDisplay::Get()->ShowLocalisedBannerMessage("IN_GAME_MESSAGING.ISLAND_APPEARED.TITLE",
                                                    "IN_GAME_MESSAGING.ISLAND_APPEARED.SUBTITLE");
}

void FreeSailTreasureIsland::OnSink() {
    MatchDisplay::Get()->ShowLocalisedBannerMessage("IN_GAME_MESSAGING.ISLAND_SINK.TITLE",
                                                    "IN_GAME_MESSAGING.ISLAND_SINK.SUBTITLE");
}

void FreeSailTreasureIsland::OnRisen() { Moments::_OnIslandRisen(); }

void FreeSailTreasureIsland::OnStateEntered(eIslandState before) {
    // Leaving RISING ends the camera whichever state follows.
    if (before == eIslandState::RISING && _revealCamera) _revealCamera->StopCamera();  // the host may have stopped it
    if (_controllerIsland) {
        // Locked in all states but the risen one, so nobody new goes ashore while the land moves.
        _controllerIsland->_pIsLocked(!_pHasRisen());
        // Only on coming out of hiding, so that each appearance starts afresh and a change between
        // visible states resets nothing.
        if (before == eIslandState::HIDDEN) _controllerIsland->ResetIslandForRepeatUse();
    }
    _hapticTime = 0;
    // One sound serves both ways, up and down.
    if (_pIsMoving() && SoundFacade::_pExists())
        SoundFacade::_pInstance()->PlayOneShotSFX("GAME_ISLAND_RAISE", _pPosition());
}

void FreeSailTreasureIsland::EachFrame() {
    // Read before the base class runs, to notice a move that ends within its frame: that one gets
    // a closing vibration.
    const bool wasMoving = _pIsMoving();
    RisingIsland::EachFrame();
    // Goes on while the island stands, too, for things that come to lie there later.
    if (_pCurrentIslandState() != eIslandState::HIDDEN) WashAside();
    if (_pIsMoving()) return Rumble();
    if (wasMoving) HapticManager::DoVibrate();
}

// The whole sea feels it, who is near most.
void FreeSailTreasureIsland::Rumble() {
    // Time adds up over frames, so at 0.1 seconds a thump comes every few frames and not in each.
    if ((_hapticTime += Time::Delta()) <= _hapticFreq) return;
    _hapticTime = 0;
    HapticManager::DoHaptic(eHapticType::HEAVY_IMPACT);
    constexpr float Strongest = 0.3f, Reach = 120;  // metres
    constexpr float Least = 0.5f;                   // a share of the strongest, wherever one is
    const float away = Distance(ControllerCamera::_pPosCamera(), _pPosition());
    // At 30 metres this is 0.3 * 0.75 = 0.225. From 60 metres on it stays at half, 0.15.
    ControllerCamera::Shake(Strongest * std::max(1 - away / Reach, Least));
    for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats()) {
        if (!ship || !ship->_pIsInUse() || !ship->_pIsAlive() || !ship->_pActorVisBoat()) continue;
        ship->_pActorVisBoat()->Jolt(0.5f);
        // All living ships are jolted, but a splash out of view would only use up an effect.
        if (!ControllerCamera::IsInView(ship->_pPosition())) continue;
        constexpr float Astern = 4.5f;  // metres: there it hides no hull
        PoolHubLocal::ShowEffect(ePooledTypeLocal::FX_SPLASH, ship->_pPosition() - ship->_pForward() * Astern);
    }
}

// What has floated there would lie in the land. Ships get at it where they sail round the island.
void FreeSailTreasureIsland::WashAside() const {
    constexpr float Speed = 12;  // metres a second
    // Without waypoints the size of the island is unknown, and things stay where they are.
    if (!_coast || !_coast->_pHasWps()) return;
    const Vec3 middle = _pPosition();
    // The first waypoint stands for the whole coast, which is taken as a circle round the middle.
    const float reach = Distance(_coast->GetWpByIndex(0)->_pPosWp(), middle);
    for (const auto* things : {&PickupBoat::_pPickupsActive(), &BoatCoinDrop::_pCollectableBoatCoins()})
        for (const Ref<PickupBoat>& thing : *things) {
            const Vec3 place = thing->transform().Position(), away = Extensions::Level(place - middle);
            if (!thing->_pCanBeTaken() || away.Length() >= reach) continue;
            // Straight outwards to the circle: with a reach of 30 metres, a thing 22 metres out
            // has 8 to go, about 0.7 seconds at this speed.
            const Vec3 rim = place + away.Normalised() * (reach - away.Length());
            thing->transform().SetPosition(MoveTowards(place, rim, Speed * Time::Delta()));
        }
}
