/*
 * Lists the authored members for DESCRIBE; _active is run state and stays out.
 */
#include "islands/traps/ObstacleTrapBase.h"

DESCRIBE(ObstacleTrapBase, ObstacleBase, _startOnEnable, _transOrigin)
