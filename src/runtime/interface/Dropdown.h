// One entry of a list; each click shows the next.
#pragma once

#include "runtime/core/Bindings.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/PointerData.h"

class Dropdown : public Component {
    DESCRIBED(Dropdown)
public:
    // Gets the new index, after value and caption have changed. Setting the same value again does
    // not run it.
    Bindings<int> _onChanged;
    const std::vector<std::string>& Entries() const { return _entries; }
    void SetEntries(std::vector<std::string> entries);
    int Value() const { return _value; }
    void SetValue(int value);
    Label* Caption() const { return _caption.Get(); }
    // Fills the caption without running _onChanged.
    void OnCreation() override { Show(); }
    void OnPointerClick(const PointerData& pointer) override;  // the next entry

private:
    void Show();
    std::vector<std::string> _entries;
    // An index into _entries; SetValue() keeps it in range, and 0 also stands for an empty list.
    int _value = 0;
    Ref<Label> _caption;
};
