// A stat as a row of pips.
#pragma once

#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"

enum class eStat;

class StatDisplay : public Component {
    DESCRIBED(StatDisplay)
public:
    void SetUp(eStat stat, float value);  // as many pips, the last one in part

private:
    Ref<Label> _txtName, _txtValue;    // authored, optional
    std::vector<Ref<Image>> _gosPips;  // authored
};
