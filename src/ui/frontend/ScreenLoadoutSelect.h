// Not built yet: where the player chooses what to sail with.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"
#include "progression/LoadoutObject.h"

class ScreenLoadoutSelect : public ScreenBaseProject<ScreenLoadoutSelect> {
    DESCRIBED(ScreenLoadoutSelect)
public:
    void StartAssigning(const Ref<LoadoutObject>& /*object*/) {}
};
