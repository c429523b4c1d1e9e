#include "platform/streaming/sdk/Stats.h"

namespace Vistrel {
namespace {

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

}  // namespace Vistrel
