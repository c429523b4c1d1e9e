// A round map about the player's ship, north up: all ships afloat and the places that matter.
#pragma once

#include "runtime/interface/CanvasGroup.h"
#include "ui/hud/MiniMapAoiPip.h"
#include "ui/hud/MiniMapShipPip.h"

class Image;

// Its pips are made once and used again. Ships that come during the match get theirs by and by.
class MiniMap : public Component {
    DESCRIBED(MiniMap)
public:
    static constexpr float WORLD_RADIUS = 100;                   // metres from its middle to its edge
    static constexpr float SIGHT_RADIUS = 0.85f * WORLD_RADIUS;  // nothing is cut off within it

    void Initialise();
    void SetUpAndShow();
    void Hide();
    void CleanUp();  // and the pips forget what they showed

    void RefreshShipPips();
    void CheckForNewShips();
    void PopulateShipPips();
    void UpdatePipTeamColours();

    float _pAlphaDesired() const { return _alphaDesired; }
    void _pAlphaDesired(float alpha) { _alphaDesired = alpha; }
    CanvasGroup* _pCanvasGroup() const { return _canvasGroupMap.Get(); }

    // What lies in its middle: the player's ship, if there is one, or for a spectator the camera.
    static Vec3 Middle(const ActorLogicBoat* playersShip);

    void OnCreation() override;
    void OnActivation() override;
    void EachFrame() override;

private:
    float UiRadius() const;
    void PopulateAoiPips();
    bool AddAoiPip(const Ref<Transform>& place, MiniMapAoiPip::eAOIPipType type,
                   const Ref<ControllerIslandHop>& island = nullptr);  // false: none is left
    void ShowFace();

    // Authored.
    float SPEED_ALPHA_MOVE = 1;                          // a second
    Ref<CanvasGroup> _canvasGroupRoot, _canvasGroupMap;  // everything; the face of the map
    Ref<RectangleTransform> _recTransWindDir;            // points to the right
    Ref<Image> _sea;                                     // takes the colour of the arena's; may be missing
    Ref<RectangleTransform> _transShips;                 // where the pips live: as wide as the map
    Ref<MiniMapShipPip> _shipPipTemplate;
    Ref<MiniMapAoiPip> _aoiPipTemplate;

    float _alphaDesired = 0;
    bool _hasInitialized = false;
    bool _isShown = false;  // else it has no pips
    std::vector<Ref<MiniMapShipPip>> _pipPool, _pipsInUse;
    std::vector<Ref<MiniMapAoiPip>> _aoiPipPool, _aoiPipsInUse;
};
