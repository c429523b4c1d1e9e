// The base of what the game's actors know.
#pragma once

#include "ai/KnowledgeSystemBase.h"

class KnowledgeSystemProject : public KnowledgeSystemBase {};
