// Names and health over the ships of the match.
#pragma once

#include "runtime/animation/ClipPlayer.h"
#include "ships/eLoudness.h"
#include "ui/hud/HUDEntrantMarker.h"

// Hands a marker to each ship afloat and takes it back when the ship is gone. Whoever brings ships in or out tells it;
// once a second it looks after what was missed.
class EntrantMarkerManager : public Component {
    DESCRIBED(EntrantMarkerManager)
public:
    static constexpr float REFRESH_MARKERS_INTERVAL = 1;  // seconds, also while the game stands still

    // Units of the canvas.
    static constexpr Vec2 ROOM_FOR_NAME{300, 340};  // who is nearer than that to another has none
    static constexpr float AS_NEAR = 0.5f;          // who threatens him counts as so much nearer
    static constexpr float NEARER = 0.8f;           // who is named stays so until another is that much nearer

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
    void SortByNearness(const ActorLogicBoat& own);
    void ChooseOpponent();
    eLoudness LoudnessOf(const HUDEntrantMarker& marker) const;
    bool IsNameUnderWords(const Rect& bar) const;
    bool IsNameInTheWay(const HUDEntrantMarker& marker, const std::vector<Rect>& taken) const;

    Ref<HUDEntrantMarker> _entrantMarkerTemplate;  // authored
    std::vector<Ref<ClipPlayer>> _words;           // authored: names are not seen under them
    std::vector<Ref<HUDEntrantMarker>> _markerPool, _activeMarkers;
    Ref<HUDEntrantMarker> _opponent;  // the ship nearest to the player's
    Ref<HUDEntrantMarker> _watched;   // the one that the view goes with
    bool _isAtOwnWreck = false;       // then only who has sunk the player has a name
    float _refreshMarkersTimer = 0;
};
