/*
 * Gives test rafts a mind: blueprints and a template are written as text, and the classes they
 * name are registered with the factories at load. The strings in both places must agree, or the
 * brain and the knowledge system can't be found by name. The knowledge system makes a sense that
 * finds actors by distance alone, and the brain makes behaviours that count their calls.
 */
#include "TestMinds.h"

#include "ai/SenseBase.h"
#include "runtime/core/Factories.h"
#include "runtime/core/Game.h"

DESCRIBE(ActorLogicTarget, ActorLogicRaft)

RUN_ON_LOAD([] {
    Factories<BrainActorBase(ActorLogicBase&, const DataBlueprints::DataBlueprint*)>::Add<BrainRaft>("BrainRaft");
    Factories<KnowledgeSystemBase()>::Add<KnowledgeSystemRaft>("KnowledgeSystemRaft");
})

namespace {

class SenseRaft : public SenseBase {
public:
    using SenseBase::SenseBase;

protected:
    void UpdateSense() override {
        _sensedActors.clear();
        // Goes through all actors in the dictionary, the owner included, at a distance of 0. What
        // lies between them plays no part.
        for (const auto& [id, actor] : ActorDataBase::_pActorDict()) {
            const Vec3 way = actor->_pPosition() - _actorLogicOwner->_pPosition();
            if (way.Length() <= _pRange())
                _sensedActors.emplace_back(dynamic_cast<ActorLogicProject*>(actor.Get()), way.Length(),
                                           way.Normalised(), eBoatSides::NUM_SIDES);
        }
        SortNearestFirst(_sensedActors);
    }
};

}  // namespace

int BrainRaft::GetBehaviourEnumFromNameString(const std::string& name) const {
    // DRIFT is the one name known here, as Behave_Move uses it below; ROW and FISH are made by
    // number.
    return name == "DRIFT" ? int(DRIFT) : BrainActorBase::GetBehaviourEnumFromNameString(name);
}
std::unique_ptr<BehaveBase> BrainRaft::CreateBehaviour(int id) const {
    // Both ends belong to the range: 100, 101 and 102 give a counting behaviour, while 99 and 103
    // go to the base class.
    if (id < DRIFT || id > FISH) return BrainActorBase::CreateBehaviour(id);
    return std::make_unique<BehaveCounting>(id);
}

std::unique_ptr<SenseBase> KnowledgeSystemRaft::InstantiateVisionSense() {
    return std::make_unique<SenseRaft>(*_actorOwner, *this, 100.f, 0.25f);
}

void WriteMinds(const TestAssets& assets) {
    WriteRafts(assets, R"(
        {"_name": "ThinkingRaft", "_parentBlueprintName": "Raft", "_properties": [
            {"_name": "BrainBlueprint", "_valueType": "Blueprint", "_valuesString": ["Mind"]}]},
        {"_name": "Mind", "_properties": [
            {"_name": "BrainClassName", "_valueType": "String", "_valuesString": ["BrainRaft"]},
            {"_name": "KnowledgeSystem", "_valueType": "String", "_valuesString": ["KnowledgeSystemRaft"]},
            {"_name": "Behave_Move", "_valueType": "String", "_valuesString": ["DRIFT"]},
            {"_name": "Behave_Attack", "_valueType": "String", "_valuesString": [""]},
            {"_name": "RangeArrival", "_valueType": "Float", "_valuesFloat": [2]},
            {"_name": "LookAheadMax", "_valueType": "Float", "_valuesFloat": [10]},
            {"_name": "TimeKnowledgeFind", "_valueType": "Float", "_valuesFloat": [0.5]},
            {"_name": "TimeKnowledgeUpdate", "_valueType": "Float", "_valuesFloat": [0.3]},
            {"_name": "TimeMemory", "_valueType": "Float", "_valuesFloat": [2]}]})");
    assets.Write("templates/ThinkingRaft.json", R"({"name": "ThinkingRaft", "components": [ {"NetView": {}},
        {"ActorDataProject": {"_blueprintName": "ThinkingRaft", "_initialisationType": "AT_CREATION", "_timeDeath": 2,
                              "_networkedActor": true}},
        {"ActorLogicTarget": {}}, {"ActorVisualRaft": {}}, {"ActorMessagesRaft": {}}]})");
}
