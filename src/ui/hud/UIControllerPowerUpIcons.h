// The row of power-ups that the player's ship has collected.
#pragma once

#include <deque>

#include "runtime/interface/Label.h"
#include "ui/hud/UIPowerUpTile.h"

// A sunk ship brings many at once: each new one comes in its turn, with its name over it. The others are paler, and of
// those that came long ago only the number is told.
class UIControllerPowerUpIcons : public Component {
    DESCRIBED(UIControllerPowerUpIcons)
public:
    static constexpr float TIME_OF_NEWS = 1.5f;  // seconds for each
    static constexpr int MOST_SEEN = 3;

    void ShowTile(ePowerUp id);
    void SetTileLevel(ePowerUp id, int level);
    void ResetAllTiles();
    UIPowerUpTile* GetTile(ePowerUp id) const;  // or none

    void OnCreation() override;
    void EachFrame() override;

private:
    void TellNext();
    void PlaceName() const;
    void SumUp();
    void Fit();

    // Authored.
    Ref<UIPowerUpTile> _tileTemplate;
    Ref<Label> _name;
    Ref<Label> _more;  // how many others the player has

    std::vector<Ref<UIPowerUpTile>> _tiles;  // the latest comes last
    std::deque<Ref<UIPowerUpTile>> _next;
    Ref<UIPowerUpTile> _news;  // or none
    float _untilNext = 0;      // seconds
};
