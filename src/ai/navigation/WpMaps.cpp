// Not built yet.
#include "ai/navigation/WpMaps.h"

DESCRIBE(WpMaps, Component)
