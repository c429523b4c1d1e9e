// What the player has done in all matches so far. Each counter is stored as soon as it changes.
#pragma once

#include <map>
#include <string>

#include "persistence/ControllerDataReloader.h"

class Crew;
class Ship;
enum class eGameTypes;

class ControllerPlayerStats {
public:
    static void Load();
    static void ResetAll();

    static void RegisterShipDestroyed();
    static void RegisterDistanceSailed(float distanceMetres);
    static void RegisterNumTrophiesCurrentlyOwned(int numTrophies);  // counts when it is a record
    static void RegisterEventWon();
    static void RegisterEventCompleted(eGameTypes gameType);
    static void RegisterChestSold();
    static void RegisterIslandWon();
    static void RegisterAbilityUsed();
    static void RegisterCrewMemberUsed(const std::string& internalId);
    static void RegisterShipUsed(const std::string& internalId);

    static int GetShipsDestroyed() { return Get()._shipsDestroyed; }
    static float GetDistanceSailedMetres() { return Get()._distanceSailedMetres; }
    static int GetHighestTrophyAmount() { return Get()._highestTrophyAmount; }
    static int GetNumEventsWon() { return Get()._numEventsWon; }
    static int GetNumEventsCompleted(eGameTypes gameType);
    static int GetChestsSold() { return Get()._chestsSold; }
    static int GetIslandsWon() { return Get()._islandsWon; }
    static int GetAbilitiesUsed() { return Get()._abilitiesUsed; }
    static int GetTimesCrewMemberUsed(const std::string& internalId);
    static int GetTimesShipUsed(const std::string& internalId);
    // The one taken along most often; none before the first match.
    static Ref<Crew> GetFavouriteCrewMember();
    static Ref<Ship> GetFavouriteShip();

private:
    using Counts = std::map<std::string, int>;

    struct ControllerPlayerStatsObj : Referable, iReloadableObj {
        void ReloadData() override { Load(); }
    };

    ControllerPlayerStats();
    static ControllerPlayerStats& Get();
    void Read();
    template <class Visit>
    void ForEachCounter(Visit&& visit);  // key and number, the maps' too

    int _shipsDestroyed = 0, _highestTrophyAmount = 0, _numEventsWon = 0, _chestsSold = 0, _islandsWon = 0,
        _abilitiesUsed = 0;
    float _distanceSailedMetres = 0;
    Counts _numEventsCompleted;  // by the names of game types
    Counts _timesCrewMembersUsed, _timesShipsUsed;
    ControllerPlayerStatsObj _statsObj;
};
