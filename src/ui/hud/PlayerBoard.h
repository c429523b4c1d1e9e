// A list of players, with the name and colour of their team.
#pragma once

#include "match/BaseSeaGameModeRules.h"
#include "runtime/core/SceneObject.h"
#include "ui/hud/PlayerRow.h"

// The part that does not depend on what the rows show.
class PlayerBoardBase : public Component {
    DESCRIBED(PlayerBoardBase)
public:
    using Players = std::vector<LeaderboardEntryUserData>;

    static Players UserDatasToEntryDatas(const std::vector<Ref<UserData>>& userDatas);  // without unreadable ones
    static Players GetTestPlayerList(int count);  // made up, for developers; one is the player

protected:
    // Answers the colour of its rows; none in games without teams.
    std::optional<Colour> ShowTeam(const BaseSeaGameModeRules& rules, int teamIdx, bool isTeamGame);

    Ref<Transform> _entriesContainer;  // authored
    Ref<Transform> _transTeamLabel;    // authored: shows in team games
    Ref<Image> _imgTeamColor;          // authored
    Ref<Label> _txtTeamName;           // authored
};

template <class Entry>
class PlayerBoard : public PlayerBoardBase {
public:
    void AnimateIn() {
        for (size_t i = 0; i < _entries.size(); ++i)
            if (_entries[i]->Object().IsActiveSelf()) _entries[i]->AnimateIn(0.05f * float(i));
    }
    void CleanEntries() {
        for (const Ref<Entry>& entry : _entries) entry->Clean();
    }
    void InstantiateEntry() {
        Entry& entry = *Clone(_entryTemplate, &_entriesContainer->Object());
        entry.Object().SetActive(false);
        _entries.push_back(entry);
    }

protected:
    // So many, which are used again and again; the others are hidden.
    std::span<const Ref<Entry>> ShowEntries(size_t count) {
        while (_entries.size() < count) InstantiateEntry();
        for (size_t i = 0; i < _entries.size(); ++i) _entries[i]->Object().SetActive(i < count);
        return std::span(_entries).first(count);
    }

private:
    Ref<Entry> _entryTemplate;  // authored
    std::vector<Ref<Entry>> _entries;

    DESCRIBE_TEMPLATE(PlayerBoard<Entry>, PlayerBoardBase, _entryTemplate)
};
