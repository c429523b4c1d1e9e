/*
 * Holds what is known of each user in a match: team, loadout, levels, environment and results. For
 * players the data arrives as custom properties, which UpatePlayerCustomData checks one by one
 * before taking them over; the setters change the local copy and, for the player at this machine,
 * also publish it to the others. Bots have no network player behind them, so their data is simply
 * kept here. Stat and CompareTo work on whatever has been gathered.
 */
#include "net/UserData.h"

#include "actors/ActorDataProject.h"
#include "actors/ActorLogicProject.h"
#include "engine/core/TimePrint.h"
#include "progression/ControllerLoadout.h"
#include "progression/Crew.h"
#include "progression/GameData.h"
#include "progression/GlobalDefines.h"
#include "progression/Ship.h"
#include "runtime/core/Log.h"
#include "runtime/rooms/Rooms.h"

namespace {

constexpr const char *KEY_ENVIRONMENT = "enviro", *KEY_TEAM = "_pt";

}  // namespace

Ref<ActorLogicProject> UserData::_pActorAssigned() const {
    if (_assignedActorId == -1) return nullptr;
    // Searched again when the cache is empty or holds an actor with another id, so a new
    // _assignedActorId takes effect at the next call. While no actor is found, each call searches
    // anew.
    if (!_actorProjectCache || _actorProjectCache->_pIdActor() != _assignedActorId)
        _actorProjectCache = ActorDataProject::FindActorProject(_assignedActorId);
    return _actorProjectCache;
}

// ---- what the user sails with ----

Ref<LoadoutObject> UserData::GetLoadoutDataInstance(eLoadOutObject type) const {
    // Uses find because the index operator would add an empty slot to the map, and can't be used
    // in a const method.
    const auto found = _loadout.find(type);
    return found == _loadout.end() ? nullptr : found->second;
}

const std::string& UserData::_pNickName() const {
    // Static because a reference to it is returned, which must outlive the call.
    static const std::string invalid = "INVALID";
    return invalid;
}

std::string UserData::GetLoadoutInternalId(eLoadOutObject type) const {
    const Ref<LoadoutObject> object = GetLoadoutDataInstance(type);
    return object ? object->_pInternalId() : GlobalDefines::INVALID_STRING;
}

void UserData::ManualSetLoadoutObjectType(eLoadOutObject type, const std::string& internalId) {
    // Replaces the slot with whatever the lookup gives, untested; Stat therefore checks each
    // object before using it.
    _loadout[type] = ControllerLoadout::GetLoadoutDataByInternalId(type, internalId);
}

std::vector<Ref<LoadoutObject>> UserData::_pLoadoutList() const {
    std::vector<Ref<LoadoutObject>> objects;
    for (const auto& [type, object] : _loadout) objects.push_back(object);
    return objects;
}

int UserData::GetLoadoutLevel(eLoadOutObject type) const {
    switch (type) {
        case eLoadOutObject::SHIP: return _lvlShip;
        case eLoadOutObject::CREW_1: return _lvlCrew1;
        case eLoadOutObject::CREW_2: return _lvlCrew2;
        default: return 1;
    }
}

// Bots are as good as the player at this machine, other players as they tell.
float UserData::Stat(eStat stat) const {
    constexpr int Highest = 1000;
    if (_pIsUserBot() || _pIsLocalClient()) return ControllerLoadout::GetStatValueFromExternalLoadout(_loadout, stat);
    float sum = 0;
    for (const auto& [slot, object] : _loadout)
        if (object) sum += object->GetStat(stat, std::clamp(GetLoadoutLevel(slot), 1, Highest));
    return sum;
}

// ---- teams and results ----

void UserData::TakeTeam(int team) {
    // The team is kept even while no actor is assigned; only an actor found now is told of it.
    _teamId = team;
    if (const Ref<ActorLogicProject> ship = _pActorAssigned()) ship->_pAllegiance(team);
}

std::string UserData::_pTimeAlivePrint() const { return PrintMinutesAndSeconds(_timeAlive); }

int UserData::CompareTo(const UserData& other) const {
    // Equal only to itself. Otherwise the smaller rank comes first, and the user id is part of the
    // rank so that equal results can still be told apart.
    if (_userId == other._userId) return 0;
    const auto rank = [](const UserData& user) {
        return ResultsRank(user._wasKilledAtSea, user._timeAlive, user._numKills, user._userId);
    };
    return rank(*this) < rank(other) ? -1 : 1;
}

// ---- players ----

UserDataPlayer::UserDataPlayer(int userId, const NetPlayerPtr& player) : UserData(userId) { _pPlayer(player); }

void UserDataPlayer::_pPlayer(const NetPlayerPtr& player) {
    // Cleared first, so that nothing of the former player's loadout stays behind. Levels, skin and
    // team keep their values until the new properties replace them.
    _loadout.clear();
    _player = player;
    if (player) UpatePlayerCustomData(player->Properties());
}

// Without a network player the user counts as both host and local.
bool UserDataPlayer::_pIsMasterClient() const { return !_player || _player->IsHost(); }
bool UserDataPlayer::_pIsLocalClient() const { return !_player || _player->IsLocal(); }
const std::string& UserDataPlayer::_pNickName() const { return _player ? _player->NickName() : UserData::_pNickName(); }

// What comes is written by other machines: a wrong kind leaves the old value.
void UserDataPlayer::UpatePlayerCustomData(const RoomTable& properties) {
    // A missing key, a value that is no text and an id without an object all leave the slot as it
    // was.
    const auto takeObject = [&](const char* key, eLoadOutObject type) {
        const std::string* const id = properties.Find<std::string>(key);
        const Ref<LoadoutObject> object = id ? ControllerLoadout::GetLoadoutDataByInternalId(type, *id) : nullptr;
        if (object) _loadout[type] = object;
    };
    // A missing key is normal and passes silently, since an update may carry only some of them; a
    // value of another type is logged.
    const auto takeNumber = [&](const char* key, int& number) {
        const Value* const value = properties.Find(key);
        if (!value) return;
        if (const int* const given = value->Find<int>()) number = *given;
        else Log::Error(Format("Custom property {0} ({1}) is not of type int!", key, value->Text()));
    };
    takeObject(GlobalDefines::CUSTOM_PROPS_KEY__SHIP, eLoadOutObject::SHIP);
    takeObject(GlobalDefines::CUSTOM_PROPS_KEY__CREW1, eLoadOutObject::CREW_1);
    takeObject(GlobalDefines::CUSTOM_PROPS_KEY__CREW2, eLoadOutObject::CREW_2);
    takeNumber(GlobalDefines::CUSTOM_PROPS_KEY__SHIP_SKIN, _shipSkin);
    takeNumber(GlobalDefines::CUSTOM_PROPS_KEY__AVATAR_ID, _avatarId);
    takeNumber(GlobalDefines::CUSTOM_PROPS_KEY__CREW1_LEVEL, _lvlCrew1);
    takeNumber(GlobalDefines::CUSTOM_PROPS_KEY__CREW2_LEVEL, _lvlCrew2);
    takeNumber(GlobalDefines::CUSTOM_PROPS_KEY__SHIP_LEVEL, _lvlShip);
    // Starts from the present value, so a missing key changes nothing. The range is tested before
    // the cast, which would accept any number.
    int environment = int(_currentGameEnvironment);
    takeNumber(KEY_ENVIRONMENT, environment);
    if (environment >= 0 && environment <= int(eGameEnvironment::ISLAND))
        _currentGameEnvironment = eGameEnvironment(environment);
    // Taken only as uint8_t; a team sent as int is ignored.
    if (const uint8_t* const team = properties.Find<uint8_t>(KEY_TEAM)) TakeTeam(*team);
}

void UserDataPlayer::SetTeam(int team) {
    // Only the player's own machine passes the team on, and only if it differs. Values that arrive
    // go through TakeTeam instead, so they aren't sent out again.
    if (_player && _player->IsLocal() && _player->Team() != uint8_t(team)) _player->SetTeam(uint8_t(team));
    TakeTeam(team);
}

void UserDataPlayer::SetCurrentEnvironment(eGameEnvironment environment) {
    _currentGameEnvironment = environment;
    // Sent as int because takeNumber accepts no other type on the receiving side.
    if (_pIsLocalClient()) Rooms::SetPlayerProperties({{KEY_ENVIRONMENT, int(environment)}});
}

void UserDataPlayer::SetCurrentLoadoutLevels(int crew1, int crew2, int ship) {
    _lvlCrew1 = crew1;
    _lvlCrew2 = crew2;
    _lvlShip = ship;
    // Other machines only note the levels; the owner sends all three in one call.
    if (_pIsLocalClient())
        Rooms::SetPlayerProperties({{GlobalDefines::CUSTOM_PROPS_KEY__CREW1_LEVEL, crew1},
                                    {GlobalDefines::CUSTOM_PROPS_KEY__CREW2_LEVEL, crew2},
                                    {GlobalDefines::CUSTOM_PROPS_KEY__SHIP_LEVEL, ship}});
}

// ---- bots ----

UserDataBot::UserDataBot(int userId, std::string nickName) : UserData(userId), _nickName(std::move(nickName)) {
    // A bot has a random loadout from the start, as no properties will bring one.
    _loadout = ControllerLoadout::GetRandomLoadoutDict();
}

// Nothing is sent: these levels stay on this machine.
void UserDataBot::SetCurrentLoadoutLevels(int crew1, int crew2, int ship) {
    _lvlCrew1 = crew1;
    _lvlCrew2 = crew2;
    _lvlShip = ship;
}
