// All lessons. A new one has an id in eModularFtueIds, and its line here.
#include "progression/Moments.h"
#include "progression/eGameModes.h"
#include "progression/eGameTypes.h"
#include "tutorial/FrontEndModules.h"
#include "tutorial/ModFtueBR.h"
#include "tutorial/SeaModules.h"

// Fills _ftues with the lessons, each under its id, in two groups that differ in how a lesson
// begins. Those of the first group are just stored, for they watch for their own moment. Those of
// the second are also tied to an event in Moments: when it fires, OnMoment gets the id bound here
// and hands it to RunFtue, with the prerequisites checked. As the map is keyed by id, a second
// module with the same id would replace the first.
void ControllerModularFTUE::MakeModules() {
    using enum eModularFtueIds;
    // The id can still be read in this statement, since std::move is a mere cast; it is the
    // assignment that empties the pointer.
    const auto add = [this](std::unique_ptr<ModularFTUEBase> module) { _ftues[module->_pId()] = std::move(module); };

    // These see for themselves when their moment has come.
    add(std::make_unique<ModFtueBR>());
    add(std::make_unique<ModFtueHomeScreen>());
    add(std::make_unique<ModFtueTrophyRoad>());
    add(std::make_unique<ModFtueUpgradeCharacter>());
    add(std::make_unique<ModFtueShipUpgrade>());
    add(std::make_unique<ModFtuePlayBR>());
    add(std::make_unique<WelcomeModule>(MODFTUE_FREESAIL_WELCOME, "FTUE_MSG_01FS", 5, eGameModes::FREE_MODE,
                                        eGameTypes::FREE_SAIL));
    add(std::make_unique<WelcomeModule>(MODFTUE_BR_POWERUP, "FTUE_MSG_BR_POWERUPS", 2, eGameModes::RANKED_MODE,
                                        eGameTypes::BATTLE_ROYALE));
    add(std::make_unique<ModFtueFsDockChestIsland>());
    add(std::make_unique<ModFtueFsEnemy>());
    add(std::make_unique<ModFtueFsFinal>());

    // These are asked for by what happens to the player.
    const auto addFor = [&](Event<>& moment, std::unique_ptr<ModularFTUEBase> module) {
        // This has to come before add: once the module has been moved away, its id could no longer
        // be asked for.
        moment.Add(this, &ControllerModularFTUE::OnMoment, module->_pId());
        add(std::move(module));
    };
    const auto remark = [](eModule id, const char* key, float after = 0) {
        return std::make_unique<RemarkModule>(id, key, after);
    };
    constexpr float AdmiresTreasure = 3;  // seconds: its cards show where the remark will
    addFor(Moments::_OnChestIslandShown, std::make_unique<SightModule>(MODFTUE_FREESAIL_MINI_MAP, "FTUE_MSG_03"));
    addFor(Moments::_OnIslandChestTaken, std::make_unique<ModFtueFsChestIslandCollect>());
    addFor(Moments::_OnChestCarrierSunk, remark(MODFTUE_FREESAIL_SINK_ENEMY, "FTUE_MSG_09FS"));
    addFor(Moments::_OnSeaChestTaken, remark(MODFTUE_FREESAIL_COLLECT_LOOT, "FTUE_MSG_10"));
    addFor(Moments::_OnChestSold, remark(MODFTUE_FREESAIL_SHOP, "FTUE_MSG_11FS"));
    addFor(Moments::_OnIslandRisen, remark(MODFTUE_FREESAIL_ISLAND_RISE, "FTUE_MSG_12FS"));
    addFor(Moments::_OnTreasureIslandReached, remark(MODFTUE_FREESAIL_ISLAND_RUN, "FTUE_MSG_13"));
    addFor(Moments::_OnPrizeReached, remark(MODFTUE_FREESAIL_ISLAND_WIN, "FTUE_MSG_14", AdmiresTreasure));
}
