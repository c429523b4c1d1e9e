/*
 * Finds the upgrade in the current loadout that gains most for its gold. Ship and crew are
 * compared by the sum of three stat gains divided by the price of the next level. An empty result
 * means that nothing should be pointed out, be it for lack of an upgrade or because the tutorial
 * for it is still open.
 */
#include "ui/frontend/NextUpgrade.h"

#include "progression/ControllerLoadout.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/GameData.h"
#include "progression/eStat.h"
#include "tutorial/ControllerModularFTUE.h"

static bool IsToBeTaught() {
    const auto& tutorial = ControllerModularFTUE::_pInstance();
    return tutorial && tutorial->_pDoShowFtues() &&
           !tutorial->HasCompletedFtue(ControllerModularFTUE::eModularFtueIds::MODFTUE_UPGRADE);
}

static float GainForGold(const LoadoutObject& object) {
    float gain = 0;
    for (const eStat stat : {eStat::SPEED, eStat::HEALTH, eStat::DAMAGE})
        gain += object.GetStatDeltaAfterNextUpgrade(stat);
    const int level = ControllerPlayerProfile::_pInstance()->GetLoadoutObjectLevel(object._pInternalId());
    // A gain of 30 for 100 gold makes 0.3 and beats a gain of 40 for 200, which makes 0.2.
    return gain / float(GameData::_pInstance()->GetCostToUpgradePowerLevel(level));
}

std::string NextUpgrade::Find() {
    std::string best;
    float bestGain = 0;
    if (IsToBeTaught()) return best;
    for (const eLoadOutObject slot : {eLoadOutObject::SHIP, eLoadOutObject::CREW_1, eLoadOutObject::CREW_2}) {
        const Ref<LoadoutObject> object = ControllerLoadout::GetLoadoutObjectData(slot);
        if (!object || !ControllerPlayerProfile::_pInstance()->CanUpgrade(object->_pInternalId())) continue;
        const float gain = GainForGold(*object);
        // On a tie the earlier slot stays, so the ship goes before the crew. As bestGain starts at
        // 0, an upgrade without gain is not chosen.
        if (gain <= bestGain) continue;
        best = object->_pInternalId();
        bestGain = gain;
    }
    return best;
}
