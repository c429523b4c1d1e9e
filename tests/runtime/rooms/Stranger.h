// Messages that no honest client sends: some well formed but not allowed, some with changed bytes, some mere noise.
#pragma once

#include <random>

#include "runtime/rooms/RoomMessages.h"

// Next takes a packed message from Any, copies its bytes, because a packet is shared and constant,
// and then harms about half of the copies. One generator feeds each choice, so in one build the
// same seed gives the same run of messages.
class Stranger {
public:
    explicit Stranger(uint32_t seed) : _random(seed) {}

    RoomPacket Next() {
        std::vector<uint8_t> bytes = *Any();
        // Of the four draws, 2 and 3 leave the bytes as they are. 0 overwrites three places, which
        // may coincide, and 1 changes the length.
        const uint32_t harm = Number(4);
        if (harm == 0)
            for (int i = 0; i < 3; ++i) bytes[Number(uint32_t(bytes.size()))] = uint8_t(Number(256));
        // The new length runs from 0 to one less than twice the old, so a message of 10 bytes
        // becomes 0 to 19 long. What is added is zeros.
        if (harm == 1) bytes.resize(Number(uint32_t(bytes.size()) * 2));
        if (harm == 1 && Number(4) == 0)
            for (uint8_t& byte : bytes) byte = uint8_t(Number(256));
        return std::make_shared<const std::vector<uint8_t>>(std::move(bytes));
    }
    // Returns 0 for an empty range, where the remainder would divide by zero.
    uint32_t Number(uint32_t below) { return below ? _random() % below : 0; }

private:
    RoomPacket Any() {
        using namespace ToService;
        const auto scene = uint16_t(Number(200)), view = uint16_t(Number(1100));
        // Runs from -1 to 6, so a number below zero occurs too.
        const auto player = int32_t(Number(8)) - 1;
        // Draws 11 to 14 fall to the default, which makes Call four times as likely as each other
        // kind.
        switch (Number(15)) {
            case 0: return Pack(Me{"stranger", Table()});
            case 1: return Pack(Lobby{"Ranked"});
            case 2: return Pack(SetRoom{uint8_t(Number(8)), uint8_t(Number(34)), uint8_t(Number(8)), Table()});
            case 3: return Pack(ToService::Scene{"Arena"});
            case 4: return Pack(Make{scene, view, "Barrel", {}});
            case 5: return Pack(Unmake{scene, view});
            case 6: return Pack(AskOwner{scene, view});
            case 7: return Pack(GiveOwner{scene, view, player});
            case 8: return Pack(ClearCalls{scene, view});
            case 9: return Pack(Kick{player});
            case 10: return Pack(Find{"Ranked", 16, "C0 = 0"});
            default: return Pack(Call{scene, view, uint8_t(Number(6)), Name(), {int(Number(1000))}});
        }
    }
    std::string Name() {
        const char* names[] = {"MessageReceive_GameManagerHost_EndMatch", "MessageReceive_GameManagerAny_ResetChest",
                               "MessageReceive_PoolHost_ReturnPooledActor", "OnBtnQuit", ""};
        return names[Number(5)];
    }
    RoomTable Table() {
        RoomTable table;
        // Adds at most two entries. The same key may be drawn twice.
        for (uint32_t i = Number(3); i > 0; --i) {
            // NaN is unequal even to itself, so a comparison of old and new values sees a change
            // each time. The bounds of the draws here and in Name must follow the lengths of their
            // arrays.
            const Value values[] = {
                {}, int(Number(9)), std::numeric_limits<float>::quiet_NaN(), std::string(Number(300), 'x')};
            table.Set("S" + std::to_string(Number(9)), values[Number(4)]);
        }
        return table;
    }

    std::mt19937 _random;
};
