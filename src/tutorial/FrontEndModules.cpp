#include "tutorial/FrontEndModules.h"

#include "presentation/screens/ScreenFacade.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/GameData.h"
#include "ui/frontend/ScreenLayerFrontEndCommon.h"
#include "ui/frontend/ScreenLayerLoadoutObjectInfo.h"
#include "ui/frontend/ScreenLayerUpgrade.h"
#include "ui/frontend/ScreenLoadingGeneric.h"
#include "ui/frontend/ScreenLoadoutSelect.h"
#include "ui/frontend/ScreenMpFrontEnd.h"
#include "ui/frontend/ScreenPlayerHome.h"
#include "ui/frontend/ScreenTrophyRoad.h"

namespace {

constexpr const char* SPARKY = "Crew08_Sparky";

}  // namespace

// ---- what they have in common ----

bool FrontEndModule::IsOver() const { return IsUp<ScreenLoadingGeneric>() || IsUp<ScreenMpFrontEnd>(); }

bool FrontEndModule::IsOnTop(const Ref<ScreenBase>& screen) {
    const auto& screens = Facades<ScreenFacade>::Instance();
    if (!screen || !screens || screens->_pMainScreenFlow()->_pIsTransitioning()) return false;
    const Ref<ScreenBase>& top = screens->_pCurrentScreen();
    return top == screen ||
           (top == ScreenLayerCharacterPopup::_pInstance() && screens->_pMainScreenFlow()->_pCurrentScreen() == screen);
}

void FrontEndModule::PointOn(const Ref<ScreenBase>& screen, const Transform& target, float share, Vec2 part) {
    if (IsOnTop(screen)) PointAt(target, share, part);
    else StopPointing();
}

// ---- the trophy road ----

ModFtueHomeScreen::ModFtueHomeScreen() : FrontEndModule(eModule::MODFTUE_HOME) {
    _steps = {Once(&IsSilent,
                   [] {
                       ShowTopBar(false);
                       Say({"FTUE_MSG_16"}, eCharacterPosition::IN_PORT);
                   }),
              Once(&IsSilent,
                   [] {
                       if (ControllerPlayerProfile::_pTrophyCount() > 0)
                           Say({"FTUE_MSG_16BR_TrophyNEW"}, eCharacterPosition::IN_PORT);
                   }),
              [] {
                  const auto& home = ScreenPlayerHome::_pInstance();
                  PointOn(home, *home->_pTransTrophyRoad(), 0.9f);
                  return IsSilent() && IsUp<ScreenTrophyRoad>();
              }};
}

bool ModFtueHomeScreen::CheckTrigger() { return IsOnTop(ScreenPlayerHome::_pInstance()); }
void ModFtueHomeScreen::OnExit() { ShowTopBar(true); }

void ModFtueHomeScreen::ShowTopBar(bool on) {
    if (!IsOnTop(ScreenPlayerHome::_pInstance())) return;
    const auto& bar = ScreenLayerFrontEndCommon::_pInstance();
    bar->ToggleSettingsBtn(on);
    bar->ToggleCoins(on);
}

ModFtueTrophyRoad::ModFtueTrophyRoad() : FrontEndModule(eModule::MODFTUE_TROPHY) {
    _steps = {Once(&Always, [this] { _pIsInputBlocked(true); }),
              [this] { return HasWaited(3) || ScreenTrophyRoad::_pInstance()->_pIsCutShort(); },
              Once(&Always,
                   [this] {
                       _pIsInputBlocked(false);
                       Say({"FTUE_MSG_16BR", "FTUE_MSG_17BR"}, eCharacterPosition::ASIDE);
                   }),
              [] {
                  const Ref<Transform> back = ScreenLayerFrontEndCommon::_pInstance()->_pTransButtonBack();
                  if (IsAtLastText()) PointOn(ScreenTrophyRoad::_pInstance(), *back);
                  return false;
              }};
}

bool ModFtueTrophyRoad::CheckTrigger() { return IsUp<ScreenTrophyRoad>(); }
bool ModFtueTrophyRoad::IsOver() const { return !IsUp<ScreenTrophyRoad>(); }

// ---- upgrades ----

bool UpgradeModule::CanUpgrade(const std::string& id) { return ControllerPlayerProfile::_pInstance()->CanUpgrade(id); }

void UpgradeModule::OnStart() {
    _hasUpgradedClicked = false;
    ScreenLayerLoadoutObjectInfo::_pInstance()->_pOnUpgradeClicked.Add(this, &UpgradeModule::OnUpgradeClicked);
}

void UpgradeModule::OnExit() {
    ScreenLayerLoadoutObjectInfo::_pInstance()->_pOnUpgradeClicked.Remove(this, &UpgradeModule::OnUpgradeClicked);
    if (IsUp<ScreenLoadoutSelect>()) ScreenLayerFrontEndCommon::_pInstance()->ToggleBackBtn(true);
}

bool UpgradeModule::LeadToLoadout() {
    const auto& home = ScreenPlayerHome::_pInstance();
    PointOn(home, *home->_pTransLoadoutSelect(), 0.65f);
    return IsSilent() && IsOnTop(ScreenLoadoutSelect::_pInstance());
}

bool UpgradeModule::LeadToUpgrade(const std::string& id) {
    const auto& info = ScreenLayerLoadoutObjectInfo::_pInstance();
    const auto& loadout = ScreenLoadoutSelect::_pInstance();
    if (_hasUpgradedClicked || IsUp<ScreenLayerUpgrade>() || !CanUpgrade(id)) {
        StopPointing();
        return true;
    }
    if (!IsAtLastText()) return false;
    if (IsUp<ScreenLayerLoadoutObjectInfo>()) {
        if (info->_pLoadoutObject()->_pInternalId() == id)
            PointOn(info, *info->_pTransUpgrageButton(), 1, ScreenLayerTutorialFinger::BESIDE_TEXT);
        else LeadBack();
    } else if (!IsOnTop(loadout)) LeadToLoadout();
    else if (loadout->_pIsAssigning()) StopPointing();
    else if (const Ref<ScreenLoadoutSelect::Card> card = loadout->FindLoadoutCard(id)) {
        loadout->_pCarousel()->ScrollTo(card);
        if (card->_pHasArrived()) PointAt(card->transform());
        else StopPointing();
    } else {
        const auto kind = GameData::_pInstance()->GetLoadoutObjectDataByInternalId(id)->_pCrewOrShip();
        PointAt(loadout->_pTabOf(kind)->_pTransCenter());
    }
    return false;
}

// The way back is hidden while he is taught.
void UpgradeModule::LeadBack() {
    const auto& bar = ScreenLayerFrontEndCommon::_pInstance();
    const auto& top = Facades<ScreenFacade>::Instance()->_pCurrentScreen();
    const bool knowsWay =
        IsOnTop(ScreenLoadoutSelect::_pInstance()) || IsOnTop(ScreenLayerLoadoutObjectInfo::_pInstance());
    if (!knowsWay || !IsAtLastText() || top->_pIsTweening()) return StopPointing();
    bar->ToggleBackBtn(true);
    PointAt(*bar->_pTransButtonBack());
}
bool UpgradeModule::HasLeftCard() {
    const auto& info = ScreenLayerLoadoutObjectInfo::_pInstance();
    if (IsUp<ScreenLayerUpgrade>()) return false;
    if (!IsUp<ScreenLayerLoadoutObjectInfo>()) return true;
    if (IsOnTop(info)) GoBackByItself();
    return false;
}

// Once he has seen what is there.
void UpgradeModule::GoBackByItself() {
    if (!Facades<ScreenFacade>::Instance()->_pCurrentScreen()->_pIsTweening() && HasWaited(0.5f))
        ScreenLayerFrontEndCommon::_pInstance()->OnBtnBack();
}

bool UpgradeModule::LeadHome() {
    if (!IsUp<ScreenPlayerHome>()) LeadBack();
    return IsUp<ScreenPlayerHome>();
}

ModFtueUpgradeCharacter::ModFtueUpgradeCharacter()
    : UpgradeModule(eModule::MODFTUE_UPGRADE, {eModule::MODFTUE_TROPHY}) {
    _steps = {Once(&LeadToLoadout,
                   [] {
                       StopPointing();
                       Say({"FTUE_MSG_18BR", "FTUE_MSG_19BR_NEW"}, eCharacterPosition::UNDER_CARDS);
                   }),
              [this] { return LeadToUpgrade(SPARKY); }, Wait(0.2f), [this] { return HasLeftCard(); },
              // His ship comes next, if it can.
              [this] {
                  const std::string& ship = ControllerModularFTUE::_pInstance()->_pCoreFtueShip();
                  const bool isAmongCards = IsOnTop(ScreenLoadoutSelect::_pInstance());
                  if (!isAmongCards) return LeadHome();
                  if (CanUpgrade(ship)) return true;
                  GoBackByItself();
                  return false;
              }};
}

bool ModFtueUpgradeCharacter::CheckTrigger() {
    return IsOnTop(ScreenPlayerHome::_pInstance()) && _pHasPreReqs() && CanUpgrade(SPARKY);
}

std::string ModFtueShipUpgrade::Ship() { return ControllerModularFTUE::_pInstance()->_pCoreFtueShip(); }

ModFtueShipUpgrade::ModFtueShipUpgrade() : UpgradeModule(eModule::MODFTUE_SHIP_UPGRADE, {eModule::MODFTUE_UPGRADE}) {
    _steps = {Once(&LeadToLoadout, [] { Say({"FTUE_MSG_20BR_NEW"}, eCharacterPosition::UNDER_CARDS); }),
              [this] { return LeadToUpgrade(Ship()); }, Wait(0.2f),
              Once([this] { return HasLeftCard(); }, [] { Say({"FTUE_MSG_21BR"}, eCharacterPosition::TOP); }),
              &LeadHome};
}

bool ModFtueShipUpgrade::CheckTrigger() {
    return IsUp<ScreenLoadoutSelect>() && !IsUp<ScreenLayerLoadoutObjectInfo>() && _pHasPreReqs() && CanUpgrade(Ship());
}

// ---- to sea ----

ModFtuePlayBR::ModFtuePlayBR() : FrontEndModule(eModule::MODFTUE_PLAY_BR, {eModule::MODFTUE_SHIP_UPGRADE}) {
    _steps = {[] {
        if (!IsOnTop(ScreenPlayerHome::_pInstance())) StopPointing();
        else if (IsSilent() && !IsUp<ScreenLayerTutorialFinger>()) ScreenPlayerHome::_pInstance()->TapBRButton();
        return !IsUp<ScreenPlayerHome>();
    }};
}

bool ModFtuePlayBR::CheckTrigger() { return IsOnTop(ScreenPlayerHome::_pInstance()); }
