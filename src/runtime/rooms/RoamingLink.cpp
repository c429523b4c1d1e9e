/*
 * Keeps one line in use and at most one more being tried. At the start it tries the given servers
 * in random order until one opens. Later a Moved answer makes it open a line to the named server,
 * repeat the player's data and last request there, and switch once something arrives from it. The
 * old line stays in use until then, so a failed move can fall back on it. All of this advances
 * only inside Receive, which therefore has to be called regularly, also after Close.
 */
#include "runtime/rooms/RoamingLink.h"

#include <random>

#include "runtime/rooms/SteadyTime.h"

using namespace ToService;

namespace {

constexpr double LongestTry = 3;  // seconds until another server is tried, or the old one asked again

// Packs the request again with the count of moves made so far; a Create also carries the filter of
// the search before it.
RoomPacket WithMoves(const RoomPacket& request, int moves, const std::string& sought) {
    RoomPacket changed;
    TakeOneOf<Find, Join, Create>(*request, true, [&](auto message) {
        message.moves = uint8_t(moves);
        if constexpr (std::is_same_v<decltype(message), Create>) message.sought = sought;
        changed = Pack(message);
        return RoomOutcome::DONE;
    });
    return changed;
}

}  // namespace

RoamingLink::RoamingLink(std::vector<RoomAddress> servers, MakeLink make)
    : _make(std::move(make)), _beginnings(std::move(servers)) {
    // Spreads clients over the servers, since each begins with whichever address lands at the
    // back.
    std::shuffle(_beginnings.begin(), _beginnings.end(), std::random_device());
    Begin();
}

// ---- what is said ----

void RoamingLink::Send(const RoomPacket& packet, bool isReliable) {
    if (!IsOpen()) return;
    Note(packet);
    _link->Send(packet, isReliable);
    // The new server got a copy of the player's data when it was asked, so later changes must go
    // there too. Before that, Note has gathered them.
    if (_next && _hasAsked && packet->front() == Me::Type) _next->Send(packet, isReliable);
}

void RoamingLink::Note(const RoomPacket& packet) {
    const uint8_t type = packet->front();
    if (type == Find::Type || type == Join::Type || type == Create::Type) {
        // Read before _request is overwritten: a Find with some filter followed by a Create leaves
        // that filter in _sought, while a Create after anything else leaves it empty.
        const auto search = _request && type == Create::Type ? Unpack<Find>(*_request) : std::nullopt;
        _sought = search ? search->filter : "";
        _request = packet;
        _moves = 0;
    } else if (const auto me = Unpack<Me>(*packet)) {
        _me.nick = me->nick;
        // Changes add up, so another server gets all that was set since the start and not just the
        // last change.
        _me.changed.Merge(me->changed);
    }
}

void RoamingLink::Flush() {
    for (RoomLink* link : {_link.get(), _next.get()})
        if (link) link->Flush();
}

void RoamingLink::KeepAlive() {
    for (RoomLink* link : {_link.get(), _next.get()})
        if (link) link->KeepAlive();
}

std::vector<RoomLink::Arrival> RoamingLink::Receive() {
    // Closed links still need Receive to finish; each is destroyed once it reports its end.
    std::erase_if(_leaving, [](const auto& link) {
        link->Receive();
        return link->Ended().has_value();
    });
    std::vector<Arrival> arrivals;
    if (_link) arrivals = _link->Receive();
    if (_next && !_link) TryBeginning();
    else if (_next)
        for (Arrival& first : TryNext()) arrivals.push_back(std::move(first));
    // The Moved answer is meant for this class and is taken out before the caller sees the
    // arrivals.
    const auto answer = std::find_if(arrivals.begin(), arrivals.end(), [](const Arrival& arrival) {
        return !arrival.packet->empty() && arrival.packet->front() == FromService::Moved::Type;
    });
    if (answer == arrivals.end()) return arrivals;
    GoOn(answer->packet);
    arrivals.erase(answer);
    return arrivals;
}

// ---- the first server ----

void RoamingLink::Begin() {
    if (_beginnings.empty()) return;
    _next = _make(_beginnings.back());
    _beginnings.pop_back();
    _triedSince = SteadyNow();
}

void RoamingLink::TryBeginning() {
    _next->Receive();
    if (_next->IsOpen()) _link = std::move(_next);
    else if (HasFailed(*_next) && !_beginnings.empty()) {
        Leave(std::move(_next));
        Begin();
    }
}

// ---- from server to server ----

void RoamingLink::GoOn(const RoomPacket& answer) {
    const auto moved = Unpack<FromService::Moved>(*answer);
    const auto server = moved ? RoomAddress::Parse(moved->server) : std::nullopt;
    // A move needs a readable address, a request to repeat, no other move under way and fewer than
    // MostMoves behind it. Otherwise the whole line ends as malformed.
    if (!server || !_request || _next || _moves >= MostMoves) {
        _isMisled = true;
        return;
    }
    ++_moves;
    _next = _make(*server);
    _hasAsked = false;
    _triedSince = SteadyNow();
}

// What comes first from there, with which the old line ends.
std::vector<RoomLink::Arrival> RoamingLink::TryNext() {
    std::vector<Arrival> arrivals = _next->Receive();
    // The first arrival proves that the new server has answered, so the lines change places here.
    if (!arrivals.empty()) Leave(std::exchange(_link, std::move(_next)));
    else if (HasFailed(*_next)) {
        Leave(std::move(_next));
        _link->Send(WithMoves(_request, MostMoves, _sought), true);  // whatever can be had here
    } else if (_next->IsOpen() && !std::exchange(_hasAsked, true)) {
        _next->Send(Pack(_me), true);
        _next->Send(WithMoves(_request, _moves, _sought), true);
        _next->Flush();
    }
    return arrivals;
}

bool RoamingLink::HasFailed(const RoomLink& link) const {
    // _triedSince is the start of the newest try, so this fits _next only.
    return link.Ended() || SteadyNow() - _triedSince > LongestTry;
}

// ---- the end ----

void RoamingLink::Leave(std::unique_ptr<RoomLink> link) {
    if (!link) return;
    link->Close();
    _leaving.push_back(std::move(link));
}

void RoamingLink::Close() {
    _isClosing = true;
    Leave(std::move(_link));
    Leave(std::move(_next));
}

std::optional<RoomCause> RoamingLink::Ended() const {
    // The end is held back until the closed links are done, which keeps the caller receiving
    // meanwhile.
    if (_isClosing) return _leaving.empty() ? std::optional(RoomCause::Asked) : std::nullopt;
    if (_isMisled) return RoomCause::Malformed;
    if (!_link) return _next ? _next->Ended() : RoomCause::NoServer;
    // During a move the old line may end unnoticed, because the new one can still take over. If
    // the move fails, that end shows here.
    return _next ? std::nullopt : _link->Ended();
}

std::string RoamingLink::Address() const {
    const RoomLink* link = _link ? _link.get() : _next.get();
    return link ? link->Address() : "";
}
