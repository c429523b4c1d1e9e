/*
 * Fills a screen with the icon, texts, picture and range of one ability. SetAbility looks the
 * ability up in GameData and writes the widgets; ShowRange adds the name of the range and a bar of
 * pips. Of the bar that front-end screens share, only the back button is asked for.
 */
#include "ui/frontend/ScreenLayerAbilityInfo.h"

#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/localisation/LocalisationHelper.h"
#include "progression/GameData.h"
#include "ui/frontend/ScreenLayerFrontEndCommon.h"

DESCRIBE(ScreenLayerAbilityInfo, ScreenBaseProject<ScreenLayerAbilityInfo>, _imgAbilityIcon, _txtTitle, _txtDescription,
         _imgInUse, _txtRange, _txtDescShort, _rangeBarPips, _rangeColorShort, _rangeColorMedium, _rangeColorLong,
         _transContent, _goRangePanel)

void ScreenLayerAbilityInfo::SetAbility(eAbility ability) {
    const Ref<Ability> data = GameData::_pInstance()->GetAbilityDataByInternalId(ability);
    // An ability without data is logged, and the widgets keep what they showed before.
    if (!data)
        return Log::Error(
            Format("{0}.{1}() - couldn't get ability data for {2}", "ScreenLayerAbilityInfo", "SetAbility", ability));
    _imgAbilityIcon->SetSprite(data->_pIcon());
    _txtTitle->SetText(LocalisationFacade::Instance().InCapitals(data->_pNameLocalised()));
    _txtDescription->SetText(data->_pDescLocalised());
    _imgInUse->SetSprite(data->_pImageOfUse());
    _txtDescShort->SetText(data->_pDescShortLocalised());
    _goRangePanel->SetActive(data->_pRange() != Ability::eRange::NA);
    // With NA the panel is hidden, so its old text and pips can stay as they are.
    if (data->_pRange() != Ability::eRange::NA) ShowRange(data->_pRange());
}

void ScreenLayerAbilityInfo::ShowRange(Ability::eRange range) {
    _txtRange->SetText(LocalisationHelper::GetLocalisedAbilityRangeString(range));
    const Colour colour = range == Ability::eRange::SHORT    ? _rangeColorShort
                          : range == Ability::eRange::MEDIUM ? _rangeColorMedium
                                                             : _rangeColorLong;
    for (size_t i = 0; i < _rangeBarPips.size(); ++i) {
        // Pip i shows when the range's number is at least i: a range of value 1 shows pips 0 and 1
        // and hides the rest.
        _rangeBarPips[i]->Object().SetActive(int(range) >= int(i));
        _rangeBarPips[i]->SetColour(colour);
    }
}

void ScreenLayerAbilityInfo::ConfigureLayerFrontEndCommon() {
    if (const auto& bar = ScreenLayerFrontEndCommon::_pInstance())
        bar->Configure(true, false, false, false, {this, &ScreenLayerAbilityInfo::GoBack}, false);
}
