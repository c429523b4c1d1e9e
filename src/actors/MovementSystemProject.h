// What the game's move systems have in common; by itself it knows no move.
#pragma once

#include "actors/MovementSystemBase.h"

class MoveProject : public MoveBase {
public:
    using MoveBase::MoveBase;

    static constexpr int MOVE_PRIORITY_DEATH = 20, MOVE_PRIORITY_SPECIAL = 15, MOVE_PRIORITY_ATTACK = 10,
                         MOVE_PRIORITY_FLINCH = 5, MOVE_PRIORITY_HOP = 0;
};

// Derived classes answer for their own moves and leave the rest to these two.
class MovementSystemProject : public MovementSystemBase {
public:
    using MovementSystemBase::MovementSystemBase;

    int GetMovePriority(uint32_t hashId) const override;
    std::string GetMoveNameFromHash(uint32_t hashId) const override;
    void SetUpMoveChains() override {}
};
