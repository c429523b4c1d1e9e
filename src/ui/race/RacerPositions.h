// Who leads, in as many rows as there are.
#pragma once

#include "runtime/interface/Label.h"

class PositionSlot : public Component {
    DESCRIBED(PositionSlot)
public:
    void _pName(const std::string& name) {
        if (_txtName) _txtName->SetText(name);
    }

private:
    Ref<Label> _txtName;  // authored
};

class RacerPositions : public Component {
    DESCRIBED(RacerPositions)
public:
    void UpdatePositions();

    void OnCreation() override;
    void OnActivation() override;
    void OnDeactivation() override;

private:
    std::vector<Ref<PositionSlot>> _slots;  // the active ones below it
};
