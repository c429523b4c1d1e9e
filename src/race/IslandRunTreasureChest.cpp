/*
 * Switches the chest's clip player on, then plays it; without one it does nothing.
 */
#include "race/IslandRunTreasureChest.h"

#include "runtime/animation/ClipPlayer.h"

DESCRIBE(IslandRunTreasureChest, Component, _endOfLevelAnim, PlayAnimation)

void IslandRunTreasureChest::PlayAnimation() {
    if (!_endOfLevelAnim) return;
    _endOfLevelAnim->SetEnabled(true);
    _endOfLevelAnim->Play();
}
