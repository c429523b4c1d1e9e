/*
 * Registers the system under its class name, so that it can be made from that name, and gives the
 * last answers for hashes that no derived class knows: a warning and a placeholder.
 */
#include "actors/MovementSystemProject.h"

#include "actors/ActorVisualBase.h"
#include "runtime/core/Factories.h"
#include "runtime/core/Game.h"
#include "runtime/core/Log.h"
#include "runtime/core/Text.h"

RUN_ON_LOAD([] {
    Factories<MovementSystemBase(ActorVisualBase&)>::Add<MovementSystemProject>("MovementSystemProject");
})

int MovementSystemProject::GetMovePriority(uint32_t hashId) const {
    Log::Warning("MovementSystemProject - GetMovePriority - move not found, HashId: " + ToText(hashId));
    // Below MOVE_PRIORITY_HOP, which is 0, so an unknown move can't outrank one that uses the
    // MoveProject priorities.
    return -1;
}
std::string MovementSystemProject::GetMoveNameFromHash(uint32_t hashId) const {
    Log::Warning("MovementSystemProject - GetMoveNameFromHash - move not found, HashId: " + ToText(hashId));
    return "INVALID";
}
