/*
 * Brings the rows of the lobby into line with the room's users in each frame. Rows of users who
 * have left are removed first, then new users get a row, cloned from a template that stays hidden.
 * The map from user id to row is what both steps compare with, so a user has one row at most.
 * Outside a room the list is emptied.
 */
#include "ui/frontend/LobbyNames.h"

#include "net/ControllerNetworkUsers.h"
#include "net/NetworkConnectionManager.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(LobbyNames, Component, _nameTemplate)

void LobbyNames::OnCreation() {
    if (_nameTemplate) _nameTemplate->SetActive(false);
}

void LobbyNames::EachFrame() {
    const auto& roster = ControllerNetworkUsers::_pInstance();
    if (!roster) return;
    if (!NetworkConnectionManager::_pIsInRoom()) return ClearNames();
    const ControllerNetworkUsers::Users users = roster->_pFullUserList();
    // Collected first, as RemoveName erases from _names and would break the loop that walks
    // through it.
    std::vector<int> gone;
    for (const auto& [number, entry] : _names)
        if (std::none_of(users.begin(), users.end(), [&](const auto& user) { return user->_pUserId() == number; }))
            gone.push_back(number);
    for (const int number : gone) RemoveName(number);
    for (const Ref<UserData>& user : users)
        if (!_names.contains(user->_pUserId())) AddName(user->_pUserId(), user);
}

void LobbyNames::AddName(int actorNumber, const Ref<UserData>& playerData) {
    if (!_nameTemplate) return;
    SceneObject* const row = Clone(_nameTemplate, _nameTemplate->Parent());
    auto* const entry = row ? row->Get<LobbyPlayerEntry>() : nullptr;
    if (!entry) return Destroy(row);
    // The size is taken before the row is entered, so the first row gets index 0 and the next one
    // 1, which gives them different shades.
    entry->Configure(playerData, int(_names.size()));
    _names[actorNumber] = entry;
    // The template was switched off at creation; the copy is switched on only when it has been
    // filled.
    row->SetActive(true);
}

void LobbyNames::RemoveName(int actorNumber) {
    const auto found = _names.find(actorNumber);
    if (found == _names.end()) return;
    if (found->second) Destroy(found->second->Object());
    _names.erase(found);
}
void LobbyNames::ClearNames() {
    while (!_names.empty()) RemoveName(_names.begin()->first);
}
