// Not built yet.
#include "islands/Checkpoint.h"

DESCRIBE(Checkpoint, Component)
