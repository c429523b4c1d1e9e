/*
 * Passes the game's numbers to the SDK and turns its answers into results in which a stat without
 * a name counts as none.
 */
#include "platform/streaming/sdk/Stats.h"

#include "platform/streaming/sdk/SdkProvider.h"

namespace Vistrel {
namespace {

// The name alone decides: an unnamed stat of value 5 gives nullopt, while a named one of value 0
// is kept.
std::optional<Stats::StatItem> IfNamed(const Stats::StatItem& stat) {
    return stat.name.empty() ? std::nullopt : std::optional(stat);
}

}  // namespace

Stats::SubmitStatResult::SubmitStatResult(const SerializableStatModels::SerializedSubmitStatResponse& response)
    : status(response.status),
      submittedStat(IfNamed(response.submittedStat)),
      aggregatedStat(IfNamed(response.aggregatedStat)) {}
Stats::AggregatedStatResult::AggregatedStatResult(const SerializableStatModels::SerializedAggregatedStatResult& result)
    : status(result.status), aggregatedStat(IfNamed(result.aggregatedStat)) {}

// The service object ends with this statement, so the sending must not depend on it.
void Stats::SubmitStat(const StatItem& stat) { SdkProvider::GetSdk().GetStats()->SubmitStat(stat); }
Pending<Stats::SubmitStatResult> Stats::SubmitStatNow(const StatItem& stat) {
    return SdkProvider::GetSdk().GetStats()->SubmitStatNow(stat);
}
Pending<Stats::AggregatedStatResult> Stats::GetAggregatedStat(const std::string& name) {
    return SdkProvider::GetSdk().GetStats()->GetAggregatedStat(name);
}

}  // namespace Vistrel
