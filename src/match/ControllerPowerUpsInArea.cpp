/*
 * Lets power-ups appear at fixed points during a ranked match and closes the points that the
 * shrinking battle area leaves outside. The host alone watches timers and distances in EachFrame
 * and sends the changes as one text through ControllerNetworkGame. OnDataChangeMessage carries
 * them out on each machine that gets the text. SetUpForUse has to come first, since it builds the
 * list of points. Messages name a point by its index there, so the list must be the same on all
 * machines.
 */
#include "match/ControllerPowerUpsInArea.h"

#include <sstream>

#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "progression/PowerUp.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "ships/pickups/ControllerPickupsInArea.h"
#include "weather/ControllerBattleArea.h"

DESCRIBE(ControllerPowerUpsInArea, Component, _timeBetweenRespawnMin, _timeBetweenRespawnMax, _spawnPoints)

namespace {

// Messages: "point:type|point:type".
constexpr char BetweenEntries = '|', BetweenValues = ':';
// Stands where a type would, so it must stay outside the range of ePowerUp.
constexpr int LEAVES_USE = 9898989;

constexpr float TIME_CUTOFF_UNTIMED_GAME = 180;  // seconds

}  // namespace

ePowerUp ControllerPowerUpsInArea::GetNextPowerUpType() {
    const Ref<ControllerNetworkGame>& game = ControllerNetworkGame::_pInstance();
    if (!game || !game->_pCurrentGameRules()) return ePowerUp::SPEED;
    const float limit = game->_pCurrentGameRules()->_pRuleData()._pGameTimer;
    // Without a time limit, 90 seconds count as half way (90 / 180). A weight that goes from 2 to
    // 6 is then 4.
    const float progress = game->_pGameTime() / (limit > 0 ? limit : TIME_CUTOFF_UNTIMED_GAME);
    const auto weightOf = [=](const PowerUp& powerUp) {
        return Lerp(powerUp._weightStart, powerUp._weightEnd, progress);
    };
    float all = 0;
    for (const PowerUp& powerUp : PowerUpCatalogue::All()) all += weightOf(powerUp);
    // With weights 1, 3 and 2 the draw is from 0 to 6. A draw of 3.5 leaves 2.5 after the first
    // and -0.5 after the second, which is chosen. SPEED below catches a rest left by rounding.
    float left = Random::Float(0, all);
    for (const PowerUp& powerUp : PowerUpCatalogue::All())
        if ((left -= weightOf(powerUp)) <= 0) return powerUp._type;
    return ePowerUp::SPEED;
}

void ControllerPowerUpsInArea::SetUpForUse() {
    // Clears an earlier set first, or a second call would double the points.
    ShutDown();
    for (const Ref<Transform>& point : _spawnPoints)
        if (point) _powerPoints.push_back({point->Position()});
}

void ControllerPowerUpsInArea::ShutDown() {
    for (PowerPoint& point : _powerPoints) point.ReturnPowerUp();
    _powerPoints.clear();
}

void ControllerPowerUpsInArea::EachFrame() {
    if (!ControllerNetworkGame::_pIsHost() || !ControllerNetworkGame::_pGamePlayActive() ||
        ControllerGameRules::_pInstance()->_pCurrentGameMode() != eGameModes::RANKED_MODE)
        return;
    std::string changes;
    // Point 2 getting type 1 and point 0 closing become "2:1|0:9898989".
    const auto add = [&](size_t point, int value) {
        if (!changes.empty()) changes += BetweenEntries;
        changes += std::to_string(point) + BetweenValues + std::to_string(value);
    };
    // Counts down without the unsigned index going below 0. An empty point asks for a type in the
    // one frame in which its timer drops below 0, then keeps quiet until SpawnPowerUp sets a new
    // time.
    for (size_t i = _powerPoints.size(); i-- > 0;) {
        PowerPoint& point = _powerPoints[i];
        if (!point._use) continue;
        // Distance from the origin on the water, height left out, both sides squared. A point at x
        // 300, z 400 gives 250000 and is outside a radius of 450 (202500).
        if (Vec3{point._pos.x, 0, point._pos.z}.LengthSqr() > ControllerBattleArea::_pRadiusCurrentSqrd()) {
            // Set at once, or each frame would report the point again until the message is back.
            point._use = false;
            add(i, LEAVES_USE);
        } else if (!point._pHasValidPowerUp() && point._respawnTimer >= 0 && (point._respawnTimer -= Time::Delta()) < 0)
            add(i, int(GetNextPowerUpType()));
    }
    if (!changes.empty()) ControllerNetworkGame::_pInstance()->MessageSend_GameManagersAll_PowerUpDataChange(changes);
}

void ControllerPowerUpsInArea::OnDataChangeMessage(const std::string& text) {
    std::istringstream entries(text);
    for (std::string entry; std::getline(entries, entry, BetweenEntries);) {
        const size_t colon = entry.find(BetweenValues);
        if (colon == entry.npos) continue;
        const auto index = TryParse<int>(std::string_view(entry).substr(0, colon));
        const auto value = TryParse<int>(std::string_view(entry).substr(colon + 1));
        // A broken entry is skipped and the rest still count. A negative index becomes huge and
        // fails here too.
        if (!index || !value || size_t(*index) >= _powerPoints.size()) continue;
        PowerPoint& point = _powerPoints[size_t(*index)];
        if (*value == LEAVES_USE) {
            point.ReturnPowerUp();
            point._use = false;
        } else if (*value >= 0 && *value < int(ePowerUp::NUM_POWERUPS)) {
            point.SpawnPowerUp(ePowerUp(*value), Random::Float(_timeBetweenRespawnMin, _timeBetweenRespawnMax));
            // It may have been collected at another point before, which must not take it away.
            for (PowerPoint& other : _powerPoints)
                if (&other != &point && other._powerUp == point._powerUp) other._powerUp = nullptr;
        }
    }
}

void ControllerPowerUpsInArea::PowerPoint::SpawnPowerUp(ePowerUp type, float respawnTime) {
    ReturnPowerUp();
    // Set before the pool is asked: if it has nothing to give, the point tries again after this
    // time.
    _respawnTimer = respawnTime;
    _pos.y = HEIGHT_SPAWN;
    _powerUp = dynamic_cast<PickupBoatPowerUp*>(ControllerPickupsInArea::TakeFromPool(ePooledTypeLocal::POWERUP));
    if (!_powerUp) return;
    _powerUp->SetUp(_pos, Quat());
    _powerUp->_pTypePowerUp(type);
}

void ControllerPowerUpsInArea::PowerPoint::ReturnPowerUp() {
    if (_powerUp) _powerUp->Return();
    // Forgotten after its return, so a second call does nothing.
    _powerUp = nullptr;
}
