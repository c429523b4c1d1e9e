// What the brains of all the game's actors share.
#pragma once

#include <span>

#include "ai/BrainActorBase.h"

class ActorLogicProject;

// The game's own behaviours; they go on where eBehaviourCore ends.
struct eBehaviourProject {
    enum : int {
        TURRET_ATTACK = 12,
        BOAT_ATTACK_ALL_FIRE = 13,
        BOAT_MOVE_ROAM = 14,
        BOAT_ROOT = 15,
        BOAT_MOVE_ENGAGE = 16,
        BOAT_MOVE_ENTER_ARENA = 17,
        BOAT_MOVE_EVADE = 18,
        BOAT_MOVE_GOTO_DEST = 19,
        PROJECT_MISC_AVOID_ISLANDS = 20,
        HOPPER_MOVE_TO_DEST = 21,
        BOAT_MOVE_TO_CHESTISLAND = 22,
        HOPPER_ATTACK = 23,
        HOPPER_MOVE_GATHER_CHEST = 24,
        HOPPER_MOVE_RETURN_TO_SHIP = 25,
        HOPPER_ROOT = 26,
        BOAT_MOVE_TO_SHOP = 27,
        GHOST_ROOT = 28,
        GHOST_ATTACK = 29,
        GHOST_MOVE_ROAM = 30,
        GHOST_MOVE_ENGAGE = 31,
        GHOST_MOVE_ENTER_ARENA = 32,
        STORM_ROOT = 33,
        STORM_MOVE_ROAM = 34,
        STORM_MOVE_ENGAGE = 35,
        BOAT_MISC_PERIPHERAL_VISION = 36,
        BOAT_MISC_ABILITY_USE = 37,
        NUM_BEHAVIOURS = 38
    };
};

// A kind of brain lists its behaviours, and asks for the actor and the knowledge that belong to it:
//
//     std::span<const BrainProject::Behaviour> BrainStorm::Behaviours() const {
//         static constexpr Behaviour all[] = {Kind<BehaveStormRoot>("STORM_ROOT")};
//         return all;
//     }
//     BrainStorm::BrainStorm(ActorLogicBase& owner, const DataBlueprint* blueprint)
//         : BrainProject(owner, blueprint), _actorStormOwner(OwnerAs<ActorLogicStorm>("BrainStorm")) {}
//     void BrainStorm::Initialise() {
//         BrainProject::Initialise();
//         _knowledgeStorm = KnowledgeAs<KnowledgeSystemStorm>("BrainStorm");
//     }
class BrainProject : public BrainActorBase {
public:
    BrainProject(ActorLogicBase& owner, const DataBlueprint* blueprint);

    ActorLogicProject* _pActorProjectOwner() const { return _actorProjectOwner.Get(); }

    int GetBehaviourEnumFromNameString(const std::string& name) const override;
    std::unique_ptr<BehaveBase> CreateBehaviour(int id) const override;

protected:
    virtual std::span<const Behaviour> Behaviours() const { return {}; }

    // None, and an error, for another kind of actor: then the brain does nothing.
    template <class Actor>
    Ref<Actor> OwnerAs(const char* brain) {
        const Ref<Actor> owner = _actorLogicOwner.template As<Actor>();
        if (!owner) RefuseOwner(brain);
        return owner;
    }
    // None, and an error, for another kind of knowledge.
    template <class Knowledge>
    Ref<Knowledge> KnowledgeAs(const char* brain) const {
        const auto knowledge = dynamic_cast<Knowledge*>(_pKnowledgeSys());
        if (!knowledge) TellWrongKnowledge(brain);
        return knowledge;
    }

private:
    template <class Matches>
    const Behaviour* Find(Matches&& matches) const;
    void RefuseOwner(const char* brain);
    void TellWrongKnowledge(const char* brain) const;

    Ref<ActorLogicProject> _actorProjectOwner;
};
