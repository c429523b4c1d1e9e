/*
 * Counts the levels of each power-up that a ship has and derives its bonuses from them.
 * RegisterPowerUp raises a level only on the machine where the ship is local; the levels travel as
 * text from LocalDataForRemotes to RemoteDataSync. Bonuses are worked out from the current level
 * when asked for, so nothing else needs updating when a level changes. The two timers hold back
 * freezing and absorbing after each use and depend on UpdateTimers being called.
 */
#include "ships/pickups/ControllerPowerUps.h"

#include "actors/MatchDisplay.h"
#include "net/pools/PoolHubLocal.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/Moments.h"
#include "progression/PowerUp.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/pickups/PowerUpLook.h"

bool ControllerPowerUps::RegisterPowerUp(ePowerUp type, bool collected) {
    if (!_actorOwner) return false;
    int& level = _levels[size_t(type)];
    // A full power-up is refused before anything is shown or healed, unless it may be taken again;
    // then its effects repeat while the level stays at 3.
    if (level >= LEVEL_MAX && !PowerUpCatalogue::Of(type)._isTakenAgain) return false;
    ActorLogicBoat& ship = *_actorOwner;
    // Has to come before the healing and TellPlayer, which both read the new level.
    if (ship._pIsLocalActor() && level < LEVEL_MAX) ++level;

    const bool isSeen = ship._pIsInCameraViewPart();
    if (isSeen) PlayFxAndDestroyPowerUp::Show(type, ship._pTargetPos());
    if (ship._pIsPlayer()) TellPlayer(type, collected);
    if (type == ePowerUp::HEALTH) {
        // Its owner tells the others: here the news may have come already.
        if (ship._pIsLocalActor()) ship._pHealth(ship._pHealth() + HEALTH_PER_LEVEL * float(level));
        ship.ShowHealing();
        if (isSeen) SoundFacade::PlayOneShotSFX("GAME_ABILITY_BATTENDOWN", ship.transform());
    }
    if (type == ePowerUp::RAMPAGE) ship.PickedUpBoost(eBoostType::DAMAGE);
    return true;
}

void ControllerPowerUps::TellPlayer(ePowerUp type, bool collected) {
    const LocalisationFacade& texts = LocalisationFacade::Instance();
    MatchDisplay::Get()->ShowBannerMessage(texts.InCapitals(GetPowerupName(type)), texts.GetString("TEXT_LEVELUP"));
    MatchDisplay::Get()->ShowPowerUp(type, Level(type));
    Moments::_OnPowerUpGained(type, collected);
}

void ControllerPowerUps::UpdateTimers() {
    // A timer may end slightly below 0, so the checks that use it ask for <= 0.
    for (float* timer : {&_timerFreeze, &_timerDamageAbsorb})
        if (*timer > 0) *timer -= Time::Delta();
}

// ---- as text ----

std::string ControllerPowerUps::TextOf(const Levels& levels) {
    std::string text;
    for (const int level : levels) text += (text.empty() ? "" : "|") + std::to_string(level);
    return text;
}

std::string ControllerPowerUps::LocalDataForRemotes() const { return TextOf(_levels); }

// Reads the levels in the order in which TextOf writes them: "7|x|2" gives 3, 0 and 2. If the text
// is too short, the remaining levels keep their values.
void ControllerPowerUps::RemoteDataSync(const std::string& text) {
    std::string_view rest = text;
    for (int& level : _levels) {
        const size_t end = rest.find(MSG_DATA_SEPARATOR);
        level = std::clamp(TryParse<int>(rest.substr(0, end)).value_or(0), 0, LEVEL_MAX);
        if (end == std::string_view::npos) break;
        rest.remove_prefix(end + 1);
    }
}

// A bot that never found any is worth something all the same.
std::string ControllerPowerUps::GetDataForPowerUpLeachBeam() const {
    if (_pHasAnyPowerUps() || !_actorOwner || !_actorOwner->_pAssignedToBotUser()) return LocalDataForRemotes();
    Levels levels{};
    // The draws go into a separate set and leave _levels alone. The same power-up can be drawn
    // more than once, which raises its level.
    for (int i = Random::Int(1, 4); i > 0; --i) ++levels[size_t(Random::Int(0, int(levels.size())))];
    return TextOf(levels);
}

// ---- what they do ----

float ControllerPowerUps::ValueOf(ePowerUp type) const {
    // Level 0 gives 0 without asking the catalogue, which leaves the multipliers below at 1.
    return Level(type) > 0 ? PowerUpCatalogue::Of(type).ValueOf(Level(type)) : 0;
}

bool ControllerPowerUps::_pHasAnyPowerUps() const {
    return std::ranges::any_of(_levels, [](int level) { return level > 0; });
}
// A value of 0.2 makes the cooldown 0.8 times as long and, in the next method, the speed 1.2 times
// as high.
float ControllerPowerUps::_pFireCoolDownMultiplier() const { return 1 - ValueOf(ePowerUp::FIRE_RATE); }
float ControllerPowerUps::_pFireCannonSpeedMultiplier() const { return 1 + ValueOf(ePowerUp::FIRE_RATE); }
float ControllerPowerUps::_pDistKnockBack() const { return ValueOf(ePowerUp::PUSHBACK); }
float ControllerPowerUps::_pTimeRampage() const { return ValueOf(ePowerUp::RAMPAGE); }
float ControllerPowerUps::_pAbilityCooldownMultiplier() const { return 1 - ValueOf(ePowerUp::COOLDOWN); }
// Until this has run down, _pCanFreezeOnDamage stays false; OnAbsorbedDamage does the same for
// _pCanAbsorbDamage.
void ControllerPowerUps::OnFrozenOpponent() { _timerFreeze = ValueOf(ePowerUp::ICE); }
void ControllerPowerUps::OnAbsorbedDamage() { _timerDamageAbsorb = ValueOf(ePowerUp::SHIELD); }

std::string ControllerPowerUps::GetPowerupName(ePowerUp type) { return PowerUpCatalogue::Of(type)._pNameLocalised(); }
