/*
 * Stages a winner's feast in two steps. Begin first makes everything at once, from where the
 * camera stands at that moment: sailors and shots as children of the hull, masts under this
 * object's own, and surplus rockets turned off. Two routines then run side by side over the
 * following frames, one lifting the masts, the other firing the shots.
 */
#include "match/VictoryFeast.h"

#include "islands/hopper/HopperModelController.h"
#include "net/pools/PoolHubLocal.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/GlobalDefines.h"
#include "progression/Ship.h"
#include "runtime/animation/ClipPlayer.h"
#include "runtime/core/Ease.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Physics.h"
#include "runtime/picture/ParticleSystem.h"
#include "runtime/picture/Renderer.h"
#include "ships/ActorVisualBoat.h"
#include "ships/GunRecoil.h"
#include "ships/shots/Cannon.h"

DESCRIBE(VictoryFeast, Component, _sailor, _shot, _mast, _flags, _untilSalute, _betweenShots)

constexpr float BELOW = -4.5f;  // metres: a mast that has not yet risen

void VictoryFeast::Begin(const ActorVisualBoat& ship, int sunk) {
    // The hull is the parent of sailors and shots; without one the whole feast is left out, masts
    // included.
    if (!ship._pHull()) return;
    CallOnDeck(ship);
    CountRockets(sunk);
    Start(Raise(PlaceMasts(ship._pPosition(), sunk)));
    Start(Salute(*ship._pHull(), LoadGuns(ship)));
}

// Those on the far side: their smoke hides nobody. They lie beside the model, which may be turned, so the shots go with
// its hull.
std::vector<Ref<ParticleSystem>> VictoryFeast::LoadGuns(const ActorVisualBoat& ship) const {
    const Transform& hull = *ship._pHull();
    const bool isPort = hull.PointToLocal(ControllerCamera::_pPosCamera()).x > 0;
    std::vector<Ref<ParticleSystem>> guns;
    for (const Ref<Cannon>& gun : ship._pCannons()) {
        if (!gun || gun->_pSide() != (isPort ? eBoatSides::PORT : eBoatSides::STARBOARD) || guns.size() == 3) continue;
        SceneObject* const shot = Clone(_shot.Get(), &hull.Object());
        // The parent's scale multiplies a child's position, so it is divided out first: at scale
        // 2, a muzzle 4 metres out is set at 2.
        shot->transform().SetLocalPosition(ship.transform().PointToLocal(gun->_pMarkerMuzzle().Position()) /
                                           hull.LocalScale().x);
        shot->transform().SetLocalRotation(Quat::Look({isPort ? -1.f : 1.f, 0.5f, 0}));
        guns.emplace_back(shot->Get<ParticleSystem>());
    }
    return guns;
}

// Everybody looks at the player, and nobody stands before another nor behind a sail: the deck's places are for a camera on
// its right.
void VictoryFeast::CallOnDeck(const ActorVisualBoat& ship) const {
    const Transform& hull = *ship._pHull();
    const Vec3 camera = hull.PointToLocal(ControllerCamera::_pPosCamera());
    const float hue = ship._pCurrentSkin() ? ship._pCurrentSkin()->_pHopperHue() : -1;
    int nth = LooksRandom::Int(0, 60);  // no two of them alike
    for (Vec3 place : ship._pDeck()) {
        if (camera.x < 0) place.x = -place.x;
        SceneObject* const sailor = Clone(_sailor.Get(), &hull.Object());
        const Vec3 way = camera - place;
        sailor->transform().SetLocalPosition(place);
        // Height is left out, so that a sailor turns but does not tilt towards a high camera.
        sailor->transform().SetLocalRotation(Quat::Look({way.x, 0, way.z}));
        sailor->GetBelow<HopperModelController>(true)->RandomiseHopper(hue, nth++);
        ClipPlayer::State& jumps = *sailor->GetBelow<ClipPlayer>(true)->Current();
        jumps.SetNormalisedTime(LooksRandom::Float(0, 1));
        jumps.Speed = LooksRandom::Float(0.85f, 1.1f);
    }
}

void VictoryFeast::CountRockets(int sunk) const {
    constexpr int Always = 2;
    const Ref<Transform> rockets = transform().FindChild("Fireworks");
    // With three sunk, the first five children stay as they are and the rest go dark. Nothing is
    // turned on here, so the rockets must already be active.
    for (int i = Always + sunk; rockets && i < rockets->ChildCount(); ++i) rockets->Child(i).Object().SetActive(false);
}

// To the left and right by turns, each pair farther out and farther back than the one before.
std::vector<Ref<Transform>> VictoryFeast::PlaceMasts(Vec3 ship, int sunk) const {
    constexpr float First = 6.6f, Next = 1.9f, Back = 2.8f, Room = 1.5f;  // metres
    const Vec3 view = ship - ControllerCamera::_pPosCamera(), away = Vec3{view.x, 0, view.z}.Normalised();
    std::vector<Ref<Transform>> masts;
    for (int i = 0; i < sunk; ++i) {
        // Masts 2 and 3 form pair 1: 6.6 + 1.9 = 8.5 metres to either side, and 3.8 to 4.8 metres
        // behind the ship as the camera sees it.
        const float pair = float(i / 2), side = i % 2 == 0 ? 1 : -1;
        const Vec3 place = Vec3{ship.x, 0, ship.z} + Cross(Vec3::Up(), away) * (side * (First + Next * pair)) +
                           away * (1 + Back * pair + LooksRandom::Float(0, 1));
        std::array<Ref<Collider>, 1> land;
        // A place on land is dropped, not moved, so there may be fewer masts than ships sunk.
        if (Physics::Overlap(place, Room, GlobalDefines::LAYERMASK_ISLANDS, Triggers::Ignore, land) > 0) continue;
        SceneObject* const mast = Clone(_mast.Get(), &Object());
        mast->transform().SetPose(place + Vec3::Up() * BELOW, Quat::About(Vec3::Up(), LooksRandom::Float(0, 360)));
        MaterialValues dye;
        if (!_flags.empty()) dye.SetColour(Material::Id("_Main"), _flags[size_t(i) % _flags.size()]);
        for (Renderer* const renderer : mast->GetAllBelow<Renderer>(true)) renderer->SetOverride(dye);
        masts.emplace_back(mast->transform());
    }
    return masts;
}

// Taken by value: the list must outlive Begin, which returns while this still waits.
Routine VictoryFeast::Raise(std::vector<Ref<Transform>> masts) {
    constexpr float Between = 0.12f, Rises = 0.35f;  // seconds
    for (size_t i = 0; i < masts.size(); ++i) {
        PoolHubLocal::ShowEffect(ePooledTypeLocal::FX_SPLASH, masts[i]->Position() - Vec3::Up() * BELOW);
        // Not awaited: with 0.35 seconds a mast and 0.12 between, up to three rise at once.
        Start(Raise(masts[i], Rises));
        co_await Seconds(Between);
    }
}
Routine VictoryFeast::Raise(Ref<Transform> mast, float seconds) {
    // BELOW is negative, so this lies above the mast, which must still be at its full depth when
    // the routine starts.
    const Vec3 end = mast->Position() - Vec3::Up() * BELOW;
    for (float time = 0; mast && time < seconds; co_await NextFrame()) {
        time += Time::Delta();
        // OutBack overshoots, so the mast shoots past its end and sinks back; the clamp lets the
        // last step land exactly there.
        mast->SetPosition(end + Vec3::Up() * (BELOW * (1 - Eased(Ease::OutBack, Clamp01(time / seconds)))));
    }
}

Routine VictoryFeast::Salute(Ref<Transform> hull, std::vector<Ref<ParticleSystem>> guns) {
    co_await Seconds(_untilSalute);
    for (const Ref<ParticleSystem>& gun : guns) {
        // Hull or shot may have gone during the wait; then the rest of the salute is dropped.
        if (!hull || !gun) co_return;
        gun->Play();
        if (GunRecoil* const recoil = hull->Object().Get<GunRecoil>())
            for (const eBoatSides side : {eBoatSides::PORT, eBoatSides::STARBOARD}) recoil->Kick(side);
        SoundFacade::PlayOneShotSFX("GAME_CANNON_FIRE", gun->transform().Position());
        co_await Seconds(_betweenShots);
    }
}
