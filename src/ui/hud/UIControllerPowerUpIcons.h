// The row of power-ups that the player's ship has collected.
#pragma once

#include "ui/hud/UIPowerUpTile.h"

class UIControllerPowerUpIcons : public Component {
    DESCRIBED(UIControllerPowerUpIcons)
public:
    void ShowTile(ePowerUp id);
    void SetTileLevel(ePowerUp id, int level);
    void ResetAllTiles();
    UIPowerUpTile* GetTile(ePowerUp id) const;  // or none

    void OnCreation() override;
    void EachFrame() override;

private:
    Ref<UIPowerUpTile> _tileTemplate;  // authored
    std::vector<Ref<UIPowerUpTile>> _tiles;
};
