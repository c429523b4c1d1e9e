/*
 * Tells whether a call's arguments match its rule in number, order and kind, a letter for each.
 */
#include "runtime/rooms/CallRules.h"

#include "runtime/rooms/RoomWire.h"

bool CallRule::Fits(std::span<const Value> arguments) const {
    return std::equal(arguments.begin(), arguments.end(), kinds.begin(), kinds.end(),
                      [](const Value& argument, char kind) { return KindLetter(argument) == kind; });
}
