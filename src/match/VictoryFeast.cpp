#include "match/VictoryFeast.h"

#include "islands/hopper/HopperModelController.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/Ship.h"
#include "runtime/animation/ClipPlayer.h"
#include "runtime/core/Random.h"
#include "runtime/picture/ParticleSystem.h"
#include "ships/ActorVisualBoat.h"
#include "ships/GunRecoil.h"
#include "ships/shots/Cannon.h"

DESCRIBE(VictoryFeast, Component, _sailor, _shot, _untilSalute, _betweenShots)

void VictoryFeast::Begin(const ActorVisualBoat& ship) {
    if (!ship._pHull()) return;
    CallOnDeck(ship);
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
        shot->transform().SetLocalPosition(ship.transform().PointToLocal(gun->_pMarkerMuzzle().Position()) /
                                           hull.LocalScale().x);
        shot->transform().SetLocalRotation(Quat::Look({isPort ? -1.f : 1.f, 0.5f, 0}));
        guns.emplace_back(shot->Get<ParticleSystem>());
    }
    return guns;
}

// Everybody looks at the player.
void VictoryFeast::CallOnDeck(const ActorVisualBoat& ship) const {
    const Transform& hull = *ship._pHull();
    const Vec3 camera = hull.PointToLocal(ControllerCamera::_pPosCamera());
    const float hue = ship._pCurrentSkin() ? ship._pCurrentSkin()->_pHopperHue() : -1;
    for (const Vec3 place : ship._pDeck()) {
        SceneObject* const sailor = Clone(_sailor.Get(), &hull.Object());
        const Vec3 way = camera - place;
        sailor->transform().SetLocalPosition(place);
        sailor->transform().SetLocalRotation(Quat::Look({way.x, 0, way.z}));
        sailor->GetBelow<HopperModelController>(true)->RandomiseHopper(hue);
        ClipPlayer::State& jumps = *sailor->GetBelow<ClipPlayer>(true)->Current();
        jumps.SetNormalisedTime(LooksRandom::Float(0, 1));
        jumps.Speed = LooksRandom::Float(0.85f, 1.1f);
    }
}

Routine VictoryFeast::Salute(Ref<Transform> hull, std::vector<Ref<ParticleSystem>> guns) {
    co_await Seconds(_untilSalute);
    for (const Ref<ParticleSystem>& gun : guns) {
        if (!hull || !gun) co_return;
        gun->Play();
        if (GunRecoil* const recoil = hull->Object().Get<GunRecoil>())
            for (const eBoatSides side : {eBoatSides::PORT, eBoatSides::STARBOARD}) recoil->Kick(side);
        SoundFacade::PlayOneShotSFX("GAME_CANNON_FIRE", gun->transform().Position());
        co_await Seconds(_betweenShots);
    }
}
