// What everybody whom a computer steers has in mind, drawn into the world: what he does, where he goes and how, and whom he
// is after.
#pragma once

#include "engine/core/ControllerBase.h"

class ActorLogicBase;
class BrainActorBase;

// It is there only while it is switched on.
class BotMinds : public ControllerBase<BotMinds> {
    DESCRIBED(BotMinds)
public:
    static bool _pIsOn() { return _pExists() && !_pInstance()->Object().IsDoomed(); }
    static void Switch();

    // Such as "MoveEngage, AttackAllFire".
    static std::string Behaviours(const BrainActorBase& brain);

    void EachFrame() override;

private:
    static void Draw(const ActorLogicBase& actor, const BrainActorBase& brain);
    static void DrawWay(Vec3 from, const BrainActorBase& brain);
};
