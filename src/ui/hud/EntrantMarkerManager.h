// Names and health over the ships of the match.
#pragma once

#include "ui/hud/HUDEntrantMarker.h"

// Hands a marker to each ship afloat and takes it back when the ship is gone. Whoever brings ships in or out tells it;
// once a second it looks after what was missed.
class EntrantMarkerManager : public Component {
    DESCRIBED(EntrantMarkerManager)
public:
    static constexpr float REFRESH_MARKERS_INTERVAL = 1;  // seconds, also while the game stands still

    // Units of the canvas.
    static constexpr Vec2 ROOM_FOR_NAME{190, 210};  // who is nearer than that to another has none
    static constexpr float GAP = 4;                 // between bars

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
    void AfterEachFrame() override;

private:
    void InstantiateMarker();
    void KeepApart();

    Ref<HUDEntrantMarker> _entrantMarkerTemplate;  // authored
    std::vector<Ref<HUDEntrantMarker>> _markerPool, _activeMarkers;
    float _refreshMarkersTimer = 0;
};
