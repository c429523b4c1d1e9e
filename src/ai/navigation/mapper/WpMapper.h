// Makes the map of an island: samples its ground, keeps where somebody can stand, thins that out and links what is left.
#pragma once

#include "ai/navigation/WpMaps.h"
#include "ai/navigation/mapper/WpNeighbours.h"
#include "runtime/physics/Collider.h"

// For tools, which step it until it no longer works. What can be walked on carries a tag with "Waypoint" in it; all else that
// stops the actor counts as walls.
class WpMapper : public Component {
    DESCRIBED(WpMapper)
public:
    static constexpr const char* WAYPOINT_TAG = "Waypoint";

    enum class eState {
        IDLE,
        CALCULATING_BOUNDS,
        FIND_COLLISIONS,
        REMOVE_ENCAPSULATED,
        REMOVE_DUPES,
        CHECK_NORMALS,
        REMOVE_UNCLEAR,
        EDGE_CHECK,
        WALL_CHECK,
        GENERATE_WPS,
        GROUP_PASS_1,
        MOVE_EDGES,
        GROUP_EDGE_WPS,
        GROUP_WALL_WPS,
        GROUP_PASS_2,
        POPULATE_LOOKUP_TABLES,
        GENERATE_LINKS_WALK,
        REMOVE_GAP_LINKS,
        GENERATE_LINKS_FALL,
        GENERATE_LINKS_JUMP,
        GENERATE_LINKS_CROUCH
    };

    // ---- commands; nothing while one is under way ----

    // StartWholeProcedure, CalculateCollisions, GenerateWaypoints, PopulateTables, GenerateLinks, or a single state, such as
    // CheckEdgesOnly: COMMANDS lists them. False for an unknown one.
    bool Run(std::string_view command);
    void CancelProcedure();
    bool _pIsWorking() const { return _stateCurrent != eState::IDLE; }
    eState _pStateCurrent() const { return _stateCurrent; }
    std::string _pStatusString() const;  // "FINDING COLLISIONS - 12.50%"
    void _pUpdate() { _update = true; }  // one frame's work, where each waits for that

    void _pCollisionRoot(const Ref<Transform>& root) { _transCollisionParent = root; }
    void BlanketSetWaypointTag();  // on all colliders below the collision root
    void LoadCharacterDataByIndex(int index);
    void SaveCharacterDataChanges();
    WpActor& _pCurrentActorData() { return _currentActorData; }

    // Something carries the actor from one point to another, and back: the places next to them are linked.
    void LinkRide(Vec3 from, Vec3 to);

    // ---- maps of the game ----

    // To the holder on the own object, with its stored list. None, after a warning, when there is nothing to save.
    WpMap* SaveMapForUseInGame();
    void LoadMapForActorType();
    std::string GetMapSaveFileName(const std::string& nameOverride = "") const;

    void ClearAllData(bool deleteWps);
    void ClearWayPoints();
    void ClearWayPointLinks();
    const WpList& _pWpIterate() const { return _wpIterate; }

    bool RunsInTools() const override { return true; }
    void OnCreation() override;
    void EachFrame() override;

private:
    enum class eCreationType { SINGLE_STATE, COLLISIONS, WPS, TABLES, LINKS, ALL, NEVER };
    // On the ground, where an actor may stand.
    struct Collision {
        Vec3 _posCast, _posColl, _dirNormal;
        Ref<Collider> _collider;
        int _edgeFlags = -1, _wallFlags = -1;  // sectors; -1: not checked yet
        bool _isDropped = false;               // at the end of the state
    };
    struct Command {
        std::string_view name;
        eCreationType creationType;
        eState first;
        const char *request, *refusal;  // the second where it needs places
    };
    struct State {
        std::string_view text;  // of the progress
        const char* invalid;    // what is said when the data is missing
        int needs;              // bits of Needs
        eCreationType goesOnFrom;
        size_t (WpMapper::*count)() const;  // of things to do
        void (WpMapper::*work)(size_t index);
    };
    enum Needs { ROOT = 1, COLLIDERS = 2, COLLISIONS = 4, WPS = 8 };
    static const Command COMMANDS[];
    static const State STATES[];

    void SwitchToState(eState state);
    void Enter();
    void Leave();
    int Present() const;  // bits of Needs
    size_t CountOnce() const { return 1; }
    size_t CountLattice() const;
    size_t CountCollisions() const { return _collisions.size(); }
    size_t CountWps() const { return _wpIterate.size(); }
    size_t CountWpsTwice() const { return 2 * _wpIterate.size(); }

    // ---- the ground: WpMapper_Ground.cpp ----

    void UpdateCalculateBounds(size_t);
    void UpdateFindCollisionsCast(size_t index);
    void UpdateRemoveEncapsulatedCollisions(size_t index);
    void UpdateRemoveDuplications(size_t index);
    void UpdateCheckNormals(size_t index);
    void UpdateCheckCollisionClearance(size_t index);
    void UpdateCheckEdges(size_t index);
    void UpdateCheckWalls(size_t index);
    Collision& FromLast(size_t index) { return _collisions[_collisions.size() - 1 - index]; }
    bool IsToWalkOn(const Collider& collider) const;
    bool IsFree(Vec3 centre, float radius) const;
    bool IsSteep(Vec3 normal) const;
    int DoEdgeCheck(Vec3 position, Vec3 normal, float radius) const;  // sectors
    int DoWallCheck(Vec3 position, Vec3 normal, float radius) const;
    bool IsWall(Vec3 from, Vec3 to, float radius) const;

    // ---- places: WpMapper_Places.cpp ----

    void UpdateGenerateWps(size_t index);
    void UpdateGroupWpsPass1(size_t index);
    void UpdateMovingEdges(size_t index);
    void UpdateGroupEdgeWps(size_t index);
    void UpdateGroupWallWps(size_t index);
    void UpdateGroupWpsPass2(size_t index);
    void UpdatePopulateTables(size_t index);
    void GroupAlong(size_t index, eLocalSectorFlags Wp::*flags, bool (Wp::*isCloser)(const Wp&) const);
    std::vector<Wp*> FewNear(Wp& wp) const;
    bool EngulfWayPoints(Wp& root, const std::vector<Wp*>& others, bool alterRadius, bool moveRoot);

    // ---- links: WpMapper_Links.cpp ----

    void UpdateGenerateLinksWalk(size_t index);
    void UpdateRemoveGapLinks(size_t index);
    void UpdateGenerateLinksFall(size_t index);
    void UpdateGenerateLinksJump(size_t index);
    void UpdateGenerateLinksCrouch(size_t) {}
    bool MayWalk(const Wp& from, const Wp& to) const;
    bool MayJump(const Wp& from, const Wp& to) const;
    bool HasGap(Vec3 from, Vec3 to) const;
    bool IsTooHighOrSteep(Vec3 from, Vec3 to) const;
    bool IsClear(Vec3 from, Vec3 to, float shorter) const;
    void Link(Wp& from, eLinkType type, Wp& to);

    void DestroyWps();
    void Compact();

    // Authored.
    int _numIterationsPerFrame = 10000;
    bool _waitForUpdatePrompt = false;
    Ref<Transform> _transCollisionParent;

    WpActor _currentActorData;
    eState _stateCurrent = eState::IDLE;
    eCreationType _creationType = eCreationType::SINGLE_STATE;
    bool _update = false;
    size_t _counterState = 0;
    double _timeAtStateChange = 0;
    int _counterOperation = 0;  // links removed
    uint32_t _idWpNext = 0;

    std::vector<Ref<Collider>> _collidersInMap;  // to walk on
    Box _bounds;
    std::vector<Collision> _collisions;
    std::unordered_map<std::string, bool> _uniquePositions;
    Ref<SceneObject> _goWpRoot;
    WpList _wpIterate;
    std::unordered_map<uint32_t, Wp*> _wpLookUp;
    std::optional<WpNeighbours> _neighbours;
};
