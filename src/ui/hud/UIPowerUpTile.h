// One kind of power-up that the player's ship has collected, and how often.
#pragma once

#include "progression/ePowerUp.h"
#include "runtime/animation/ClipPlayer.h"
#include "runtime/interface/Image.h"
#include "runtime/picture/ParticleSystem.h"

// Keeps the on or off state in each pip, so that the tile can tell a level just gained from one it
// already shows, while the tile itself holds the id and no level.
class UIPowerupPip : public Component {
    DESCRIBED(UIPowerupPip)
public:
    void SetState(bool isOn);
    bool _pIsOn() const { return _isOn; }

private:
    Ref<Image> _imgPip;             // authored
    Ref<Sprite> _sprtOn, _sprtOff;  // authored
    bool _isOn = false;
};

class UIPowerUpTile : public Component {
    DESCRIBED(UIPowerUpTile)
public:
    ePowerUp _pId() const { return _powerUpId; }
    // Changes the stored id alone; the icon follows with the next ShowTile.
    void _pId(ePowerUp id) { _powerUpId = id; }

    void ShowTile();
    void SetLevel(int level);  // 1 to 3
    void HideTile();
    void ResetAndHideTile();

    void OnCreation() override;

private:
    void Celebrate() const;

    // Authored.
    std::vector<Ref<UIPowerupPip>> _levelPips;
    Ref<Image> _imgIcon;
    Ref<ParticleSystem> _pfx;

    // NUM_POWERUPS stands here until an id is given.
    ePowerUp _powerUpId = ePowerUp::NUM_POWERUPS;
    Ref<ClipPlayer> _anim;
};
