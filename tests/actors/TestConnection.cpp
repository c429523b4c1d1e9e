/*
 * Describes TestConnection to the runtime, with NetworkConnectionManager as its base.
 */
#include "TestConnection.h"

DESCRIBE(TestConnection, NetworkConnectionManager)
