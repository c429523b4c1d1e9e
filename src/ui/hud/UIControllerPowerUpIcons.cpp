#include "ui/hud/UIControllerPowerUpIcons.h"
#include "progression/ePowerUp.h"

DESCRIBE(UIControllerPowerUpIcons, Component, _tiles)

UIPowerUpTile* UIControllerPowerUpIcons::GetTile(ePowerUp id) const {
    for (const Ref<UIPowerUpTile>& tile : _tiles)
        if (tile && tile->_pId() == id) return tile.Get();
    return nullptr;
}
void UIControllerPowerUpIcons::ShowTile(ePowerUp id) {
    if (UIPowerUpTile* const tile = GetTile(id)) tile->ShowTile();
}
void UIControllerPowerUpIcons::SetTileLevel(ePowerUp id, int level) {
    if (UIPowerUpTile* const tile = GetTile(id)) tile->SetLevel(level);
}
void UIControllerPowerUpIcons::ResetAllTiles() {
    for (const Ref<UIPowerUpTile>& tile : _tiles)
        if (tile) tile->ResetAndHideTile();
}
