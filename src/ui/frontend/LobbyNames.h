// The list of all players and bots of the room, as it is now.
#pragma once

#include <map>

#include "ui/frontend/LobbyPlayerEntry.h"

class LobbyNames : public Component {
    DESCRIBED(LobbyNames)
public:
    // By the player's number in the room, or the bot's negative id.
    void AddName(int actorNumber, const Ref<UserData>& playerData);
    void RemoveName(int actorNumber);
    void ClearNames();

    void OnCreation() override;
    void EachFrame() override;

private:
    Ref<SceneObject> _nameTemplate;  // authored
    std::map<int, Ref<LobbyPlayerEntry>> _names;
};
