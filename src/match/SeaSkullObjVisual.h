// How the skull looks while no ship has it: at whoever looks for it.
#pragma once

#include "match/SeaCtfFlagVisual.h"

class SeaSkullObjVisual : public SeaCtfFlagVisual {
    DESCRIBED(SeaSkullObjVisual)
public:
    static const std::vector<Ref<SeaSkullObjVisual>>& _pSkullsActive() { return _skullsActive; }
    bool _pCanBeTaken() const { return true; }  // else it isn't among them

    void ShowObj() override;
    void HideObj() override;
    void EachFrame() override;
    void OnDestruction() override { std::erase(_skullsActive, this); }

private:
    Ref<Transform> _face;  // authored

    static inline std::vector<Ref<SeaSkullObjVisual>> _skullsActive;
};
