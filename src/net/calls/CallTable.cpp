/*
 * Lists the game's remote calls by name and hands that list to Rooms while the program loads.
 * Beside each name stand a kind of sender and a string of letters for the arguments. The pool
 * calls show how the letters match a handler: "itib" belongs to one that takes an int, a string,
 * an int and a bool, and an empty string to one that takes nothing. When a handler's parameters
 * change, its letters have to change with them.
 */
#include "net/calls/CallTable.h"

#include "runtime/core/Game.h"
#include "runtime/rooms/Rooms.h"

// Code that runs at load can't count on other files' statics being built yet. The table is a
// static inside the function, so this first call builds it, whatever the order.
RUN_ON_LOAD([] { Rooms::SetCalls(CallTable()); })

const CallRules& CallTable() {
    using enum CallSender;
    // The names travel: their spelling must stay.
    static const CallRules table{
        {HOST, "MessageReceive_Master_BotCreated", "itttt"},
        {HOST, "MessageReceive_Master_BotDestroyed", "it"},
        {HOST, "MessageReceive_Master_BoatAssigment", "iii"},
        {HOST, "MessageReceive_Master_CharacterAssigment", "iii"},
        {HOST, "MessageReceive_PoolHost_InformOfPooledObjectCreation", "itib"},
        {HOST, "MessageReceive_PoolHost_InitialisationFinished", ""},
        {HOST, "MessageReceive_PoolHost_InformOfPoolRelease", "iib"},
        {HOST, "MessageReceive_GameManagerHost_StartMatch", ""},
        {HOST, "MessageReceive_GameManagerHost_EndMatch", "i"},
        {HOST, "MessageReceive_GameManagerHost_TriggerHazard", "i"},
        {HOST, "MessageReceive_GameManagerMaster_PowerUpDataChange", "t"},
        {HOST, "MessageRecieve_GameManagersHost_TurnPatientZero", "i"},
        {OWNER, "MessageReceive_LocalInstance_OnDeath", "i"},
        {OWNER, "MessageReceive_LocalInstance_Teleport", "vr"},
        {OWNER, "MessageReceive_AllInstances_MoveCTF", "iv"},
        {OWNER, "MessageReceive_ClientHost_PlayMove", "ibb"},
        {OWNER_OF_ARGUMENT, "MessageReceive_PoolHost_ReturnPooledActor", "ii"},
        {PLAYER_OF_ARGUMENT, "MessageReceive_GameManagerTapper_SpecterTap", "ii"},
        {ANYBODY, "MessageReceive_CustomMessage", "ia"},
        {ANYBODY, "MessageReceive_Any_InfoTickerMessage", "ty"},
        {ANYBODY, "MessageReceive_MachineThatDamagedWasRegisteredOn_TakeDamage", "fii"},
        {ANYBODY, "MessageReceive_LocalInstance_ApplyFrozen", ""},
        {ANYBODY, "MessageReceive_GameManagerAny_TakeChest", "iiv"},
        {ANYBODY, "MessageReceive_GameManagerAny_ResetChest", "i"},
        {ANYBODY, "MessageReceive_GameManagerAny_PlaceSeaChest", "iv"},
        {ANYBODY, "MessageReceive_GameManagerAny_PlaceLandChest", "iv"},
        {ANYBODY, "MessageReceive_GameManagerWithWinner_EndMatch", "i"},
        {ANYBODY, "MessageReceive_GameManagerWithWinner_TreasureReached", "i"},
    };
    // Later calls give the same table again, so the reference can be kept.
    return table;
}
