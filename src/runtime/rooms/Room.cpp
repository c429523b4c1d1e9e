/*
 * Holds the state of one room and judges what its players send. Receive unpacks a message and
 * hands it to the matching On, which checks form first and rights second, then changes the state
 * and tells the players through the outlet. Calls to be kept and objects made go into a cache in
 * order, which Enter replays to newcomers. Number 0 stands for nobody, or for the host where an
 * owner is stored. Changes that the lobby shows end with Report.
 */
#include "runtime/rooms/Room.h"

using namespace ToService;
using namespace FromService;

Room::Room(const Create& creation, uint16_t firstScene, const CallRules& calls, const RoomLimits& limits,
           RoomOutlet& outlet)
    : _calls(calls),
      _limits(limits),
      _outlet(outlet),
      _name(creation.name),
      _maximum(creation.maximum),
      _isVisible(creation.flags & IS_VISIBLE),
      _isOpen(creation.flags & IS_OPEN),
      _cleansUp(creation.flags & CLEANS_UP),
      _properties(creation.properties),
      _lobbyKeys(creation.lobbyKeys),
      _scene(firstScene) {}

// ---- players ----

int Room::Enter(const std::string& nick, const RoomTable& properties) {
    // The others hear of the newcomer before it is added, so it gets no notice of itself. It first
    // gets the description and then the cache, whose calls and objects build on that scene and
    // those players.
    const int number = ++_lastNumber;
    if (_players.empty()) _host = number;
    ToAll(PlayerEntered{{number, nick, properties}});
    _players[number] = {nick, properties};
    ToOne(number, Describe(number));
    for (const Cached& entry : _cache) _outlet.Send(number, entry.packet, Reliable);
    Report();
    return number;
}

Entered Room::Describe(int newcomer) const {
    Entered entered{newcomer, _host, _name, uint8_t(_maximum), Flags(), _properties, _scene, _sceneName, {}, {}};
    for (const auto& [number, player] : _players) entered.players.push_back({number, player.nick, player.properties});
    for (const auto& [view, ownership] : _owners)
        if (ownership.owner) entered.owners.push_back({uint16_t(view), ownership.owner});
    return entered;
}

void Room::Leave(int number) {
    if (!_players.erase(number)) return;
    if (_players.empty()) return;
    // The map is sorted by number, so the longest present takes over: of 2, 5 and 7, when 2
    // leaves, it is 5.
    if (IsHost(number)) _host = _players.begin()->first;
    for (auto& [view, ownership] : _owners)
        if (ownership.owner == number) ownership = {0, number};
    // Only kept calls go with their sender; objects it made stay for later joiners.
    if (_cleansUp) Forget([&](const Cached& entry) { return entry.isCall && entry.sender == number; });
    ToAll(PlayerLeft{number, _host});
    Report();
}

void Room::ChangePlayer(int number, const Me& change) {
    // Throws when the number is not in the room, so callers must pass a present player.
    Player& player = _players.at(number);
    player.nick = change.nick;
    player.properties.Merge(change.changed);
    ToAll(PlayerChanged{{number, change.nick, change.changed}});
}

// ---- messages ----

RoomOutcome Room::Receive(int number, std::span<const uint8_t> bytes, bool isReliable) {
    return TakeOneOf<SetRoom, Scene, Call, Make, Unmake, AskOwner, GiveOwner, ClearCalls, Kick>(
        bytes, isReliable, [&](const auto& message) {
            // Picks the overload that wants to know about reliability where there is one, which is
            // the case for Call.
            if constexpr (requires { On(number, message, isReliable); }) return On(number, message, isReliable);
            else return On(number, message);
        });
}

RoomOutcome Room::On(int sender, const SetRoom& message) {
    // Checked even when the message does not set the maximum, so the field must hold a valid value
    // each time.
    if (message.maximum < 1 || message.maximum > MostPlayers) return RoomOutcome::MALFORMED;
    // The limits apply to the merged result, so a copy is tried first and a refusal leaves the
    // room as it was. With 9 keys and a limit of 10, two new keys make 11 and are refused.
    RoomTable properties = _properties;
    properties.Merge(message.changed);
    const bool mayWrite =
        IsHost(sender) && int(properties.Count()) <= _limits.roomKeys && int(WireSize(properties)) <= _limits.roomBytes;
    if (!mayWrite) {
        // The writer hears what stands instead.
        RoomChanged answer{sender, message.which, uint8_t(_maximum), Flags(), {}};
        for (const auto& [key, value] : message.changed) {
            // Only the keys that the writer tried to change are sent back; one that the room lacks
            // is answered with an empty value.
            const Value* old = _properties.Find(key);
            answer.changed.Set(key, old ? *old : Value());
        }
        ToOne(sender, answer);
        return RoomOutcome::REFUSED;
    }
    // Lowering the maximum below the number of players puts nobody out; the room just counts as
    // full.
    if (message.which & SETS_MAXIMUM) _maximum = message.maximum;
    if (message.which & SETS_VISIBLE) _isVisible = message.flags & IS_VISIBLE;
    if (message.which & SETS_OPEN) _isOpen = message.flags & IS_OPEN;
    _properties = std::move(properties);
    ToAll(RoomChanged{sender, message.which, uint8_t(_maximum), Flags(), message.changed});
    Report();
    return RoomOutcome::DONE;
}

RoomOutcome Room::On(int sender, const Scene& message) {
    if (int(message.name.size()) > _limits.nameBytes || message.name.empty()) return RoomOutcome::MALFORMED;
    if (!IsHost(sender)) return RoomOutcome::REFUSED;
    // Messages still under way carry the old number, and IsPresent turns them down for views of
    // the scene.
    ++_scene;
    _sceneName = message.name;
    _objects.clear();
    // Views below FirstSceneView outlive the scene, so their owners and cached entries are kept.
    std::erase_if(_owners, [](const auto& owned) { return owned.first >= FirstSceneView; });
    _isCacheFull = false;
    Forget([](const Cached& entry) { return entry.view >= FirstSceneView; });
    ToAll(SceneChanged{_scene, _sceneName}, sender);
    Report();
    return RoomOutcome::DONE;
}

RoomOutcome Room::On(int sender, const Call& message, bool isReliable) {
    // The target's range is checked here because it is cast to the enumeration below.
    if (int(message.name.size()) > _limits.nameBytes || int(message.arguments.size()) > _limits.arguments ||
        message.target > uint8_t(CallTarget::ALL_BUFFERED_VIA_SERVER))
        return RoomOutcome::MALFORMED;
    const CallRule* rule = _calls.Find(message.name);
    // Fits has to come before MayCall, which may read the first argument as a player or view
    // number.
    if (!rule || !rule->Fits(message.arguments) || !IsPresent(message.scene, message.view, isReliable) ||
        !MayCall(sender, *rule, message))
        return RoomOutcome::REFUSED;

    const auto target = CallTarget(message.target);
    // The sender's number is put in here by the room, so receivers need not rely on what the
    // message claims.
    const RoomPacket packet = Pack(Called{_scene, message.view, sender, message.name, message.arguments});
    const RoomOrder order = isReliable ? Reliable : RoomOrder{sender};
    if (target == CallTarget::HOST) {
        _outlet.Send(_host, packet, order);
        return RoomOutcome::DONE;
    }
    const bool hadOwnCopy = target == CallTarget::ALL || target == CallTarget::OTHERS;
    // For ALL and OTHERS the sender is left out. Players count from 1, so 0 leaves out nobody.
    SendToAll(packet, order, hadOwnCopy ? sender : 0);
    // Unreliable calls are delivered but not kept, even with the buffered target.
    if (target == CallTarget::ALL_BUFFERED_VIA_SERVER && isReliable && rule->CanBeKept())
        Keep({message.view, sender, true, packet});
    return RoomOutcome::DONE;
}

RoomOutcome Room::On(int sender, const Make& message) {
    if (message.path.size() > LongestPath) return RoomOutcome::MALFORMED;
    const bool isId = message.view >= FirstRoomObject && message.view <= LastRoomObject;
    if (!IsHost(sender) || !isId || message.scene != _scene || _objects.contains(message.view)) {
        // The maker is told that its object does not stand, with the scene number it sent itself,
        // which may be an old one.
        ToOne(sender, Unmade{message.scene, message.view});
        return RoomOutcome::REFUSED;
    }
    _objects.insert(message.view);
    const RoomPacket packet = Pack(Made{_scene, message.view, message.path, message.pose});
    SendToAll(packet, Reliable, sender);
    // Stored as no call, so it survives ClearCalls and its maker's leaving.
    Keep({message.view, sender, false, packet});
    return RoomOutcome::DONE;
}

RoomOutcome Room::On(int sender, const Unmake& message) {
    const bool isObject = message.view >= FirstRoomObject && IsPresent(message.scene, message.view);
    if (!isObject || (!IsHost(sender) && OwnerOf(message.view) != sender)) return RoomOutcome::REFUSED;
    _objects.erase(message.view);
    _owners.erase(message.view);
    // Takes the making and all calls of the object out together, so a newcomer does not build it
    // or get calls for it. The number is free again.
    Forget([&](const Cached& entry) { return entry.view == message.view; });
    ToAll(Unmade{_scene, message.view}, sender);
    return RoomOutcome::DONE;
}

RoomOutcome Room::On(int sender, const AskOwner& message) {
    if (!IsPresent(message.scene, message.view)) return RoomOutcome::REFUSED;
    ToAll(OwnerAsked{_scene, message.view, sender});
    return RoomOutcome::DONE;
}

RoomOutcome Room::On(int sender, const GiveOwner& message) {
    if (!IsPresent(message.scene, message.view)) return RoomOutcome::REFUSED;
    const int owner = OwnerOf(message.view);
    if ((owner != sender && !IsHost(sender)) || !_players.contains(message.player)) {
        // Everybody gets the owner that stands, since a giver may already have acted on the
        // change.
        ToAll(OwnerRefused{_scene, message.view, message.player, owner});
        return RoomOutcome::REFUSED;
    }
    // Giving to the host stores 0, so the view passes on when the host changes. If host 1 gets a
    // view from 3, the entry is {0, 3}: OwnerOf says 1, and 3 may still act for it.
    _owners[message.view] = {IsHost(message.player) ? 0 : message.player, owner};
    ToAll(OwnerGiven{_scene, message.view, message.player, owner});
    return RoomOutcome::DONE;
}

RoomOutcome Room::On(int sender, const ClearCalls& message) {
    if (!IsHost(sender) || !IsPresent(message.scene, message.view)) return RoomOutcome::REFUSED;
    Forget([&](const Cached& entry) { return entry.isCall && entry.view == message.view; });
    return RoomOutcome::DONE;
}

RoomOutcome Room::On(int sender, const Kick& message) {
    if (!IsHost(sender) || message.player == sender || !_players.contains(message.player)) return RoomOutcome::REFUSED;
    // The player stays in the room's state until Leave is called for it.
    _outlet.Kick(message.player);
    return RoomOutcome::DONE;
}

// ---- rights ----

bool Room::IsPresent(int scene, int view, bool isReliable) const {
    if (view < 1 || view > LastRoomObject) return false;
    // An unreliable message may have been overtaken by the scene, or even by the entry into this room.
    if ((view >= FirstSceneView || !isReliable) && scene != _scene) return false;
    // Numbers of scene objects cannot be checked here and pass; those from FirstRoomObject on must
    // have been made and not unmade.
    return view < FirstRoomObject || _objects.contains(view);
}

int Room::OwnerOf(int view) const {
    const auto found = _owners.find(view);
    return found == _owners.end() || !found->second.owner ? _host : found->second.owner;
}

// Calls cross with changes of the owner, so the one before counts.
bool Room::MayActFor(int player, int view) const {
    const auto found = _owners.find(view);
    // One step back is remembered: after 3 gives to 4 and 4 to 5, a late call by 4 passes and one
    // by 3 does not.
    return IsHost(player) || OwnerOf(view) == player || (found != _owners.end() && found->second.previous == player);
}

bool Room::MayCall(int player, const CallRule& rule, const Call& call) const {
    const auto named = [&] { return call.arguments.front().As<int32_t>(); };
    switch (rule.sender) {
        case CallSender::HOST: return IsHost(player);
        case CallSender::OWNER: return MayActFor(player, call.view);
        case CallSender::OWNER_OF_ARGUMENT: return MayActFor(player, named());
        case CallSender::PLAYER_OF_ARGUMENT: return named() == player;
        case CallSender::ANYBODY: return true;
    }
    return false;
}

// ---- the cache, the lobby ----

void Room::SendToAll(const RoomPacket& packet, RoomOrder order, int except) {
    for (const auto& [number, player] : _players)
        if (number != except) _outlet.Send(number, packet, order);
}

void Room::Keep(Cached entry) {
    const size_t size = entry.packet->size();
    // Once the flag is set, even an entry that would fit is dropped, until a new scene clears it.
    // With 990 bytes kept and a limit of 1000, a packet of 20 sets it.
    if (_isCacheFull || int(_cache.size()) >= _limits.cacheEntries || _cacheBytes + size > size_t(_limits.cacheBytes)) {
        // With a hole in its story the room can take nobody in any more.
        _isCacheFull = true;
        return Report();
    }
    _cacheBytes += size;
    _cache.push_back(std::move(entry));
}

template <class Condition>
void Room::Forget(Condition condition) {
    std::erase_if(_cache, [&](const Cached& entry) {
        const bool goes = condition(entry);
        // Undoes what Keep added, so _cacheBytes stays the sum of the packets in the cache.
        if (goes) _cacheBytes -= entry.packet->size();
        return goes;
    });
}

uint8_t Room::Flags() const {
    return uint8_t((_isVisible ? IS_VISIBLE : 0) | (_isOpen ? IS_OPEN : 0) | (_cleansUp ? CLEANS_UP : 0));
}

void Room::Report() {
    const int count = int(_players.size());
    // Full also covers more players than the maximum, as with 6 present after it was lowered to 4.
    RoomEntry entry{_maximum, count, _isVisible, _isOpen, count >= _maximum || _isCacheFull, {}};
    // Only properties that the creator named for the lobby are shown, and those not set are left
    // out.
    for (const std::string& key : _lobbyKeys)
        if (const Value* value = _properties.Find(key)) entry.properties.Set(key, *value);
    _outlet.Changed(entry);
}
