/*
 * Describes the fields of an ability, looks up its localised texts and hands out catalogue entries
 * by index.
 */
#include "progression/Ability.h"

#include "online/config/RemoteConfigReader.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "runtime/picture/Texture.h"

using Field = TovakEngine::BaaS::RemoteConfigReader::ConfigurableFieldAttribute;

static constexpr int MOST_SECONDS = 600;  // no battle is longer

// The marked fields also carry a name for the remote configuration, and the two times the bounds 0
// and 600.
DESCRIBE(Ability, void, _internalId, _typeId, _isPassive, _nameLocalId, _descLocalId, _descShortLocalId,
         Marked(_timeCoolDown, Field("TimeCoolDown", 0, MOST_SECONDS)),
         Marked(_timeActive, Field("TimeActive", 0, MOST_SECONDS)), Marked(_uniqueData, Field("Data01")),
         Marked(_uniqueData2, Field("Data02")), Marked(_uniqueData3, Field("Data03")), _icon, _imageOfUse, _hudButton,
         _colorPrimary, _colorSecondary, _range)
DESCRIBE(AbilityData, DataAsset, _abilitites)

std::string Ability::_pNameLocalised() const { return LocalisationFacade::Instance().GetString(_nameLocalId); }
std::string Ability::_pDescLocalised() const { return LocalisationFacade::Instance().GetString(_descLocalId); }
std::string Ability::_pDescShortLocalised() const {
    return LocalisationFacade::Instance().GetString(_descShortLocalId);
}

Ref<Ability> AbilityData::GetDataByIndex(int index) {
    // Null outside the list: with three entries, -1 and 3 both give none. The sign is tested
    // first, as the cast would make -1 a huge number.
    return index >= 0 && size_t(index) < _abilitites.size() ? Ref<Ability>(_abilitites[size_t(index)]) : nullptr;
}
