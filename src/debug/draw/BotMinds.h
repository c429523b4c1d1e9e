// What everybody whom a computer steers has in mind, drawn into the world: what he does, where he goes and how, and whom he
// is after.
#pragma once

#include "debug/draw/DrawnView.h"

class ActorLogicBase;
class BrainActorBase;

class BotMinds : public DrawnView<BotMinds> {
    DESCRIBED(BotMinds)
public:
    // Such as "MoveEngage, AttackAllFire".
    static std::string Behaviours(const BrainActorBase& brain);

    void EachFrame() override;

private:
    static void Draw(const ActorLogicBase& actor, const BrainActorBase& brain);
    static void DrawWay(Vec3 from, const BrainActorBase& brain);
};
