// A grid over a level: where a character of one size can stand, on several floors, and whom of the neighbours it sees.
#pragma once

#include <deque>
#include <map>

#include "ai/navigation/LevelMapRecords.h"
#include "runtime/core/SceneObject.h"

struct CharacterMapData;

// Tools fill it from one place outwards, some cells a frame; in the game it is rebuilt from what they stored.
class LevelMap : public Component {
    DESCRIBED(LevelMap)
public:
    enum class eState {
        IDLE = 0,
        PLOTTING_POSIITONS = 1,
        GENERATING_LINKS = 2,
        VALIDATING_LINKS = 3,
        SAVING_DATA = 4,
        LOADING_DATA = 5
    };
    static constexpr float POS_INTERVAL = 3;  // metres from cell to cell

    void MapLevel();                   // tools
    void SwitchToState(eState state);  // what was under way ends
    bool _pIsWorking() const { return _stateCurrent != eState::IDLE; }
    std::string _pStatusString() const;

    // ---- places; none where there is none ----

    PosData* LookUpNearestPosData(Vec3 position);
    PosData* LookUpPosDataSafe(Vec3 coOrds, float yTolerance);  // in that very cell
    PosData* FindRandomWayPoint();
    static int GetLinkIndexClosestToDirection(Vec3 direction);
    static float RoundToNearestCoOrd(float value);  // of two that are equally near the one towards zero
    size_t _pNumPositions() const { return _index.size(); }
    const std::vector<PosData*>& _pPositions() const { return _index; }  // by id
    float _pVerticalStepMax() const { return _verticalStepMax; }         // metres; what is higher is jumped
    void GetCurrentMapData(Vec3 /*position*/, CharacterMapData& /*data*/, float /*radius*/) const {}

    const std::vector<StoredData>& _pStoredData() const { return _storedData; }
    void _pStoredData(const std::vector<StoredData>& value) { _storedData = value; }
    // The map moves with the own object from now on.
    void _pGoMovableParent(const Ref<SceneObject>& value);

    void OnCreation() override;
    bool RunsInTools() const override { return true; }

    bool _showMap = false, _showCoOrds = false;  // authored: what of it gizmos show

private:
    using Floors = std::map<float, PosData>;  // by height
    using Column = std::map<float, Floors>;   // by z

    const char* Missing(eState state) const;
    Routine Work(eState state);
    Routine PlotPositions();
    Routine GenerateLinks();
    Routine ValidateLinks();
    Routine SaveData();
    Routine LoadData();
    void MapPosition(Vec2 cell);
    bool IsFree(Vec3 centre) const;
    void LinkTo(PosData& from, int direction);
    Floors* FloorsAt(Vec2 cell);  // none where nobody has looked yet
    void Link(PosData& from, PosData& to, int direction, bool isForced);
    void Validate(PosData& from, std::vector<LinkData>& links, size_t index);
    std::vector<PosData*> Positions();

    // Authored.
    bool _loadOnRun = false;
    Ref<Transform> _startPosTrans;
    float _levelExtents = 1000, _characterRadius = 2, _characterHeight = 5.5f;  // metres, as the next two
    float _verticalStepMax = 1.5f, _verticalJumpMax = 10;
    std::vector<StoredData> _storedData;

    eState _stateCurrent = eState::IDLE;
    RoutineHandle _work;
    int _numLinksGenerated = 0, _numLinksInvalid = 0;
    Vec2 _startPos;
    std::deque<Vec2> _plotsToScan;
    std::map<float, Column> _map;  // by x
    std::vector<PosData*> _index;  // by id
    Ref<SceneObject> _goMovableParent;
};
DESCRIBE_ENUM(LevelMap::eState, IDLE, PLOTTING_POSIITONS, GENERATING_LINKS, VALIDATING_LINKS, SAVING_DATA, LOADING_DATA)
