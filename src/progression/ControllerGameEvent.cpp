#include "progression/ControllerGameEvent.h"

DESCRIBE(ControllerGameEvent, InitialisationObject)
