/*
 * Turns the service's leaderboard answers, in which parts may be missing, into results for the
 * game, and passes the game's queries to the SDK. A query goes through Service() to the
 * implementation and comes back as a Pending; the constructors here decide which answers are
 * complete enough to keep. The status is kept either way, so a caller must look at the optional
 * part as well.
 */
#include "platform/streaming/sdk/Leaderboards.h"

#include "platform/streaming/sdk/SdkProvider.h"

namespace Vistrel {

namespace Travelling = SerializableLeaderboardsModels;

LeaderboardEntry::LeaderboardEntry(const Travelling::LeaderboardEntry& entry)
    : position(entry.position),
      rank(entry.rank),
      score(entry.score),
      playerIdentity(entry.playerIdentity.value_or(PlayerIdentity())) {}

LeaderboardEntryPage::LeaderboardEntryPage(const Travelling::LeaderboardEntryPage& page)
    : startCursor(page.startCursor.value_or("")),
      endCursor(page.endCursor.value_or("")),
      hasMoreBeforeStart(page.hasMoreBeforeStart),
      hasMoreAfterEnd(page.hasMoreAfterEnd) {
    if (!page.leaderboardEntries) return;
    // An entry without an identity keeps its place in the page and gets a default-made
    // PlayerIdentity, while the single-entry result leaves such an entry out.
    for (const auto& entry : *page.leaderboardEntries) leaderboardEntries.emplace_back(entry);
}

LeaderboardEntriesResult::LeaderboardEntriesResult(LeaderboardStatus status,
                                                   const std::optional<Travelling::LeaderboardEntryPage>& page)
    : status(status) {
    // One missing cursor drops the page with all its entries, as there would be no place to read
    // on from; a cursor that came as empty text passes.
    if (page && page->startCursor && page->endCursor && page->leaderboardEntries) this->page.emplace(*page);
}
LeaderboardEntryResult::LeaderboardEntryResult(LeaderboardStatus status,
                                               const std::optional<Travelling::LeaderboardEntry>& entry)
    : status(status) {
    if (entry && entry->playerIdentity) this->entry.emplace(*entry);
}
LeaderboardInfoResult::LeaderboardInfoResult(LeaderboardStatus status, const LeaderboardInfo& info) : status(status) {
    if (!info.name.empty()) leaderboardInfo = info;
}

namespace {
// The temporary lives until the end of the calling statement: long enough to start the query, not
// to wait for its answer.
std::unique_ptr<SdkApi::Leaderboards> Service() { return SdkProvider::GetSdk().GetLeaderboards(); }
}  // namespace

Leaderboards::Entries Leaderboards::GetTopEntries(const std::string& name, int32_t maxEntries) {
    return Service()->GetTopEntries(name, maxEntries);
}
Leaderboards::Entries Leaderboards::GetMoreEntries(const std::string& name, int32_t maxEntries,
                                                   const std::string& cursor, FetchDirection direction) {
    return Service()->GetMoreEntries(name, maxEntries, cursor, direction);
}
Leaderboards::Entries Leaderboards::GetEntriesAroundCurrentPlayer(const std::string& name, int32_t maxEntries) {
    return Service()->GetEntriesAroundCurrentPlayer(name, maxEntries);
}
Pending<LeaderboardEntryResult> Leaderboards::GetCurrentPlayerEntry(const std::string& name) {
    return Service()->GetCurrentPlayerEntry(name);
}
Pending<LeaderboardInfoResult> Leaderboards::GetLeaderboardInfo(const std::string& name) {
    return Service()->GetLeaderboardInfo(name);
}

}  // namespace Vistrel
