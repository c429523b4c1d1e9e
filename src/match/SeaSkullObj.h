// The skull that everybody hunts: a flag of nobody's, without a home.
#pragma once

#include "match/SeaCtfFlagObj.h"

class SeaSkullObj : public SeaCtfFlagObj {
    DESCRIBED(SeaSkullObj)
};
