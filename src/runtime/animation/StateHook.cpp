/*
 * Describes StateHook without members, so that StateMachine can recognise hooks derived from it.
 */
#include "runtime/animation/StateHook.h"

DESCRIBE(StateHook, void)
