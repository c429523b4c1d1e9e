// The trophy that turns over the finish.
#pragma once

#include "runtime/core/Component.h"

class FinishLineTrophyModel : public Component {
    DESCRIBED(FinishLineTrophyModel)
public:
    void OnCreation() override;
    void EachFrame() override;

private:
    float _startOffsetAngle = 0;  // authored: degrees
    float _rps = 0;               // authored: turns a second
};
