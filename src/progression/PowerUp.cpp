/*
 * Finds power-ups in the catalogue held by GameData and reads their values by level. Of searches
 * the list that All returns, and both fall back to static empty objects, so their references stay
 * valid when there is no catalogue.
 */
#include "progression/PowerUp.h"

#include "presentation/localisation/LocalisationFacade.h"
#include "progression/GameData.h"
#include "runtime/picture/Texture.h"

DESCRIBE(PowerUp, void, _type, _nameLocKey, _icon, _colour, _weightStart, _weightEnd, _values, _isTakenAgain)
DESCRIBE(PowerUpCatalogue, DataAsset, _powerUps)

std::string PowerUp::_pNameLocalised() const { return LocalisationFacade::Instance().GetString(_nameLocKey); }

// Levels count from 1 but the list from 0: with values 10, 20, 30, level 2 gives 20, and level 4
// gives 0.
float PowerUp::ValueOf(int level) const {
    return level >= 1 && size_t(level) <= _values.size() ? _values[size_t(level) - 1] : 0;
}

const std::vector<PowerUp>& PowerUpCatalogue::All() {
    static const std::vector<PowerUp> none;
    const Ref<PowerUpCatalogue> data = GameData::_pExists() ? GameData::_pInstance()->_pPowerUpCatalogue() : nullptr;
    return data ? data->_powerUps : none;
}

const PowerUp& PowerUpCatalogue::Of(ePowerUp type) {
    static const PowerUp none;
    const auto found = std::ranges::find(All(), type, &PowerUp::_type);
    return found == All().end() ? none : *found;
}
