/*
 * Keeps a chosen index within a list of entries and its text in a caption. Clicks and new entries
 * both go through SetValue(), which alone reports changes.
 */
#include "runtime/interface/Dropdown.h"

#include <algorithm>

DESCRIBE(Dropdown, Component, _entries, _value, _caption, _onChanged)

void Dropdown::SetEntries(std::vector<std::string> entries) {
    _entries = std::move(entries);
    // Brings the index back into the new list: value 4 with three new entries becomes 2, and
    // _onChanged runs.
    SetValue(_value);
    // Needed even when the index stays, since its text may differ.
    Show();
}
void Dropdown::SetValue(int value) {
    // An empty list gives 0.
    value = std::clamp(value, 0, std::max(0, int(_entries.size()) - 1));
    if (std::exchange(_value, value) == value) return;
    Show();
    _onChanged(value);
}
void Dropdown::Show() {
    if (_caption && size_t(_value) < _entries.size()) _caption->SetText(_entries[size_t(_value)]);
}
void Dropdown::OnPointerClick(const PointerData&) {
    // Wraps round: with three entries, 2 is followed by 0. The check also prevents a remainder by
    // zero.
    if (!_entries.empty()) SetValue((_value + 1) % int(_entries.size()));
}
