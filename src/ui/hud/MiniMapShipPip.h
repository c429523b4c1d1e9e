// A ship on the mini-map.
#pragma once

#include "runtime/core/SceneObject.h"
#include "runtime/interface/Image.h"

class ActorLogicBoat;

class MiniMapShipPip : public Component {
    DESCRIBED(MiniMapShipPip)
public:
    // The radius of the map, in metres and in units of the interface. Who has no ship sees the world from its middle.
    void SetUp(const Ref<ActorLogicBoat>& ship, const Ref<ActorLogicBoat>& playersShip, float worldRadius,
               float uiRadius);
    void UpdateTeamColour();
    void CleanUp();  // forgets its ships

    bool _pValidToRun() const;
    bool _pInUse() const { return _inUse && _pValidToRun(); }  // its ship may have gone with its match
    void _pInUse(bool inUse) { _inUse = inUse; }
    int _pActorId() const;  // -1: none

    void EachFrame() override;

private:
    bool IsPlayers() const { return _boatSelf && _boatSelf == _boatPlayer; }
    void ShowImages();
    void Place();

    // Authored.
    Ref<Image> _imagePip, _imagePipShadow;  // turn with the ship
    Ref<Image> _imageAnchor;                // while it lies at an island
    Ref<Image> _imageCursePip, _imageSpectatorPip;
    Colour _shipPipColourPlayer, _shipPipColourEnemy;

    Ref<ActorLogicBoat> _boatSelf, _boatPlayer;
    bool _inUse = false;
    float _worldToUIUnits = 0;
};
