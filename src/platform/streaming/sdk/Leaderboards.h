// Ranked scores, read page by page.
#pragma once

#include "platform/streaming/sdk/VistrelPlayerIdentity.h"

namespace Vistrel {

// The numbers have gaps (1002 and 1007 are not used), so give a new value its own number. They
// agree only in part with Stats::StatsStatus, where 1001 and 2000 stand for other errors, so don't
// cast one to the other.
enum class LeaderboardStatus {
    Ok = 0,
    ErrorUnknown = 1000,
    ErrorUnknownLeaderboard = 1001,
    ErrorNetwork = 1003,
    ErrorPlatformNotInitialized = 1004,
    ErrorUserProfileNotSelected = 1005,
    ErrorInterruptedByProfileSwitch = 1006,
    ErrorIO = 1008,
    ErrorInternal = 1009,
    ErrorValidation = 1010,
    ErrorTimedOut = 1011,
    ErrorEntryNotFound = 2000
};
DESCRIBE_ENUM(LeaderboardStatus, Ok, ErrorUnknown, ErrorUnknownLeaderboard, ErrorNetwork, ErrorPlatformNotInitialized,
              ErrorUserProfileNotSelected, ErrorInterruptedByProfileSwitch, ErrorIO, ErrorInternal, ErrorValidation,
              ErrorTimedOut, ErrorEntryNotFound)
enum class FetchDirection { Before = 0, After = 1 };
DESCRIBE_ENUM(FetchDirection, Before, After)

struct LeaderboardInfo {
    int32_t count = 0;
    // Empty stands for no info at all: LeaderboardInfoResult then leaves its info out, whatever
    // count holds.
    std::string name;
};

// As they travel: anything may be missing.
namespace SerializableLeaderboardsModels {
struct LeaderboardEntry {
    int32_t position = 0, rank = 0;
    int64_t score = 0;
    std::optional<PlayerIdentity> playerIdentity;
};
struct LeaderboardEntryPage {
    std::optional<std::string> startCursor, endCursor;
    bool hasMoreBeforeStart = false, hasMoreAfterEnd = false;
    // Optional, so that a list that did not come differs from an empty one: the first costs the
    // whole page, the second gives a page without entries.
    std::optional<std::vector<LeaderboardEntry>> leaderboardEntries;
};
}  // namespace SerializableLeaderboardsModels

// Position, rank and score have no defaults here, so an entry has to start from a travelled one.
struct LeaderboardEntry {
    explicit LeaderboardEntry(const SerializableLeaderboardsModels::LeaderboardEntry& entry);
    int32_t position, rank;
    int64_t score;
    PlayerIdentity playerIdentity;
};
struct LeaderboardEntryPage {
    explicit LeaderboardEntryPage(const SerializableLeaderboardsModels::LeaderboardEntryPage& page);
    // The constructor puts empty text for a missing cursor, but a page inside a
    // LeaderboardEntriesResult came with both.
    std::string startCursor, endCursor;
    bool hasMoreBeforeStart, hasMoreAfterEnd;
    std::vector<LeaderboardEntry> leaderboardEntries;  // in the service's order
};

// What is not complete is left out.
struct LeaderboardEntriesResult {
    LeaderboardEntriesResult(LeaderboardStatus status,
                             const std::optional<SerializableLeaderboardsModels::LeaderboardEntryPage>& page);
    LeaderboardStatus status;
    // May be empty even with status Ok, when a cursor or the list did not come.
    std::optional<LeaderboardEntryPage> page;
};
struct LeaderboardEntryResult {
    LeaderboardEntryResult(LeaderboardStatus status,
                           const std::optional<SerializableLeaderboardsModels::LeaderboardEntry>& entry);
    LeaderboardStatus status;
    // Empty also when the entry came without its player's identity.
    std::optional<LeaderboardEntry> entry;
};
struct LeaderboardInfoResult {
    LeaderboardInfoResult(LeaderboardStatus status, const LeaderboardInfo& info);
    LeaderboardStatus status;
    std::optional<LeaderboardInfo> leaderboardInfo;
};

// Holds no state: each call asks SdkProvider for the SDK, which is made then if need be, so the
// call may throw on a platform without one.
class Leaderboards {
public:
    using Entries = Pending<LeaderboardEntriesResult>;

    static Entries GetTopEntries(const std::string& name, int32_t maxEntries);
    // From a page's cursor on.
    static Entries GetMoreEntries(const std::string& name, int32_t maxEntries, const std::string& cursor,
                                  FetchDirection direction);
    static Entries GetEntriesAroundCurrentPlayer(const std::string& name, int32_t maxEntries);
    static Pending<LeaderboardEntryResult> GetCurrentPlayerEntry(const std::string& name);
    static Pending<LeaderboardInfoResult> GetLeaderboardInfo(const std::string& name);
};

}  // namespace Vistrel
