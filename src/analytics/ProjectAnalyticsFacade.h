// What is told of the game: the list of its events, each built from a moment of play.
#pragma once

#include "analytics/AnalyticsFacade.h"
#include "persistence/BoundValue.h"
#include "persistence/SafeTimer.h"

enum class eArena;
enum class eGameTypes;
enum class ePowerUp;

// Stands beside the AnalyticsFacade. Ids of ships and crews, counts, places and seconds are all that it tells.
class ProjectAnalyticsFacade : public Component {
    DESCRIBED(ProjectAnalyticsFacade)
public:
    void OnCreation() override;

private:
    void OnUnlocked(const std::string& internalId);
    void OnLevelUp(const std::string& internalId, int newLevel);
    void OnShipSet(const std::string& internalId);
    void OnCrewMemberSet(int slot, const std::string& internalId);
    void OnArenaChange(eArena arena, bool raise);
    void OnLocalPlayerKilledShip(int totalCumulativeKills);
    void OnFtueModuleComplete(const std::string& id);

    void ResetBattleRoyalePlayerStats();
    void PlayerGainedBrPowerUp(ePowerUp type, bool collected);
    void OnPlace(eGameTypes gameType, int place);

    void OnAppOpen();
    void OnAppClose();

    using Counts = std::vector<std::pair<ePowerUp, int>>;  // in the order of the first ones
    Counts _brPowerUpsAwarded, _brPowerUpsCollected;       // in this match

    TovakEngine::SafeTimer _appOpenTimer{"PAFST", false, true};  // all play time
    float _appOpenTime = 0;                                      // what it showed when the game was opened
    TovakEngine::PlayerPrefsValue<float> _playTimeInSeconds{"PAF_PTIS", 0.0f, true};  // and when it was closed last
};
