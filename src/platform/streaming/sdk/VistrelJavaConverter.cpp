/*
 * Turns the Java objects that the Android library answers with into the game's own result types.
 * The converters read the status first and fill in the payload according to it, so a failed
 * request does not pass on leftover values as an answer. Fields that Java may leave null go
 * through ObjectOrNull, TextOrNull and ForEachItem, which turn null into an empty value instead of
 * failing.
 */
#include "platform/streaming/sdk/VistrelJavaConverter.h"

#include "platform/streaming/sdk/VslLog.h"

namespace Vistrel::VistrelJavaConverter {
namespace {

// The number is cast without a check, so the enums must keep the library's numbers: 1003 read as a
// RequestStatus is ErrorNetwork. A number without an enumerator is kept as it is.
template <class Status>
Status StatusOf(const JavaObject& result) {
    return Status(result.Field<int32_t>("status"));
}
// Null becomes empty text here; use TextOrNull where the difference matters.
std::string TextOf(const JavaObject& object, const std::string& field) {
    return TextOrNull(object.Field<JavaValue>(field)).value_or("");
}

SerializableLeaderboardsModels::LeaderboardEntry ToLeaderboardEntry(const JavaObject& entry) {
    const int32_t position = entry.Field<int32_t>("position"), rank = entry.Field<int32_t>("rank");
    const auto score = entry.Field<int64_t>("score");
    const PlayerIdentity player{TextOf(entry, "playerId"), TextOf(entry, "handle")};
    VslLog::Log(Format("rank= {0},({1}), score:{2}, playerId={3}, handle={4}", rank, position, score, player.playerId,
                       player.handle));
    return {position, rank, score, player};
}

}  // namespace

// ---- what Java may leave out ----

JavaRef ObjectOrNull(const JavaValue& value) {
    // get_if gives a null pointer when the value holds another type, so a text or a number also
    // counts as no object.
    const auto* const object = std::get_if<JavaRef>(&value);
    return object ? *object : nullptr;
}
std::optional<std::string> TextOrNull(const JavaValue& value) {
    const auto* const text = std::get_if<std::string>(&value);
    return text ? std::optional(*text) : std::nullopt;
}
// Asks for the size once, then fetches by index. Null items are passed on too, so each visitor has
// to skip them itself.
void ForEachItem(const JavaRef& list, const std::function<void(const JavaValue& item)>& visit) {
    const int32_t size = list ? list->Call<int32_t>("size") : 0;
    for (int32_t i = 0; i < size; ++i) visit(list->Call("get", i));
}

// ---- stats ----

Stats::AggregatedStatResult ToAggregatedStatResult(const JavaRef& result) {
    SerializableStatModels::SerializedAggregatedStatResult read{Stats::StatsStatus::ErrorUnknown, {}};
    if (!result) return Stats::AggregatedStatResult(read);
    read.status = StatusOf<Stats::StatsStatus>(*result);
    // Read before the status is checked so that the log shows it for failures too; only Ok puts it
    // into the result.
    const Stats::StatItem stat{TextOf(*result, "statName"), result->Field<int64_t>("aggregatedStatValue")};
    VslLog::Log(Format(" ToAggregatedStatResult: status:{0}name:{1}, aggregatedValue:{2}", ToText(read.status),
                       stat.name, stat.value));
    if (read.status == Stats::StatsStatus::Ok) read.aggregatedStat = stat;
    return Stats::AggregatedStatResult(read);
}

Stats::SubmitStatResult ToSubmitStatResult(const JavaRef& result) {
    SerializableStatModels::SerializedSubmitStatResponse read;
    read.status = Stats::StatsStatus::ErrorUnknown;
    if (!result) return Stats::SubmitStatResult(read);
    read.status = StatusOf<Stats::StatsStatus>(*result);
    // The submitted stat is kept whatever the status, the aggregated one only with Ok. With Ok,
    // name "kills", submitted 5 and aggregated 42, the result holds {kills, 5} and {kills, 42}.
    read.submittedStat = {TextOf(*result, "statName"), result->Field<int64_t>("submittedStatValue")};
    const auto aggregated = result->Field<int64_t>("aggregatedStatValue");
    VslLog::Log(Format(" ToSubmitStatResult:  name:{0}, submittedValue:{1}, aggregatedValue:{2}",
                       read.submittedStat.name, read.submittedStat.value, aggregated));
    if (read.status == Stats::StatsStatus::Ok) read.aggregatedStat = {read.submittedStat.name, aggregated};
    return Stats::SubmitStatResult(read);
}

// ---- leaderboards ----

LeaderboardEntriesResult ToLeaderboardEntriesResult(const JavaRef& result) {
    if (!result) return {LeaderboardStatus::ErrorUnknown, {}};
    const auto status = StatusOf<LeaderboardStatus>(*result);
    VslLog::Log("ToLeaderboardEntriesResult status: " + ToText(status));
    if (status != LeaderboardStatus::Ok) return {status, {}};
    std::vector<SerializableLeaderboardsModels::LeaderboardEntry> entries;
    int index = 0;
    // Null entries are left out of the page but still counted in the log, so the last logged index
    // can be higher than the number of entries.
    ForEachItem(ObjectOrNull(result->Field<JavaValue>("entries")), [&](const JavaValue& item) {
        VslLog::Log(Format("[{0}]", index++));
        if (const JavaRef entry = ObjectOrNull(item)) entries.push_back(ToLeaderboardEntry(*entry));
    });
    // The cursors stay optional: a missing one is nullopt, not an empty text.
    return {status,
            SerializableLeaderboardsModels::LeaderboardEntryPage{
                TextOrNull(result->Field<JavaValue>("startCursor")), TextOrNull(result->Field<JavaValue>("endCursor")),
                result->Field<bool>("hasMoreBeforeStart"), result->Field<bool>("hasMoreAfterEnd"), entries}};
}

LeaderboardEntryResult ToLeaderboardEntryResult(const JavaRef& result) {
    if (!result) return {LeaderboardStatus::ErrorUnknown, {}};
    const auto status = StatusOf<LeaderboardStatus>(*result);
    if (status != LeaderboardStatus::Ok) return {status, {}};
    // The fields of the entry lie on the result object itself, not in an object inside it.
    return {status, ToLeaderboardEntry(*result)};
}

LeaderboardInfoResult ToLeaderboardInfoResult(const JavaRef& result) {
    if (!result) return {LeaderboardStatus::ErrorUnknown, {}};
    const auto status = StatusOf<LeaderboardStatus>(*result);
    if (status != LeaderboardStatus::Ok) return {status, {}};
    const LeaderboardInfo info{result->Field<int32_t>("count"), TextOf(*result, "name")};
    VslLog::Log(Format("count= {0}, name:{1}", info.count, info.name));
    return {status, info};
}

// ---- the player and others ----

SdkApi::CrashReporterConfig ToCrashReporterConfig(JavaObject& config) {
    // The tests come as two getters by index, so number and cell at the same index form one pair.
    SdkApi::CrashReporterConfig read{config.Call<std::string>("getProjectId"), config.Call<std::string>("getGuid"), {}};
    const auto count = config.Call<int32_t>("getAbTestCount");
    for (int32_t i = 0; i < count; ++i)
        read.abList.push_back(
            {config.Call<std::string>("getAbTestNumber", i), config.Call<std::string>("getAbCellNumber", i)});
    return read;
}

GetPlayerIdentitiesResult ToGetPlayerIdentitiesResult(const JavaObject& result) {
    GetPlayerIdentitiesResult read{StatusOf<RequestStatus>(result), TextOf(result, "description"), {}};
    VslLog::Log("status=" + ToText(read.status) + ", description=" + read.description);
    const JavaRef list = ObjectOrNull(result.Field<JavaValue>("playerIdentities"));
    // No list leaves identities unset, while an empty list gives an empty map, so callers can tell
    // the two apart.
    if (!list) return read;
    read.identities.emplace();
    int index = 0;
    ForEachItem(list, [&](const JavaValue& item) {
        const JavaRef found = ObjectOrNull(item);
        if (!found) return;
        // Each player has a status of their own. One that is not Ok keeps its place in the map
        // under the id but gets no identity. If an id comes twice, the later item replaces the
        // earlier one.
        const auto status = StatusOf<PlayerIdentityStatus>(*found);
        const PlayerIdentity player{TextOf(*found, "playerId"), TextOf(*found, "handle")};
        VslLog::Log(Format("[{0}] status={1} ,playerId={2}, handle={3}", index++, ToText(status), player.playerId,
                           player.handle));
        (*read.identities)[player.playerId] = {
            status, status == PlayerIdentityStatus::Ok ? std::optional(player) : std::nullopt};
    });
    return read;
}

}  // namespace Vistrel::VistrelJavaConverter
