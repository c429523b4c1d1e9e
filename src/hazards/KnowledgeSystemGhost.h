// What the ghost ship knows of the living: no more than it sees.
#pragma once

#include "ships/captains/KnowledgeSystemVessel.h"

class KnowledgeSystemGhost : public KnowledgeSystemVessel {};
