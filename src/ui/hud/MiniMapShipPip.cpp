/*
 * Shows one ship on the mini-map. `SetUp` ties the pip to a ship and colours it; each frame it
 * checks that the ship still counts, chooses the image for its state and then places and turns it.
 * Once the check fails the pip marks itself out of use and does nothing more until `MiniMap` takes
 * it back and sets it up again.
 */
#include "ui/hud/MiniMapShipPip.h"

#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/GameData.h"
#include "progression/GameDataRecords.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ui/hud/MiniMap.h"

DESCRIBE(MiniMapShipPip, Component, _imagePip, _imagePipShadow, _imageAnchor, _imageCursePip, _imageSpectatorPip,
         _shipPipColourPlayer, _shipPipColourEnemy)

void MiniMapShipPip::SetUp(const Ref<ActorLogicBoat>& ship, const Ref<ActorLogicBoat>& playersShip, float worldRadius,
                           float uiRadius) {
    _boatSelf = ship;
    _boatPlayer = playersShip;
    _inUse = _pValidToRun();
    if (!_inUse) return;
    _worldToUIUnits = uiRadius / worldRadius;
    // First the plain colour, then the team's over it: outside team games `UpdateTeamColour`
    // returns early and this one stays.
    if (_imagePip) _imagePip->SetColour(IsPlayers() ? _shipPipColourPlayer : _shipPipColourEnemy);
    UpdateTeamColour();
}

void MiniMapShipPip::CleanUp() { _boatSelf = _boatPlayer = nullptr; }

int MiniMapShipPip::_pActorId() const { return _boatSelf ? _boatSelf->_pIdActor() : -1; }

// The player's own one stays when the ship has sunk: it shows the view from then on.
bool MiniMapShipPip::_pValidToRun() const {
    return _boatSelf && (IsPlayers() || (_boatSelf->_pIsAlive() && _boatSelf->_pIsInUse()));
}

void MiniMapShipPip::UpdateTeamColour() {
    const int team = _boatSelf && _boatSelf->_pActorDataBoat() ? _boatSelf->_pActorDataBoat()->_pTeamId() : -1;
    if (!_imagePip || team < 0 || !ControllerNetworkGame::_pIsTeamGame()) return;
    _imagePip->SetColour(ControllerNetworkGame::_pInstance()->_pCurrentGameRules()->GetTeamData(team)._color);
}

void MiniMapShipPip::EachFrame() {
    if (!_inUse) return;
    // Has to come before the two calls below, which use the ship without a check.
    _inUse = _pValidToRun();
    if (!_inUse) return;
    if (!_boatPlayer) _boatPlayer = ActorDataBoat::FindLocalPlayerBoat();
    ShowImages();
    Place();
}

void MiniMapShipPip::ShowImages() {
    const ActorDataBoat& data = *_boatSelf->_pActorDataBoat();
    // Each state rules out those after it: the view of a sunk player, then docked, then zombie. So
    // just one kind of image is on, the plain pip together with its shadow.
    const bool isView = IsPlayers() && _boatSelf->_pIsDead();
    const bool isDocked = !isView && data.CheckFlagBoat(eBoatFlags::DOCKED_WITH_ISLAND);
    const bool isZombie = !isView && !isDocked && data._pIsZombie();
    const auto show = [](const Ref<Image>& image, bool shown) {
        if (image && image->Object().IsActiveSelf() != shown) image->Object().SetActive(shown);
    };
    show(_imagePip, !isView && !isDocked && !isZombie);
    show(_imagePipShadow, !isView && !isDocked && !isZombie);
    show(_imageAnchor, isDocked);
    show(_imageCursePip, isZombie);
    show(_imageSpectatorPip, isView);
}

void MiniMapShipPip::Place() {
    const bool isSpectating = ControllerCamera::_pCurrentModType() == eCameraMods::SPECTATE;
    // A spectator's map is centred on the camera, so his own pip is put right there and not where
    // his ship went down. Otherwise the player's pip gets an offset of zero anyway.
    const Vec3 offset =
        isSpectating && IsPlayers() ? Vec3() : _boatSelf->_pPosition() - MiniMap::Middle(_boatPlayer.Get());
    Vec2 place{offset.x, offset.z};
    // The first lesson sends the player to this arrow: it is in sight wherever he has sailed.
    if (ControllerGameRules::_pInstance()->_pCurrentGameMode() == eGameModes::FTUE &&
        place.Length() > MiniMap::SIGHT_RADIUS)
        place = place.Normalised() * MiniMap::SIGHT_RADIUS;
    // In the first lesson a ship 170 metres off has been drawn in to 85 by now; in other modes the
    // true distance is kept.
    transform().SetLocalPosition(Vec3{place.x, place.y, 0} * _worldToUIUnits);
    // Yaw runs clockwise and the angle of an image anticlockwise, hence the minus. Hidden images
    // are left out, so `ShowImages` has to run first.
    const auto turn = [](const Ref<Image>& image, float yaw) {
        if (image && image->Object().IsActiveSelf()) image->transform().SetLocalEuler({0, 0, -yaw});
    };
    // The pip for the view turns with the camera, not with the ship.
    if (isSpectating && ControllerCamera::_pTransformCamera())
        turn(_imageSpectatorPip, ControllerCamera::_pTransformCamera()->Yaw());
    const float yaw = _boatSelf->transform().Yaw();
    turn(_imagePip, yaw);
    turn(_imagePipShadow, yaw);
}
