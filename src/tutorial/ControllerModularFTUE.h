// The tutorial, in modules of which one at a time runs.
#pragma once

#include <map>
#include <memory>
#include <vector>

#include "engine/core/ControllerBase.h"
#include "persistence/ControllerDataReloader.h"
#include "runtime/core/Enum.h"

class ModularFTUEBase;

// Modules wait in a queue until their moment has come; some are asked for when something happens to the player. What has
// been learnt is kept in the save slot.
class ControllerModularFTUE : public ControllerBase<ControllerModularFTUE>, public iReloadableObj {
    DESCRIBED(ControllerModularFTUE)
public:
    enum class eModularFtueIds {
        MODFTUE_BR = 0,
        MODFTUE_HOME = 1,
        MODFTUE_TROPHY = 2,
        MODFTUE_UPGRADE = 3,
        MODFTUE_SHIP_UPGRADE = 4,
        MODFTUE_FREESAIL_WELCOME = 5,
        MODFTUE_FREESAIL_MINI_MAP = 6,
        MODFTUE_FREESAIL_DOCK_TREASURE = 7,
        MODFTUE_FREESAIL_CHEST_ISLAND_COLLECT = 8,
        MODFTUE_FREESAIL_ATTACKED = 9,
        MODFTUE_FREESAIL_SINK_ENEMY = 10,
        MODFTUE_FREESAIL_COLLECT_LOOT = 11,
        MODFTUE_FREESAIL_SHOP = 12,
        MODFTUE_FREESAIL_ISLAND_RISE = 13,
        MODFTUE_FREESAIL_ISLAND_RUN = 14,
        MODFTUE_FREESAIL_ISLAND_WIN = 15,
        MODFTUE_FREESAIL_FINISH = 16,
        MODFTUE_PLAY_BR = 17,
        MODFTUE_BR_POWERUP = 18,
        MODFTUE_COUNT = 19,
        NONE = 20
    };
    using eModule = eModularFtueIds;

    static inline Event<eModule> _onCurrentFtueComplete;

    ~ControllerModularFTUE() override;

    // Starts that module now. False: it is finished, another one runs, or it builds upon what is not learnt yet.
    bool RunFtue(eModule ftueId, bool checkPreReq);
    void ExitCurrentFtue();  // it counts as finished

    bool HasCompletedFtue(eModule id) const;
    eModule _pCurrentFtue() const;  // or NONE
    bool _pHasCompletedAllFtues() const { return _finishedFtues.size() == _ftues.size(); }
    bool _pShownFirstPlayFtue() const { return HasCompletedFtue(eModule::MODFTUE_BR); }

    bool _pDoShowFtues() const { return _showFtues; }
    void EnableFtues();
    void DisableFtues();
    void ResetProgress();
    void CompleteProgress();
    void ReloadData() override;

    // Against one bot, which doesn't fire.
    void LoadFirstFTUEMatch();
    const std::string& _pSelectedCoreFtueChar1() const { return _selectedCoreFtueChar1; }
    const std::string& _pCoreFtueShip() const { return _coreFtueShip; }

    void OnCreation() override;
    void BeforeFirstFrame() override;
    void EachFrame() override;
    void OnQuit() override;

protected:
    bool TakesPlaceOf(ControllerModularFTUE& first) override;

private:
    using Modules = std::vector<eModule>;

    void MakeModules();
    void OnMoment(eModule module) { RunFtue(module, true); }
    void LoadProgress();
    static Modules Read(const std::string& key);
    bool StartFtue(eModule ftueId);
    void PutOffFtue();
    void GoOnWithFtue();
    void CompleteFtue();
    void SaveFtueProgress();

    // Authored.
    bool _showFtues = true;  // otherwise nothing of it is ever seen
    std::vector<std::string> _coreFtueCrew1{"Crew11_AstroNautical", "Crew11_AstroNautical"};  // one of them sails along
    std::string _coreFtueCrew2 = "Crew08_Sparky", _coreFtueShip = "Ship01_Huntmaster";
    std::string _coreFtueEnemyCrew1 = "Crew11_AstroNautical", _coreFtueEnemyCrew2 = "Crew08_Sparky",
                _coreFtueEnemyShip = "Ship01_Huntmaster";

    std::map<eModule, std::unique_ptr<ModularFTUEBase>> _ftues;
    Ref<ModularFTUEBase> _activeFtue;
    Modules _finishedFtues, _nextFtues;  // as they were finished; as they are asked
    std::string _selectedCoreFtueChar1;
};
DESCRIBE_ENUM(ControllerModularFTUE::eModularFtueIds, MODFTUE_BR, MODFTUE_HOME, MODFTUE_TROPHY, MODFTUE_UPGRADE,
              MODFTUE_SHIP_UPGRADE, MODFTUE_FREESAIL_WELCOME, MODFTUE_FREESAIL_MINI_MAP, MODFTUE_FREESAIL_DOCK_TREASURE,
              MODFTUE_FREESAIL_CHEST_ISLAND_COLLECT, MODFTUE_FREESAIL_ATTACKED, MODFTUE_FREESAIL_SINK_ENEMY,
              MODFTUE_FREESAIL_COLLECT_LOOT, MODFTUE_FREESAIL_SHOP, MODFTUE_FREESAIL_ISLAND_RISE,
              MODFTUE_FREESAIL_ISLAND_RUN, MODFTUE_FREESAIL_ISLAND_WIN, MODFTUE_FREESAIL_FINISH, MODFTUE_PLAY_BR,
              MODFTUE_BR_POWERUP, MODFTUE_COUNT, NONE)
