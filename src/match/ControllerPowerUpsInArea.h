// Power-ups that float in the arena. The host says what appears where, and when.
#pragma once

#include "ships/pickups/PowerUpLook.h"

class ControllerPowerUpsInArea : public Component {
    DESCRIBED(ControllerPowerUpsInArea)
public:
    void SetUpForUse();
    void ShutDown();
    void OnDataChangeMessage(const std::string& text);
    static ePowerUp GetNextPowerUpType();  // by chance; the strong ones come later in the match

    void EachFrame() override;
    void OnDestruction() override { ShutDown(); }

private:
    static constexpr float HEIGHT_SPAWN = 3;  // above the sea

    struct PowerPoint {
        Vec3 _pos;
        bool _use = true;  // until the battle area has left it behind
        Ref<PickupBoatPowerUp> _powerUp = nullptr;
        float _respawnTimer = 0;  // seconds; below 0 it is on its way

        bool _pHasValidPowerUp() const { return _powerUp && _powerUp->_pInPlay() && !_powerUp->_pCollected(); }
        void SpawnPowerUp(ePowerUp type, float respawnTime);
        void ReturnPowerUp();
    };

    float _timeBetweenRespawnMin = 5, _timeBetweenRespawnMax = 20;  // authored, seconds
    std::vector<Ref<Transform>> _spawnPoints;                       // authored

    std::vector<PowerPoint> _powerPoints;
};
