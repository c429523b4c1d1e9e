// For developers: tries the streaming service's numbers and rankings by hand.
#pragma once

#include "platform/streaming/sdk/Leaderboards.h"
#include "platform/streaming/sdk/Stats.h"
#include "runtime/core/Routine.h"
#include "runtime/core/SceneObject.h"

// Its fields and buttons call it; what comes back stands in rows below, or in `textResult`.
class LeaderboardsPanel : public Component {
    DESCRIBED(LeaderboardsPanel)
public:
    void BeforeFirstFrame() override;

    void onSubmitStatNameChanged(const std::string& text) { submitStatName = text; }
    void onSubmitStatValueChanged(const std::string& text) { submitStatValue = text; }
    void onLeaderboardNameChanged(const std::string& text) { leaderboardName = text; }
    void onLeaderboardValueChanged(const std::string& text) { leaderboardValue = text; }
    void onCursorChanged(const std::string& text) { cursorValue = text; }

    void onSubmitStat();
    void onSubmitStatNow() { Start(SubmitStatNow()); }
    void onGetAggregatedStat() { Start(GetAggregatedStat()); }
    void getTopEntries();
    void getPlayerSurroundingEntries();
    void getMoreEntriesBeforeSubmit() { GetMoreEntries(Vistrel::FetchDirection::Before); }
    void getMoreEntriesAfterSubmit() { GetMoreEntries(Vistrel::FetchDirection::After); }
    void getCurrentPlayerEntry() { Start(GetCurrentPlayerEntry()); }
    void getInfo() { Start(GetInfo()); }
    void exit() { Object().SetActive(false); }

private:
    using Entries = Vistrel::Leaderboards::Entries;

    std::optional<Vistrel::Stats::StatItem> ReadStat() const;  // none, after an error, when the value is no number
    int convertValue() const;                                  // how many entries; -1 likewise
    void GetMoreEntries(Vistrel::FetchDirection direction);

    Routine SubmitStatNow();
    Routine GetAggregatedStat();
    Routine ShowEntries(Entries pending);
    Routine GetCurrentPlayerEntry();
    Routine GetInfo();

    void Clear();
    void ShowMessage(const std::string& text);
    SceneObject& DrawRow(const Vistrel::LeaderboardEntry& entry);
    void ShowCursor(SceneObject& row, const std::string& cursor);
    void UseCursor(std::string cursor);

    Ref<SceneObject> textResult;  // authored
    std::string submitStatName, submitStatValue, leaderboardName, leaderboardValue, cursorValue;
    std::vector<Ref<SceneObject>> resultRows;
};
