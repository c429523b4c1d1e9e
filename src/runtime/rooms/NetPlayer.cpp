/*
 * Derives a player's standing as host and its team from room state; the team is one byte among the
 * player's properties.
 */
#include "runtime/rooms/NetPlayer.h"

#include "runtime/rooms/Rooms.h"

constexpr const char* TeamKey = "_pt";

bool NetPlayer::IsHost() const { return Rooms::HostPlayer().get() == this; }

std::optional<uint8_t> NetPlayer::Team() const {
    const auto* code = _properties.Find<uint8_t>(TeamKey);
    return code ? std::optional(*code) : std::nullopt;
}

void NetPlayer::SetTeam(uint8_t code) {
    if (_isLocal) Rooms::SetPlayerProperties({{TeamKey, code}});
}
