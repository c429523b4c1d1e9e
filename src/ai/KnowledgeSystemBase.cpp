/*
 * Keeps a list of the other actors that an actor has sensed, scores each as a threat and hands the
 * brain its target. In each Tick the senses run first, then a timed search adds or refreshes
 * entries, then stale ones are dropped and the rest sorted, and last the best is issued. Scores
 * and positions are renewed on a second, separate timer. Kinds decide through the Validate methods
 * who gets in and who stays.
 */
#include "ai/KnowledgeSystemBase.h"

#include <tuple>

#include "actors/ActorDataBase.h"
#include "actors/ActorLogicProject.h"
#include "ai/BrainActorBase.h"
#include "ai/SenseBase.h"
#include "ai/SquadBase.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"

bool Knowledge::operator<(const Knowledge& other) const {
    // Threat has its sides swapped so that the larger value sorts first, while the other three
    // sort upwards: 210 comes before 180, but between equal threats distance 4 comes before 9.
    return std::tie(other._threatValue, _senseType, _distanceSqrd, _idKnowledge) <
           std::tie(_threatValue, other._senseType, other._distanceSqrd, other._idKnowledge);
}

KnowledgeSystemBase::KnowledgeSystemBase() = default;
// Defined here because the header only declares SenseBase, and unique_ptr needs the whole type to
// delete it.
KnowledgeSystemBase::~KnowledgeSystemBase() = default;

void KnowledgeSystemBase::Initialise(ActorLogicBase& actorOwner, BrainActorBase& brainOwner) {
    _actorOwner = actorOwner;
    _brainOwner = brainOwner;
    _timeMemory = brainOwner._pTimeMemory();
    _timeFindKnowledgePeriod = brainOwner._pTimeKnowledgeFind();
    _timeUpdateKnowledgePeriod = brainOwner._pTimeKnowledgeUpdate();
    // Not all in the same frame.
    _timerFindKnowledge = Random::Float(0, _timeFindKnowledgePeriod);
    _timerUpdateKnowledge = Random::Float(0, _timeUpdateKnowledgePeriod);
    // The owners must be set before this, as kinds may use them to make their senses.
    _vision = InstantiateVisionSense();
    _radar = InstantiateRadarSense();
}

// Unlike ClearAllKnowledge, this leaves the senses with what they hold.
void KnowledgeSystemBase::Shutdown() { _knowledge.clear(); }
void KnowledgeSystemBase::ClearAllKnowledge() {
    _knowledge.clear();
    if (_vision) _vision->Forget();
    if (_radar) _radar->Forget();
}

void KnowledgeSystemBase::Tick() {
    // For a dead actor nothing ages and no target is issued, so the brain keeps the one it had.
    if (!_brainOwner || !_actorOwner || !_actorOwner->_pIsAlive()) return;
    if (_radar) _radar->Tick();
    if (_vision) _vision->Tick();
    _timerFindKnowledge -= Time::Delta();
    _timerUpdateKnowledge -= Time::Delta();
    if (_timerFindKnowledge <= 0) {
        _timerFindKnowledge = _timeFindKnowledgePeriod;
        FindNewKnowledge();
    }
    UpdateExistingKnowledge();
    IssueBestThreat();
}

// The pointer leads into the list, so it must not be kept past the next Tick, which may add, erase
// or sort.
const Knowledge* KnowledgeSystemBase::GetKnowledgeFromTargetId(int idActorTarget) const {
    for (const Knowledge& known : _knowledge)
        if (known._idActorTarget == idActorTarget) return &known;
    return nullptr;
}

void KnowledgeSystemBase::FindNewKnowledge() {
    // Radar before vision: an actor in both lists ends up as VISION, because the later call
    // overwrites the sense.
    if (_radar) ExtractValidKnowledgeFromSenseList(_radar->_pSensedActors(), eSense::RADAR);
    if (_vision) ExtractValidKnowledgeFromSenseList(_vision->_pSensedActors(), eSense::VISION);
}

void KnowledgeSystemBase::ExtractValidKnowledgeFromSenseList(const std::vector<ActorProjectInRange>& actors,
                                                             eSense sense) {
    for (const ActorProjectInRange& sensed : actors) {
        const ActorLogicBase* const actor = sensed._actorLogicBase.Get();
        if (!actor || actor == _actorOwner.Get() || !actor->_pIsAlive() || !actor->_pIsTargetable() ||
            !ValidateActorThreatProject(*actor))
            continue;
        const int id = actor->_pIdActor();
        const auto known = std::find_if(_knowledge.begin(), _knowledge.end(),
                                        [&](const Knowledge& k) { return k._idActorTarget == id; });
        if (known != _knowledge.end()) {
            // Only the age and the sense change here; the score follows at the next timed look.
            known->_age = 0;
            known->_senseType = sense;
            continue;
        }
        Knowledge fresh;
        fresh._idKnowledge = _nextKnowledgeId++;
        fresh._idActorOwner = _actorOwner->_pIdActor();
        fresh._idActorTarget = id;
        fresh._isPlayer = actor->_pIsPlayer();
        fresh._distanceSqrd = (actor->_pTargetPos() - _actorOwner->_pTargetPos()).LengthSqr();
        fresh._lifeTime = _timeMemory;
        fresh._senseType = sense;
        fresh._position = actor->_pPosition();
        fresh._direction = (actor->_pPosition() - _actorOwner->_pPosition()).Normalised();
        // Validated before it is scored, since the kind may write data here that its score needs.
        // A refused entry has still used up its number.
        if (!ValidateKnowledgeProject(fresh)) continue;
        ScoreKnowledge(fresh);
        _knowledge.push_back(fresh);
    }
}

bool KnowledgeSystemBase::IsSensedNow(int idActor) const {
    return (_vision && _vision->IsActorSensed(idActor)) || (_radar && _radar->IsActorSensed(idActor));
}

void KnowledgeSystemBase::UpdateExistingKnowledge() {
    // The timer isn't reset while the list is empty, so it runs below zero.
    if (_knowledge.empty()) return;  // the first to come is looked at at once
    const bool looks = _timerUpdateKnowledge <= 0;
    if (looks) _timerUpdateKnowledge = _timeUpdateKnowledgePeriod;
    // Backwards, so that erasing an entry doesn't shift those still to be visited.
    for (size_t i = _knowledge.size(); i-- > 0;)
        if (!Remembers(_knowledge[i], looks)) _knowledge.erase(_knowledge.begin() + ptrdiff_t(i));
    if (!std::is_sorted(_knowledge.begin(), _knowledge.end())) std::sort(_knowledge.begin(), _knowledge.end());
}

bool KnowledgeSystemBase::Remembers(Knowledge& known, bool looks) {
    known._hasUpdated = true;
    known._age += Time::Delta();
    const ActorLogicBase* const actor = ActorDataBase::FindActor(known._idActorTarget);
    if (!actor || !actor->_pIsAlive() || !actor->_pIsTargetable()) return false;
    // Only a search sets the age back to 0. With a memory of 1 second and a search every 1.5, an
    // actor is dropped between searches even while it is sensed.
    if ((known._lifeTime != -1 && known._lifeTime < known._age) || !ValidateKnowledgeProject(known)) return false;
    if (!looks) return true;
    // Out of the senses' reach, the entry keeps the last known position and distance, and is
    // scored by them.
    if (IsSensedNow(known._idActorTarget)) {
        const Vec3 way = actor->_pPosition() - _actorOwner->_pPosition();
        known._position = actor->_pPosition();
        known._distanceSqrd = way.LengthSqr();
        known._direction = way.Normalised();
    }
    known._isPlayer = actor->_pIsPlayer();
    ScoreKnowledge(known);
    return true;
}

float KnowledgeSystemBase::GetStartingScoreForSenseType(eSense sense) const {
    switch (sense) {
        case eSense::TOUCH: return 300;
        case eSense::VISION: return 250;
        case eSense::RADAR: return 200;
        case eSense::HEARING: return 150;
        default: return 100;
    }
}

void KnowledgeSystemBase::ScoreKnowledge(Knowledge& knowledge) {
    // Each unit of distance costs one point, so a better sense can outweigh being nearer: seen at
    // 80 gives 250 - 80 = 170, on radar at 40 gives 200 - 40 = 160. Height costs nothing unless a
    // kind overrides the multiplier.
    knowledge._threatValue = GetStartingScoreForSenseType(knowledge._senseType) - std::sqrt(knowledge._distanceSqrd) -
                             std::abs(knowledge._direction.y) * _pScoreMultiplierHeight() +
                             _brainOwner->ScoreKnowledgeBrainSpecific(knowledge);
}

void KnowledgeSystemBase::IssueBestThreat() {
    // A squad chooses among its member's whole list; a lone actor takes the front, which relies on
    // the sort just before.
    if (SquadBase* const squad = _actorOwner->_pSquad())
        _brainOwner->_pIdActorBestTarget(squad->IssueBestTargetFromCollection(_knowledge, _actorOwner->_pIdActor()));
    else _brainOwner->_pIdActorBestTarget(_knowledge.empty() ? -1 : _knowledge.front()._idActorTarget);
}
