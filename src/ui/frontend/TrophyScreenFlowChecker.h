// The first screen in port: the trophy road, when there is news of it.
#pragma once

#include "presentation/screens/ScreenFlowInit.h"

// Not before the player has learnt what the road is.
class TrophyScreenFlowChecker : public ScreenFlowInit {
    DESCRIBED(TrophyScreenFlowChecker)
protected:
    std::string FirstScreen() const override;
};
