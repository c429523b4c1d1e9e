/*
 * Looks up the catalogue entry for a kind of harm and its translated name. A failed lookup gives a
 * shared blank entry, so callers can read the result without a null check.
 */
#include "progression/Harm.h"

#include "presentation/localisation/LocalisationFacade.h"
#include "progression/GameData.h"
#include "runtime/picture/Texture.h"

DESCRIBE(Harm, void, _type, _nameLocKey, _icon, _sunkLocKey, _advice)
DESCRIBE(HarmCatalogue, DataAsset, _harms)

std::string Harm::_pNameLocalised() const {
    // An empty key is returned as it is, so an unnamed harm is not looked up.
    return _nameLocKey.empty() ? _nameLocKey : LocalisationFacade::Instance().GetString(_nameLocKey);
}

const Harm& HarmCatalogue::Of(eHarm type) {
    static const Harm none;
    const Ref<HarmCatalogue> data = GameData::_pExists() ? GameData::_pInstance()->_pHarmCatalogue() : nullptr;
    if (!data) return none;
    const auto found = std::ranges::find(data->_harms, type, &Harm::_type);
    return found == data->_harms.end() ? none : *found;
}
