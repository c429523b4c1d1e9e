// The match at sea, as the ships that fight in it know it.
#pragma once

#include <vector>

#include "progression/Reward.h"
#include "progression/RunningMatch.h"
#include "runtime/core/Maths.h"

class SeaMatch : public RunningMatch {
public:
    static const Ref<SeaMatch>& Get() { return _seaMatch; }  // none: ships sail for themselves

    // Then ships hold still, and nobody can aim at them.
    static bool _pTreasureIslandRising() { return _seaMatch && _seaMatch->IsTreasureIslandRising(); }
    static bool _pBoatsLockedInCurrentRules() { return _seaMatch && _seaMatch->AreBoatsLocked(); }
    // The longer a ship has carried a flag or skull, the slower it may get: 1 is its own speed.
    static float _pSpeedOfCarrier(float seconds) { return _seaMatch ? _seaMatch->SpeedOfCarrier(seconds) : 1; }

    virtual bool HasTreasureIsland() const { return false; }  // it shoves ships off

    // On every machine, by the ship's visual death; killer -1: none.
    virtual void OnBoatDeath(int actorIdDeceased, int actorIdKiller, bool manualLeave) = 0;

    virtual void OnFlagTaken(const UserData& user) = 0;  // the other team's, on every machine

    // Where ships start: groups of places, by index. Zero when there is no such group.
    virtual Vec3 GetSpawnPointPosFromIndex(int index) const = 0;
    virtual void SpawnPointAvailabilityUpdate(int index, bool available) = 0;

    // Chests: sold by the player, back at their island, and adrift; -1: one of no island.
    virtual std::vector<Reward> AwardIslandChests(int amount, int multiplier) = 0;
    virtual void MessageSend_GameManagersOther_ResetChest(int idPickupArea) = 0;
    virtual void MessageSend_GameManagersOther_PlaceSeaChest(int idPickupArea, Vec3 position) = 0;

protected:
    virtual bool IsTreasureIslandRising() const { return false; }
    virtual bool AreBoatsLocked() const = 0;
    virtual float SpeedOfCarrier(float seconds) const = 0;

    static inline Ref<SeaMatch> _seaMatch;
};
