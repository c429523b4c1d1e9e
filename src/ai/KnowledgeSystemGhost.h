// What the ghost ship knows of the living: no more than it sees.
#pragma once

#include "ai/KnowledgeSystemVessel.h"

class KnowledgeSystemGhost : public KnowledgeSystemVessel {};
