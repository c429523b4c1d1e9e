/*
 * Describes the one authored value of a spring, its height.
 */
#include "race/props/Spring.h"

DESCRIBE(Spring, Component, _height)
