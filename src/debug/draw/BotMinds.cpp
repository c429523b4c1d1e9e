#include "debug/draw/BotMinds.h"

#include "actors/ActorDataBase.h"
#include "actors/ActorLogicBase.h"
#include "ai/BehaveBoatMiscAvoidIslands.h"
#include "ai/navigation/PathAi.h"
#include "debug/draw/DebugDraw.h"
#include "islands/hopper/BehaveHopperMove.h"
#include "net/ControllerNetworkUsers.h"
#include "ships/captains/BehaveBoatMove.h"

DESCRIBE(BotMinds, Component)

namespace {

constexpr Colour WAY{1, 0.85f, 0.3f}, TARGET{1, 0.25f, 0.2f}, TEXT{1, 1, 1};
constexpr float HEIGHT_OF_WAY = 0.6f;  // metres above the ground, or waves would hide it

std::string NameOf(int idActor) {
    const auto& roster = ControllerNetworkUsers::_pInstance();
    const Ref<UserData> user = roster ? roster->GetUserDataFromActorId(idActor) : nullptr;
    return user ? user->_pNickName() : ToText(idActor);
}

}  // namespace

std::string BotMinds::Behaviours(const BrainActorBase& brain) {
    std::string names;
    for (const eBType type : {eBType::MOVE, eBType::ATTACK}) {
        const BehaveBase* const behaviour = brain.GetCurrentBehaviourOfType(type);
        if (!behaviour) continue;
        std::string name = Type::NameOf(typeid(*behaviour));
        for (const std::string_view known : {"Behave", "Boat", "Hopper"})
            if (name.starts_with(known)) name.erase(0, known.size());
        names += (names.empty() ? "" : ", ") + name;
    }
    return names;
}

// Whom the player steers has a mind, too, but nobody listens to it. Shots and turrets go nowhere.
void BotMinds::EachFrame() {
    for (const int id : ActorDataBase::_pActorIds()) {
        const ActorLogicBase* const actor = ActorDataBase::FindActor(id);
        const BrainActorBase* const brain = actor ? actor->_pBrain() : nullptr;
        const bool thinks = brain && actor->_pIsInUse() && actor->_pIsAlive() && brain->_pShouldUpdate();
        if (thinks && !actor->_pIsPlayer() && brain->_pMoveBehaviour()) Draw(*actor, *brain);
    }
}

void BotMinds::Draw(const ActorLogicBase& actor, const BrainActorBase& brain) {
    const Vec3 place = actor._pPosition() + Vec3::Up() * HEIGHT_OF_WAY;
    std::string text = Behaviours(brain);
    DrawWay(place, brain);
    if (brain._pHasTargetValid()) {
        DebugDraw::DrawLine(place, brain._pTargetInfo()._positionTarget, TARGET);
        text += "\nafter " + NameOf(brain._pIdActorBestTarget());
    }
    DebugDraw::DrawText(actor._pPosition() - Vec3::Up() * 3, text, TEXT);  // his name stands above him
}

void BotMinds::DrawWay(Vec3 from, const BrainActorBase& brain) {
    const auto goOn = [&from](Vec3 to) {
        to += Vec3::Up() * HEIGHT_OF_WAY;
        DebugDraw::DrawLine(from, to, WAY);
        from = to;
    };
    Vec3 destination = brain._pDestinationPos();
    const BehaveBase* const move = brain._pMoveBehaviour();
    if (const auto* sails = dynamic_cast<const BehaveBoatMove*>(move)) {
        const BehaveBase* const beside = brain.GetCurrentBehaviourOfType(eBType::MISC1);
        const auto* round = dynamic_cast<const BehaveBoatMiscAvoidIslands*>(beside);
        if (round && round->_pHasAvoidance()) goOn(round->_pPosDest());
        destination = sails->_pPosDestination();
    } else if (const auto* walks = dynamic_cast<const BehaveHopperMove*>(move); walks && walks->_pPath()) {
        const PathAi& path = *walks->_pPath();
        for (size_t i = 0; i < path._pCount(); ++i) goOn(path[i]._posWorld);
        return;
    }
    goOn(destination);
    DebugDraw::DrawStar(from, 0.2f, 0.8f, WAY);
}
