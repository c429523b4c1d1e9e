// The match at sea, as the ships that fight in it know it.
#pragma once

#include <vector>

#include "progression/Reward.h"
#include "progression/RunningMatch.h"
#include "runtime/core/Maths.h"

class ActorLogicBoat;
class Transform;

// What ships are after at sea. The HUD has a pointer and a mark on the map for it.
enum class eObjective {
    NONE,
    SKULL,  // one ship has it
    FLAGS,  // of two teams
    CAPTURE_ZONES
};
DESCRIBE_ENUM(eObjective, NONE, SKULL, FLAGS, CAPTURE_ZONES)

// What a way to fight means to ships.
class SeaRules {
public:
    virtual ~SeaRules() = default;

    virtual const GameModeData& _pRuleData() const = 0;
    virtual eObjective _pObjective() const = 0;
    virtual bool _pLockBoats() const = 0;               // now; no ship can leave its place
    virtual bool _pIsEndless() const { return false; }  // nobody wins; players come and go as they like
    virtual bool _pIsDecided() const { return false; }  // though the word of its end is still on its way
    virtual bool _pHasCurse() const { return false; }   // ships turn into zombies
    // The longer a ship has carried a flag or skull, the slower it may get: 1 is its own speed.
    virtual float SpeedOfCarrier(float /*seconds*/) const { return 1; }

    // For captains who are bots: where the ship should go, and what to keep away from; or none.
    virtual Ref<Transform> FindGoal(const ActorLogicBoat& ship) const = 0;
    virtual Ref<Transform> FindDanger(const ActorLogicBoat&) const { return nullptr; }
};

class SeaMatch : public RunningMatch {
public:
    static const Ref<SeaMatch>& Get() { return _seaMatch; }  // none: ships sail for themselves

    static const SeaRules* _pRules() { return _seaMatch ? _seaMatch->Rules() : nullptr; }  // or none
    static eObjective _pObjective() { return _pRules() ? _pRules()->_pObjective() : eObjective::NONE; }
    static bool _pIsDecided() { return _pRules() && _pRules()->_pIsDecided(); }
    static bool _pIsEndless() { return _pRules() && _pRules()->_pIsEndless(); }
    static bool _pBoatsLockedInCurrentRules() {
        const SeaRules* const rules = _pRules();
        return rules && rules->_pLockBoats() && _pGamePlayActive();
    }
    // Then ships hold still, and nobody can aim at them.
    static bool _pTreasureIslandRising() { return _seaMatch && _seaMatch->IsTreasureIslandRising(); }
    virtual bool HasTreasureIsland() const { return false; }  // it shoves ships off

    // On every machine, by the ship's visual death; killer -1: none.
    virtual void OnBoatDeath(int actorIdDeceased, int actorIdKiller, bool manualLeave) = 0;
    virtual void OnFlagTaken(const UserData& user) = 0;  // the other team's, on every machine

    // Where ships start: groups of places, by index. Zero when there is no such group.
    virtual Vec3 GetSpawnPointPosFromIndex(int index) const = 0;
    virtual void SpawnPointAvailabilityUpdate(int index, bool available) = 0;

    // Chests: sold by the player, back at their island, and adrift; -1: one of no island.
    virtual std::vector<Reward> AwardIslandChests(int amount, int multiplier) = 0;
    // Asked for; on all machines the first one has it.
    virtual void MessageSend_GameManagersAll_TakeChest(int idPickupArea, int idShip, Vec3 position) = 0;
    virtual void MessageSend_GameManagersOther_ResetChest(int idPickupArea) = 0;
    virtual void MessageSend_GameManagersOther_PlaceSeaChest(int idPickupArea, Vec3 position) = 0;

protected:
    const GameModeData* RuleData() const override { return Rules() ? &Rules()->_pRuleData() : nullptr; }
    virtual const SeaRules* Rules() const = 0;
    virtual bool IsTreasureIslandRising() const { return false; }

    static inline Ref<SeaMatch> _seaMatch;
};
