/*
 * Drives a test panel for the streaming service's stats and leaderboards. Text fields feed the
 * members that hold names, numbers and a cursor; button handlers send these to the service, and
 * coroutines wait for the answer. An answer appears either as rows cloned from a template or as
 * one message, and each clears what was there before. A row's cursor button hands its cursor back
 * for the next request for more entries.
 */
#include "debug/streaming/LeaderboardsPanel.h"

#include "platform/streaming/sdk/VslLog.h"
#include "runtime/interface/Button.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/TextField.h"

using namespace Vistrel;

DESCRIBE(LeaderboardsPanel, Component, textResult, onSubmitStatNameChanged, onSubmitStatValueChanged,
         onLeaderboardNameChanged, onLeaderboardValueChanged, onCursorChanged, onSubmitStat, onSubmitStatNow,
         onGetAggregatedStat, getTopEntries, getPlayerSurroundingEntries, getMoreEntriesBeforeSubmit,
         getMoreEntriesAfterSubmit, getCurrentPlayerEntry, getInfo, exit)

namespace {

// Dereferences without a check, so the scene must hold an object of this name with a TextField.
TextField& Field(const char* name) { return *SceneObject::FindByName(name)->Get<TextField>(); }

std::string Describe(const Stats::StatItem& stat) { return Format("({0}, {1})", stat.name, stat.value); }

void Write(const SceneObject& row, const char* part, const std::string& text) {
    row.transform().FindChild(part)->Object().Get<Label>()->SetText(text);
}

}  // namespace

void LeaderboardsPanel::BeforeFirstFrame() {
    // The assignment inside the call gives the member and the field the same starting value, so a
    // request works before anything is typed.
    Field("submitStatNameInputField").SetText(submitStatName = "SAMPLE_STAT");
    Field("submitStatValueInputField").SetText(submitStatValue = "10");
    Field("GetEntriesName").SetText(leaderboardName = "SAMPLE_LEADERBOARD");
    Field("GetEntriesCount").SetText(leaderboardValue = "10");
}

// ---- numbers ----

std::optional<Stats::StatItem> LeaderboardsPanel::ReadStat() const {
    // An empty field counts as 0. Other text that can't be parsed is logged and gives nullopt, on
    // which the callers send nothing.
    const auto value = submitStatValue.empty() ? std::optional<int64_t>(0) : TryParse<int64_t>(submitStatValue);
    if (value) return Stats::StatItem{submitStatName, *value};
    Log::Error("This is no whole number: " + submitStatValue);
    return std::nullopt;
}

void LeaderboardsPanel::onSubmitStat() {
    const auto stat = ReadStat();
    if (!stat) return;
    Stats::SubmitStat(*stat);
    // Says only that the stat was handed over; no result is waited for here.
    ShowMessage("Stat fired and forgotten!");
}

Routine LeaderboardsPanel::SubmitStatNow() {
    const auto stat = ReadStat();
    if (!stat) co_return;
    // The stat was read before the wait, so typing in the meantime does not alter what is sent or
    // shown.
    const Stats::SubmitStatResult result = co_await Stats::SubmitStatNow(*stat);
    std::string text = Format("SubmitStatNow status: {0}({1})", ToText(result.status), int(result.status));
    // Either stat may be missing from the result, so each is added only when present.
    if (result.submittedStat) text += "\nsubmittedStat = " + Describe(*result.submittedStat);
    if (result.aggregatedStat) text += "\naggregatedStat = " + Describe(*result.aggregatedStat);
    ShowMessage(text);
}

Routine LeaderboardsPanel::GetAggregatedStat() {
    const Stats::AggregatedStatResult result = co_await Stats::GetAggregatedStat(submitStatName);
    const std::string stat = result.aggregatedStat ? "\n" + Describe(*result.aggregatedStat) : "";
    ShowMessage("GetAggregatedStat status: " + ToText(result.status) + stat);
}

// ---- rankings ----

int LeaderboardsPanel::convertValue() const {
    const auto count = TryParse<int32_t>(leaderboardValue);
    if (!count) VslLog::Log("Invalid leaderboard count value " + leaderboardValue);
    // -1 stands for text that can't be parsed. Callers go on only with 0 or more, so a typed "-5"
    // is dropped as well, though without a log line.
    return count.value_or(-1);
}

void LeaderboardsPanel::getTopEntries() {
    if (const int count = convertValue(); count >= 0)
        Start(ShowEntries(Leaderboards::GetTopEntries(leaderboardName, count)));
}
void LeaderboardsPanel::getPlayerSurroundingEntries() {
    if (const int count = convertValue(); count >= 0)
        Start(ShowEntries(Leaderboards::GetEntriesAroundCurrentPlayer(leaderboardName, count)));
}
// Continues from cursorValue, which UseCursor sets; the direction tells which side of it to fetch.
void LeaderboardsPanel::GetMoreEntries(FetchDirection direction) {
    if (const int count = convertValue(); count >= 0)
        Start(ShowEntries(Leaderboards::GetMoreEntries(leaderboardName, count, cursorValue, direction)));
}

Routine LeaderboardsPanel::ShowEntries(Entries pending) {
    const LeaderboardEntriesResult result = co_await pending;
    // Cleared only once the answer is there, so the old rows stay visible during the wait. Nothing
    // below waits again, so two answers can't mix their rows.
    Clear();
    if (result.status != LeaderboardStatus::Ok || !result.page) {
        ShowMessage("Error result, status: " + ToText(result.status));
        co_return;
    }
    for (const LeaderboardEntry& entry : result.page->leaderboardEntries) DrawRow(entry);
    // A page without entries leaves the panel blank, and front() and back() must not be used on an
    // empty list.
    if (resultRows.empty()) co_return;
    // The last row leads onward and the first one back. A single row gets only the start cursor,
    // as its one button can't offer both.
    if (resultRows.size() > 1) ShowCursor(*resultRows.back(), result.page->endCursor);
    ShowCursor(*resultRows.front(), result.page->startCursor);
}

Routine LeaderboardsPanel::GetCurrentPlayerEntry() {
    const LeaderboardEntryResult result = co_await Leaderboards::GetCurrentPlayerEntry(leaderboardName);
    Clear();
    // An Ok status without an entry also ends up in the message, which then names Ok as the
    // status.
    if (result.status == LeaderboardStatus::Ok && result.entry) DrawRow(*result.entry);
    else ShowMessage("Error result, status: " + ToText(result.status));
}

Routine LeaderboardsPanel::GetInfo() {
    const LeaderboardInfoResult result = co_await Leaderboards::GetLeaderboardInfo(leaderboardName);
    const auto& info = result.leaderboardInfo;
    ShowMessage(result.status == LeaderboardStatus::Ok && info
                    ? Format("Status: {0}, Count: {1}, Name: {2}", ToText(result.status), info->count, info->name)
                    : "Error result, status: " + ToText(result.status));
}

// ---- what came back ----

void LeaderboardsPanel::Clear() {
    // The exchange empties the list before the rows are destroyed, so the next DrawRow counts from
    // zero again.
    for (const Ref<SceneObject>& row : std::exchange(resultRows, {})) Destroy(row);
    textResult->SetActive(false);
}

void LeaderboardsPanel::ShowMessage(const std::string& text) {
    // Removes the rows first, so that a message never stands among them. It also hides the text,
    // hence the activation that follows.
    Clear();
    textResult->SetActive(true);
    textResult->Get<Label>()->SetText(text);
}

SceneObject& LeaderboardsPanel::DrawRow(const LeaderboardEntry& entry) {
    SceneObject& content = *SceneObject::FindByName("LeaderboardsPanelContent");
    SceneObject& row = *Clone(&content.transform().FindChild("ResultRowTemplate")->Object(), &content);
    // The place comes from the number of rows so far: the first is at -700, the second at -775,
    // the third at -850. The row must therefore join the list only after this.
    row.Get<RectangleTransform>()->SetAnchoredPosition({0, -75.f * float(resultRows.size()) - 700});
    row.SetActive(true);
    const auto& [playerId, handle] = entry.playerIdentity;
    // Players without a handle are shown by their id.
    Write(row, "Name", handle.empty() ? playerId : handle);
    Write(row, "Rank", ToText(entry.rank));
    Write(row, "Pos", ToText(entry.position));
    Write(row, "Score", ToText(entry.score));
    // Hidden on each row at first; ShowCursor turns it on where a cursor is offered.
    row.transform().FindChild("CursorButton")->Object().SetActive(false);
    resultRows.push_back(row);
    return row;
}

void LeaderboardsPanel::ShowCursor(SceneObject& row, const std::string& cursor) {
    SceneObject& button = row.transform().FindChild("CursorButton")->Object();
    button.SetActive(true);
    button.GetBelow<Label>()->SetText(cursor);
    // Adds a listener at each call, so call this once per row, or a click would run UseCursor
    // repeatedly.
    button.Get<Button>()->_onClick.Add(this, &LeaderboardsPanel::UseCursor, cursor);
}

void LeaderboardsPanel::UseCursor(std::string cursor) {
    Field("GetEntriesCursor").SetText(cursor);
    // GetMoreEntries reads this member, not the field, so both are set.
    cursorValue = cursor;
}
