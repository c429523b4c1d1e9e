/*
 * Looks up behaviours by name or number for every kind of brain, and checks that a brain got the
 * actor and knowledge it was written for. A lookup goes through the kind's own table, then the
 * shared one, then BrainActorBase.
 */
#include "ai/BrainProject.h"

#include "actors/ActorLogicProject.h"
#include "ai/BehaveBoatMiscAvoidIslands.h"
#include "ai/KnowledgeSystemBase.h"
#include "runtime/core/Log.h"

BrainProject::BrainProject(ActorLogicBase& owner, const DataBlueprint* blueprint) : BrainActorBase(owner, blueprint) {
    _actorProjectOwner = OwnerAs<ActorLogicProject>("BrainProject");
}

void BrainProject::RefuseOwner(const char* brain) {
    // Constructors run from base to kind, and each asks for its own type. Once one has refused,
    // the later casts fail too, and this keeps it to one error for each brain.
    if (!_actorLogicOwner) return;  // refused already
    Log::Error(std::string(brain) +
               " - Const - trying to create a brain with an incompatable typeclass actor!! Class:" +
               std::string(_actorLogicOwner->DescribedClass().Name()));
    // Last, since the message still reads the owner's class.
    _actorLogicOwner = nullptr;
}

void BrainProject::TellWrongKnowledge(const char* brain) const {
    // Silent when there is no knowledge system at all; only one of the wrong kind is reported.
    if (_pKnowledgeSys())
        Log::Error(std::string(brain) +
                   " - invalid knowledge system created for brain type boat. Type:" + _knowledgeSysClassName);
}

template <class Matches>
const BrainProject::Behaviour* BrainProject::Find(Matches&& matches) const {
    static constexpr Behaviour shared[] = {Kind<BehaveBoatMiscAvoidIslands>("PROJECT_MISC_AVOID_ISLANDS")};
    // The kind's own table comes first, so an entry there wins over a shared one with the same
    // name or number.
    for (const auto& kinds : {Behaviours(), std::span<const Behaviour>(shared)})
        for (const Behaviour& kind : kinds)
            if (matches(kind)) return &kind;
    return nullptr;
}

int BrainProject::GetBehaviourEnumFromNameString(const std::string& name) const {
    const Behaviour* const kind = Find([&](const Behaviour& b) { return name == b.name; });
    return kind ? kind->id : BrainActorBase::GetBehaviourEnumFromNameString(name);
}

std::unique_ptr<BehaveBase> BrainProject::CreateBehaviour(int id) const {
    const Behaviour* const kind = Find([&](const Behaviour& b) { return id == b.id; });
    return kind ? kind->make() : BrainActorBase::CreateBehaviour(id);
}
