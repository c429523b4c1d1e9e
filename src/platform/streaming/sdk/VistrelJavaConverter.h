// Reads what the service's library on Android answers.
#pragma once

#include "platform/streaming/sdk/SdkApi.h"
#include "runtime/services/Java.h"

namespace Vistrel::VistrelJavaConverter {

// ---- what Java may leave out ----

JavaRef ObjectOrNull(const JavaValue& value);
std::optional<std::string> TextOrNull(const JavaValue& value);
// Null is an empty list.
void ForEachItem(const JavaRef& list, const std::function<void(const JavaValue& item)>& visit);

// ---- results; without an object they tell of an unknown error ----

Stats::AggregatedStatResult ToAggregatedStatResult(const JavaRef& result);
Stats::SubmitStatResult ToSubmitStatResult(const JavaRef& result);
LeaderboardEntriesResult ToLeaderboardEntriesResult(const JavaRef& result);
LeaderboardEntryResult ToLeaderboardEntryResult(const JavaRef& result);
LeaderboardInfoResult ToLeaderboardInfoResult(const JavaRef& result);

// ---- these need one ----

SdkApi::CrashReporterConfig ToCrashReporterConfig(JavaObject& config);
GetPlayerIdentitiesResult ToGetPlayerIdentitiesResult(const JavaObject& result);

}  // namespace Vistrel::VistrelJavaConverter
