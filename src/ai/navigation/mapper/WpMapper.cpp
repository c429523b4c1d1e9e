/*
 * Runs the mapping as a chain of states, each a row of STATES with the data it needs, its number
 * of items and the function that handles one item. Run looks up a command, which sets the first
 * state and how far the chain may go. EachFrame then works through the items in portions and moves
 * on once a state has none left. Each change of state passes through SwitchToState: Leave removes
 * what the old state has marked and reports on it, then Enter prepares the new one. Until Leave,
 * marked items keep their slots, so a running index still fits.
 */
#include "ai/navigation/mapper/WpMapper.h"

#include <algorithm>

#include "engine/core/Extensions.h"
#include "runtime/core/Application.h"
#include "runtime/core/Log.h"
#include "runtime/core/Time.h"

DESCRIBE(WpMapper, Component, _numIterationsPerFrame, _waitForUpdatePrompt, _transCollisionParent)
DESCRIBE_ENUM(WpMapper::eState, IDLE, CALCULATING_BOUNDS, FIND_COLLISIONS, REMOVE_ENCAPSULATED, REMOVE_DUPES,
              CHECK_NORMALS, REMOVE_UNCLEAR, EDGE_CHECK, WALL_CHECK, GENERATE_WPS, GROUP_PASS_1, MOVE_EDGES,
              GROUP_EDGE_WPS, GROUP_WALL_WPS, GROUP_PASS_2, POPULATE_LOOKUP_TABLES, GENERATE_LINKS_WALK,
              REMOVE_GAP_LINKS, GENERATE_LINKS_FALL, GENERATE_LINKS_JUMP, GENERATE_LINKS_CROUCH)

using S = WpMapper::eState;

// The creation type decides how far the chain runs: it stops after the first state whose
// goesOnFrom is higher. An empty one is SINGLE_STATE, the lowest. FindCollisionsOnly still runs on
// to the end of REMOVE_DUPES, as the two rows before that go on from SINGLE_STATE.
// CalculateCollisions ends after WALL_CHECK and GenerateWaypoints after GROUP_PASS_2. Commands
// without a refusal start in any case; EachFrame then stops them if data is missing.
const WpMapper::Command WpMapper::COMMANDS[] = {
    {"StartWholeProcedure", eCreationType::ALL, S::CALCULATING_BOUNDS, "Request To Start Wp Mapping Recieved", nullptr},
    {"CalculateCollisions", eCreationType::COLLISIONS, S::CALCULATING_BOUNDS, "Request To Calculate Collisions",
     nullptr},
    {"GenerateWaypoints", eCreationType::WPS, S::GENERATE_WPS, "Request To Generate Waypoints", nullptr},
    {"PopulateTables", eCreationType::TABLES, S::POPULATE_LOOKUP_TABLES, "Populating Lookup Tables", nullptr},
    {"GenerateLinks", eCreationType::LINKS, S::GENERATE_LINKS_WALK, "Request To Generate Links", nullptr},
    {"CalculateBoundsOnly", {}, S::CALCULATING_BOUNDS, "Request To Calculate Bounds (only)", nullptr},
    {"FindCollisionsOnly", {}, S::FIND_COLLISIONS, "Request To Find Collisions (only)", nullptr},
    {"CheckNormalsOnly", {}, S::CHECK_NORMALS, "Request To Check Normals (only)", nullptr},
    {"CheckClearanceOnly", {}, S::REMOVE_UNCLEAR, "Request To Check Clearance (only)", nullptr},
    {"CheckEdgesOnly", {}, S::EDGE_CHECK, "Request To Check Edges (only)", nullptr},
    {"CheckWallsOnly", {}, S::WALL_CHECK, "Request To Check Walls (only)", nullptr},
    {"GenerateWpsOnly", {}, S::GENERATE_WPS, "Request To Generate Wps (only)", nullptr},
    {"GroupWpsPass1Only", {}, S::GROUP_PASS_1, "Request To Group Middle Wps PASS 1 (only)", "No Waypoints to Group"},
    {"GroupEdgeWpsOnly", {}, S::GROUP_EDGE_WPS, "Request To Group Edge Wps (only)", "No Waypoints to Group"},
    {"GroupWallWpsOnly", {}, S::GROUP_WALL_WPS, "Request To Group Wall Wps (only)", "No Waypoints to Group"},
    {"GroupWpsPass2Only", {}, S::GROUP_PASS_2, "Request To Group Middle Wps PASS 2 (only)", "No Waypoints to Group"},
    {"MoveEdgesOnly", {}, S::MOVE_EDGES, "Request To Move Edges (only)", "No Waypoints to move"},
    {"GenerateLinksWalkOnly",
     {},
     S::GENERATE_LINKS_WALK,
     "Request To Generate Links Walk (only)",
     "No Waypoints to use"},
    {"RemoveGapLinksOnly", {}, S::REMOVE_GAP_LINKS, "Request To Remover Gap Links (only)", "No Waypoints to use"},
    {"GenerateLinksFallOnly",
     {},
     S::GENERATE_LINKS_FALL,
     "Request To Generate Links Fall (only)",
     "No Waypoints to use"},
    {"GenerateLinksJumpOnly",
     {},
     S::GENERATE_LINKS_JUMP,
     "Request To Generate Links Jump (only)",
     "No Waypoints to use"},
    {"GenerateLinksCrouchOnly",
     {},
     S::GENERATE_LINKS_CROUCH,
     "Request To Generate Links Crouch (only)",
     "No Waypoints to use"},
    {"PopulateTablesOnly",
     {},
     S::POPULATE_LOOKUP_TABLES,
     "Request To Populate Tables Only (only)",
     "No table to populate"},
};

// In the order of eState.
const WpMapper::State WpMapper::STATES[] = {
    {"IDLE", "", 0, eCreationType::NEVER, &WpMapper::CountOnce, nullptr},
    {"CALCULATING BOUNDS", "No collision root defined, cant find colliders", ROOT, eCreationType::COLLISIONS,
     &WpMapper::CountOnce, &WpMapper::UpdateCalculateBounds},
    {"FINDING COLLISIONS", "invalid data for collision checks", COLLIDERS, eCreationType::SINGLE_STATE,
     &WpMapper::CountLattice, &WpMapper::UpdateFindCollisionsCast},
    {"REMOVING ENCLOSED POINTS", "invalid data for collision removal checks", COLLISIONS, eCreationType::SINGLE_STATE,
     &WpMapper::CountCollisions, &WpMapper::UpdateRemoveEncapsulatedCollisions},
    {"REMOVING DUPLICATES", "invalid data for duplication removal checks", COLLISIONS, eCreationType::COLLISIONS,
     &WpMapper::CountCollisions, &WpMapper::UpdateRemoveDuplications},
    {"CHECKING NORMALS", "invalid data for normals checks", COLLISIONS, eCreationType::COLLISIONS,
     &WpMapper::CountCollisions, &WpMapper::UpdateCheckNormals},
    {"CHECKING CLEARANCES", "invalid data for clearance checks", COLLISIONS, eCreationType::COLLISIONS,
     &WpMapper::CountCollisions, &WpMapper::UpdateCheckCollisionClearance},
    {"CLEARING EDGE OVERLAPS", "invalid data for edge checks", COLLISIONS, eCreationType::COLLISIONS,
     &WpMapper::CountCollisions, &WpMapper::UpdateCheckEdges},
    {"SETTING WALL FLAGS", "invalid data for wall checks", COLLISIONS, eCreationType::WPS, &WpMapper::CountCollisions,
     &WpMapper::UpdateCheckWalls},
    {"GENERATING WP OBJECTS", "invalid data for generating WPs", COLLISIONS, eCreationType::WPS,
     &WpMapper::CountCollisions, &WpMapper::UpdateGenerateWps},
    {"GROUPING PASS 1", "invalid data for grouping WPs", WPS, eCreationType::WPS, &WpMapper::CountWps,
     &WpMapper::UpdateGroupWpsPass1},
    {"MOVING EDGES", "invalid data for moving WPs", WPS, eCreationType::WPS, &WpMapper::CountWps,
     &WpMapper::UpdateMovingEdges},
    {"GROUPING EDGES", "invalid data for grouping WPs", WPS, eCreationType::WPS, &WpMapper::CountWpsTwice,
     &WpMapper::UpdateGroupEdgeWps},
    {"GROUPING WALLS", "invalid data for grouping WPs", WPS, eCreationType::WPS, &WpMapper::CountWpsTwice,
     &WpMapper::UpdateGroupWallWps},
    {"GROUPING PASS 2", "invalid data for grouping WPs", WPS, eCreationType::TABLES, &WpMapper::CountWps,
     &WpMapper::UpdateGroupWpsPass2},
    {"POPULATING TABLEES", "invalid data for table population. ", WPS, eCreationType::LINKS, &WpMapper::CountWps,
     &WpMapper::UpdatePopulateTables},
    {"GENERATING WALK LINKS", "invalid data for generating links", WPS, eCreationType::LINKS, &WpMapper::CountWps,
     &WpMapper::UpdateGenerateLinksWalk},
    {"REMOVING GAP LINKS", "invalid data for generating links", WPS, eCreationType::LINKS, &WpMapper::CountWps,
     &WpMapper::UpdateRemoveGapLinks},
    {"GENERATING FALL LINKS", "invalid data for generating links", WPS, eCreationType::LINKS, &WpMapper::CountWps,
     &WpMapper::UpdateGenerateLinksFall},
    {"GENERATING JUMP LINKS", "invalid data for generating links", WPS, eCreationType::NEVER, &WpMapper::CountWps,
     &WpMapper::UpdateGenerateLinksJump},
    {"GENERATING CROUCH LINKS", "", 0, eCreationType::NEVER, &WpMapper::CountOnce,
     &WpMapper::UpdateGenerateLinksCrouch},
};

static void Tell(const std::string& text) { Log::Info("WpMap - " + text); }
static void Warn(const std::string& text) { Log::Warning("WpMap - " + text); }

// ---- commands ----

bool WpMapper::Run(std::string_view name) {
    const auto command = std::ranges::find(COMMANDS, name, &Command::name);
    if (command == std::end(COMMANDS)) return false;
    // A command that comes while another runs is dropped, yet the answer is true: false is kept
    // for unknown names.
    if (_pIsWorking()) return true;
    if (command->refusal && _wpIterate.empty()) return Warn(command->refusal), true;
    Tell(command->request);
    _creationType = command->creationType;
    // Where each frame waits for a prompt, this also discards one left from earlier, so the first
    // portion waits for _pUpdate too.
    _update = !_waitForUpdatePrompt;
    SwitchToState(command->first);
    return true;
}

// The change to IDLE goes through Leave as at a normal end: what was marked so far is removed, and
// the results of the work already done stay.
void WpMapper::CancelProcedure() {
    if (!_pIsWorking()) return;
    Tell("Request To Cancel Recieved");
    SwitchToState(eState::IDLE);
}

std::string WpMapper::_pStatusString() const {
    const State& state = STATES[size_t(_stateCurrent)];
    const size_t count = (this->*state.count)();
    // States that count a single item have no progress worth showing. Otherwise 25 of 200 items
    // give 12.50%.
    if (!_pIsWorking() || count <= 1) return std::string(state.text);
    return Format("{0} - {1:0.00}%", state.text, 100.f * float(_counterState) / float(count));
}

void WpMapper::OnCreation() { LoadCharacterDataByIndex(0); }

void WpMapper::LoadCharacterDataByIndex(int index) {
    Tell("Loading Actor Type Data by Index " + std::to_string(index));
    const WpActorData* const list = WpActorData::Get();
    if (!list) return Warn("no actor type data list defined, cant load data.");
    const WpActor* const actor = list->GetActorDataByIndex(index);
    // A copy: edits to _currentActorData reach the list only through SaveCharacterDataChanges.
    // With an invalid index the data loaded before stays in use.
    if (actor) _currentActorData = *actor;
    else Warn("invalid index, cant load data, cant load data. ");
}

void WpMapper::SaveCharacterDataChanges() {
    Tell("Saving Actor Data To Type list");
    if (WpActorData* const list = WpActorData::Get()) list->BankActorTypeData(_currentActorData);
    else Warn("no actor type data list defined, cant save data.");
}

// ---- from state to state ----

int WpMapper::Present() const {
    // One bit for each kind of data at hand, so that EachFrame can compare them with the needs of
    // a state in one step.
    return (_transCollisionParent ? ROOT : 0) | (_collidersInMap.empty() ? 0 : COLLIDERS) |
           (_collisions.empty() ? 0 : COLLISIONS) | (_wpIterate.empty() ? 0 : WPS);
}

void WpMapper::EachFrame() {
    // The mapper works in tools only; while the game plays, a procedure under way rests where it
    // is.
    if (Application::IsPlaying() || !_pIsWorking()) return;
    // The exchange uses up the prompt, so one call of _pUpdate pays for one portion. Without
    // waiting, _update is not looked at.
    if (_waitForUpdatePrompt && !std::exchange(_update, false)) return;
    const State& state = STATES[size_t(_stateCurrent)];
    // Checked every frame, as a state may have emptied a list: if all collisions were dropped, the
    // next state that needs them ends the procedure here.
    if ((Present() & state.needs) != state.needs) {
        Warn(state.invalid);
        return SwitchToState(eState::IDLE);
    }
    const size_t count = (this->*state.count)();
    // With 10000 iterations a frame, 25000 items take three frames: 10000, 10000 and 5000. The
    // counter lives in the object, so the next frame goes on where this one stopped.
    for (int i = 0; i < _numIterationsPerFrame && _counterState < count; ++i) (this->*state.work)(_counterState++);
    if (_counterState < count) return;
    // Reached in the same frame as the last item. NEVER is above every creation type a command can
    // have, so the chain ends after the jump links; GENERATE_LINKS_CROUCH runs only by its own
    // command. The next state is simply the next value of eState, which is why both orders must
    // agree.
    SwitchToState(_creationType >= state.goesOnFrom ? eState(int(_stateCurrent) + 1) : eState::IDLE);
}

void WpMapper::SwitchToState(eState state) {
    // Must come first: Leave reads the old _stateCurrent and _counterOperation, which are
    // overwritten below.
    Leave();
    if (_pIsWorking()) Tell("Time In State: " + ToText(float(Time::RealNow() - _timeAtStateChange)));
    _timeAtStateChange = Time::RealNow();
    _counterState = 0;
    _counterOperation = 0;
    _stateCurrent = state;
    Tell("changing To State " + Enum<eState>::Name(state));
    // Must come last, as Enter chooses what to prepare by the new _stateCurrent.
    Enter();
}

// Removes in one go what the work functions have marked: collisions by _isDropped, places by
// having no _go any more. Doing this between states rather than item by item keeps the counts and
// indices of a running state valid.
void WpMapper::Compact() {
    std::erase_if(_collisions, [](const Collision& collision) { return collision._isDropped; });
    // If no place was removed, the lookup table and all links still hold, and the costly part
    // below is skipped.
    if (std::erase_if(_wpIterate, [](const auto& wp) { return !wp->_go; }) == 0) return;
    // Nothing leads any more to what became part of another place.
    _wpLookUp.clear();
    // The table holds plain pointers, so it is rebuilt from the places that are left. Only then
    // can it tell which links lead to an id that is gone; those are erased in the loop that
    // follows.
    for (size_t i = 0; i < _wpIterate.size(); ++i) UpdatePopulateTables(i);
    for (const auto& wp : _wpIterate)
        std::erase_if(wp->_linkIterate, [&](const WpLink& link) { return !_wpLookUp.contains(link._idWp); });
}

void WpMapper::Leave() {
    // Built from _wpIterate, which Compact may shorten, so it has to go before that.
    _neighbours.reset();
    Compact();
    const auto isWithin = [&](eState first, eState last) { return _stateCurrent >= first && _stateCurrent <= last; };
    // Told after Compact, so the number is that of the samples kept. The states themselves say
    // nothing about what they dropped.
    if (isWithin(eState::FIND_COLLISIONS, eState::WALL_CHECK))
        Tell("Collisions At End: " + std::to_string(_collisions.size()));
    if (isWithin(eState::GENERATE_WPS, eState::GROUP_PASS_2))
        Tell("Waypoints At End: " + std::to_string(_wpIterate.size()));
    // Undoes the shuffle made in Enter, so later states meet the places in the order of their ids.
    // This happens after a cancel too, since that also passes through here.
    if (_stateCurrent == eState::GROUP_PASS_1)
        std::ranges::sort(_wpIterate, {}, [](const auto& wp) { return wp->_uId; });
    if (_stateCurrent == eState::REMOVE_GAP_LINKS)
        Tell("Done, Gap links removed - " + std::to_string(_counterOperation));
}

void WpMapper::Enter() {
    switch (_stateCurrent) {
        case eState::FIND_COLLISIONS: return _collisions.clear();
        case eState::REMOVE_DUPES: return _uniquePositions.clear();
        case eState::GENERATE_WPS:
            // The old places go before the numbering starts at 0 again; otherwise two places could
            // carry the same id, and the lookup table and the links go by id.
            DestroyWps();
            _idWpNext = 0;
            _goWpRoot = SceneObject::Create("WpRoot_MapperTool", &Object());
            return;
        // The first pass visits the places in random order instead of in the order in which they
        // were made. The shuffle comes before _neighbours is built below, so both see the same
        // order.
        case eState::GROUP_PASS_1: Extensions::Shuffle(_wpIterate); break;
        // Returns without neighbours, though it lies after GROUP_PASS_1: filling the table goes
        // place by place.
        case eState::POPULATE_LOOKUP_TABLES: return _wpLookUp.clear();
        default: break;
    }
    // Made anew for each state, because the one before may have merged or moved places.
    if (_stateCurrent >= eState::GROUP_PASS_1) _neighbours.emplace(_wpIterate);
}
