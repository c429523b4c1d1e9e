/*
 * Describes InputSource, which has no fields, as a Component.
 */
#include "runtime/interface/InputSource.h"

DESCRIBE(InputSource, Component)
