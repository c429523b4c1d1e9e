// What an actor knows of others, by its senses; the greatest threat becomes its brain's target.
#pragma once

#include <limits>
#include <memory>
#include <optional>
#include <vector>

#include "actors/ObjectInRange.h"
#include "runtime/core/Referable.h"

class BrainActorBase;
class SenseBase;

enum class eSense { TOUCH = 0, VISION = 1, HEARING = 2, RADAR = 3, INVALID = 4 };

// All about one other actor.
struct Knowledge {
    int _idKnowledge = -1;  // unique
    int _idActorOwner = -1, _idActorTarget = -1;
    bool _hasUpdated = false;
    bool _isPlayer = false;  // the one of this machine
    float _age = 0;          // seconds since a sense last found it
    float _threatValue = 0;
    float _distanceSqrd = std::numeric_limits<float>::infinity();
    float _lifeTime = -1;  // seconds it is kept without being found; -1: for good
    eSense _senseType = eSense::INVALID;
    Vec3 _position, _direction;
    std::optional<int> _projectData1, _projectData2, _projectData3;  // the kind's own

    bool operator==(const Knowledge& other) const { return _idKnowledge == other._idKnowledge; }
    // What matters more comes first: the greater threat, the better sense, the nearer one, the older one.
    bool operator<(const Knowledge& other) const;
};

// Made by the brain, by class name:
//
//     RUN_ON_LOAD([] { Factories<KnowledgeSystemBase()>::Add<KnowledgeSystemBoat>("KnowledgeSystemBoat"); })
class KnowledgeSystemBase : public Referable {
public:
    KnowledgeSystemBase();
    ~KnowledgeSystemBase() override;

    // Once.
    virtual void Initialise(ActorLogicBase& actorOwner, BrainActorBase& brainOwner);
    virtual void Tick();
    virtual void Shutdown();
    virtual void ClearAllKnowledge();

    const std::vector<Knowledge>& _pKnowledgeList() const { return _knowledge; }  // what matters most comes first
    bool _pHasKnowledge() const { return !_knowledge.empty(); }
    const Knowledge* GetKnowledgeFromTargetId(int idActorTarget) const;  // or none
    bool _pHasVision() const { return _vision != nullptr; }
    bool _pHasRadar() const { return _radar != nullptr; }

protected:
    // Whether it can be a threat at all.
    virtual bool ValidateActorThreatProject(const ActorLogicBase& actor) const = 0;
    // Every frame: whether it is still worth knowing. Kinds write their own data here.
    virtual bool ValidateKnowledgeProject(Knowledge& knowledge) = 0;
    virtual std::unique_ptr<SenseBase> InstantiateVisionSense() = 0;  // none: it is blind
    virtual std::unique_ptr<SenseBase> InstantiateRadarSense() = 0;

    virtual float _pScoreMultiplierHeight() const { return 0; }
    virtual float GetStartingScoreForSenseType(eSense sense) const;
    virtual void ScoreKnowledge(Knowledge& knowledge);
    virtual void FindNewKnowledge();
    virtual void ExtractValidKnowledgeFromSenseList(const std::vector<ActorProjectInRange>& actors, eSense sense);
    virtual void UpdateExistingKnowledge();
    virtual void IssueBestThreat();

    Ref<ActorLogicBase> _actorOwner;
    Ref<BrainActorBase> _brainOwner;

private:
    static inline int _nextKnowledgeId = 0;

    bool IsSensedNow(int idActor) const;
    bool Remembers(Knowledge& known, bool looks);  // false: it is to be forgotten

    float _timeMemory = -1;
    float _timeFindKnowledgePeriod = 1.5f, _timerFindKnowledge = 0;
    float _timeUpdateKnowledgePeriod = 0.65f, _timerUpdateKnowledge = 0;
    std::vector<Knowledge> _knowledge;
    std::unique_ptr<SenseBase> _vision, _radar;
};
