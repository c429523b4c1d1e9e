/*
 * Fills a scrolling list with the marked members of named objects. OnShowScreen builds the entries
 * anew from _rootObjects and then tells the list that their number has changed;
 * InitialiseElementUI binds the entry at an index to its row. OnExitScreen clears the entries and
 * tells the list again.
 */
#include "debug/expose/DefaultExposeScreen.h"

#include "debug/expose/ExposeScreenEntryUI.h"

namespace TovakEngine {

DESCRIBE(ExposeScreenBase, ScreenBase, _list)
DESCRIBE(DefaultExposeScreen, ExposeScreenBase, OnClosePressed)

// ---- the list ----

void ExposeScreenBase::EndBuildEntries() {
    // The list may be unset: the entries then exist, but no list is told of them.
    if (_list) _list->OnElementCountChanged();
}
void ExposeScreenBase::InitialiseElementUI(SceneObject& elementUI, int elementIdx) {
    // The index is not checked, so it must lie below _pElementCount.
    const EntryData& entry = _entries[size_t(elementIdx)];
    if (auto* row = elementUI.Get<ExposeScreenEntryUI>()) row->Initialise(entry._rootObjectName, entry._fieldData);
}
void ExposeScreenBase::UninitialiseElementUI(SceneObject& elementUI, int) {
    if (auto* row = elementUI.Get<ExposeScreenEntryUI>()) row->Uninitialise();
}

// ---- the objects ----

void DefaultExposeScreen::AddRootObject(const std::string& name, const Ref<Referable>& object) {
    const int index = FindRootObjectByName(name);
    if (index < 0) _rootObjects.push_back({name, object});
    else _rootObjects[size_t(index)]._object = object;
}
int DefaultExposeScreen::FindRootObjectByName(const std::string& name) const {
    const auto found = std::ranges::find(_rootObjects, name, &RootObject::_name);
    return found == _rootObjects.end() ? -1 : int(found - _rootObjects.begin());
}
void DefaultExposeScreen::RemoveRootObject(const std::string& name) {
    std::erase_if(_rootObjects, [&](const RootObject& root) { return root._name == name; });
}

void DefaultExposeScreen::OnRegisterScreen() {
    ExposeScreenBase::OnRegisterScreen();
    _instance = *this;
    // Registering forgets the objects, so they have to be added after it.
    _rootObjects.clear();
}

void DefaultExposeScreen::OnShowScreen() {
    ExposeScreenBase::OnShowScreen();
    BeginBuildEntries();
    // A root whose object is gone gives no rows but keeps its name in _rootObjects. Objects added
    // while the screen is up appear when it is next shown.
    for (const auto& [name, object] : _rootObjects)
        if (object) BuildObjectEntries<ExposeAttribute>(name, PlaceOf(*object));
    EndBuildEntries();
}
void DefaultExposeScreen::OnExitScreen() {
    ExposeScreenBase::OnExitScreen();
    ClearEntries();
    EndBuildEntries();
}

}  // namespace TovakEngine
