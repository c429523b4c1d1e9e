/*
 * Keeps a tile for each power-up in the catalogue, made once at creation and found by its id
 * afterwards. Showing a tile or setting its level does nothing for an id without one. Each frame
 * the row is scaled to fit the tiles that are active.
 */
#include "ui/hud/UIControllerPowerUpIcons.h"

#include "progression/PowerUp.h"
#include "runtime/core/SceneObject.h"
#include "runtime/interface/RectangleTransform.h"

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

// Narrow windows have little room between the stick and the buttons.
void UIControllerPowerUpIcons::EachFrame() {
    const auto* const row = Object().Get<RectangleTransform>();
    // Starts at 1 so that a row without active tiles doesn't divide by zero.
    float width = 1;
    for (const Ref<UIPowerUpTile>& tile : _tiles)
        if (tile && tile->Object().IsActiveSelf()) width += tile->Object().Get<RectangleTransform>()->GetRect().width;
    // Tiles of 399 make a width of 400, which in a row of 300 gives a scale of 0.75. The row
    // shrinks but is never enlarged.
    if (row) transform().SetLocalScale(Vec3::One() * std::min(row->GetRect().width / width, 1.f));
}
