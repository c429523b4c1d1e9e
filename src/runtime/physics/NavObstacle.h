// Marks what path-finding goes round.
#pragma once

#include "runtime/core/Component.h"

class NavObstacle : public Component {
    DESCRIBED(NavObstacle)
};
