/*
 * Shows the name, the three loadout objects and the stats of one user. ShowFor is the way in: it
 * fills the shared instance through Configure and then puts it up as an overlay, while each slot
 * fills itself from the same user data.
 */
#include "ui/frontend/ScreenLayerLoadoutView.h"

#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/localisation/LocalisationHelper.h"
#include "presentation/screens/ScreenFacade.h"
#include "progression/eLoadOutObject.h"

DESCRIBE(ScreenLayerLoadoutView, ScreenBaseProject<ScreenLayerLoadoutView>, _txtTitle, _loadoutObjectCrew1,
         _loadoutObjectCrew2, _loadoutObjectShip, _txtStatSpeed, _txtStatDamage, _txtStatHealth)

void ScreenLayerLoadoutView::ShowFor(const Ref<UserData>& userData) {
    const auto& view = _pInstance();
    const auto& screens = Facades<ScreenFacade>::Instance();
    // While the view is showing the call is dropped, so the user on display is not swapped for
    // another.
    if (!userData || !view || !screens || view->_pIsShowing()) return;
    view->Configure(userData);
    screens->ShowPopupOverlay(view);
}

void ScreenLayerLoadoutView::Configure(const Ref<UserData>& userData) {
    if (!userData) return;
    _txtTitle->SetText(userData->_pNickName() + (userData->_pIsUserBot() ? LocalisationHelper::_pBotSuffix() : ""));
    _loadoutObjectCrew1->Configure(*userData, eLoadOutObject::CREW_1);
    _loadoutObjectCrew2->Configure(*userData, eLoadOutObject::CREW_2);
    _loadoutObjectShip->Configure(*userData, eLoadOutObject::SHIP);
    const auto show = [](Label& label, float stat) { label.SetText(LocalisationFacade::Instance().PrintWhole(stat)); };
    show(*_txtStatSpeed, userData->_pStatSpeed());
    show(*_txtStatDamage, userData->_pStatDamage());
    show(*_txtStatHealth, userData->_pStatHealth());
}
