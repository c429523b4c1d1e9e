#include "ui/hud/UIControllerPowerUpIcons.h"
#include "progression/ePowerUp.h"

#include "progression/PowerUp.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(UIControllerPowerUpIcons, Component, _tileTemplate)

void UIControllerPowerUpIcons::OnCreation() {
    for (const PowerUp& powerUp : PowerUpCatalogue::All())
        _tiles.emplace_back(Clone(_tileTemplate.Get(), &Object()))->_pId(powerUp._type);
}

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
