// Names and health over the ships of the match.
#pragma once

#include "presentation/camera/ControllerCamera.h"
#include "ui/hud/HUDEntrantMarker.h"

// Hands a marker to each ship afloat and takes it back when the ship is gone. Whoever brings ships in or out tells it;
// once a second it looks after what was missed.
class EntrantMarkerManager : public Component {
    DESCRIBED(EntrantMarkerManager)
public:
    static constexpr float REFRESH_MARKERS_INTERVAL = 1;  // seconds, also while the game stands still

    void Init();  // makes markers for a full room
    void AssignMarkersToActiveEntrants();
    void CleanUpMarkers();

    void AssignMarker(const Ref<ActorVisualBoat>& ship);  // none: nothing
    void ReturnMarker(const Ref<HUDEntrantMarker>& marker);
    void ReturnMarker(int idActor);
    void ReturnAllMarkers();

    Ref<HUDEntrantMarker> GetMarkerFromPool();                 // active
    Ref<HUDEntrantMarker> GetActiveMarker(int idActor) const;  // or none

    void EachFrame() override;
    void AfterEachFrame() override { ControllerCamera::PlaceRigNow(); }  // for its markers

private:
    void InstantiateMarker();

    Ref<HUDEntrantMarker> _entrantMarkerTemplate;  // authored
    std::vector<Ref<HUDEntrantMarker>> _markerPool, _activeMarkers;
    float _refreshMarkersTimer = 0;
};
