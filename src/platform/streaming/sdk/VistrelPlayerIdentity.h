// Under which name the players of the service know each other.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "runtime/core/Enum.h"
#include "runtime/core/Threads.h"

namespace Vistrel {

struct PlayerIdentity {
    std::string playerId, handle;  // the handle is the public name; it may be missing
};

enum class RequestStatus {
    Ok = 0,
    ErrorUnknown = 1000,
    ErrorLimitExceeded = 1002,
    ErrorNetwork = 1003,
    ErrorPlatformNotInitialized = 1004
};
DESCRIBE_ENUM(RequestStatus, Ok, ErrorUnknown, ErrorLimitExceeded, ErrorNetwork, ErrorPlatformNotInitialized)
enum class PlayerIdentityStatus { Ok = 0, NotFound = 1, Unavailable = 2 };
DESCRIBE_ENUM(PlayerIdentityStatus, Ok, NotFound, Unavailable)

struct PlayerIdentityResult {
    PlayerIdentityStatus status = PlayerIdentityStatus::Unavailable;
    std::optional<PlayerIdentity> playerIdentity;  // with Ok
};
struct GetPlayerIdentitiesResult {
    RequestStatus status = RequestStatus::ErrorUnknown;
    std::string description;
    std::optional<std::map<std::string, PlayerIdentityResult>> identities;  // by player id
};

class VistrelPlayerIdentity {
public:
    static std::optional<PlayerIdentity> GetCurrentPlayer();
    static Pending<GetPlayerIdentitiesResult> GetPlayerIdentities(const std::vector<std::string>& playerIds);
};

}  // namespace Vistrel
