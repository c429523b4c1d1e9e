/*
 * Runs the lessons on the port's screens as lists of steps, each asked again until it answers
 * true. Since a screen may be covered or closed at any moment, PointOn and PointAtCard check
 * theirs every time and take the finger away when it is not on top. The two upgrade lessons share
 * UpgradeModule, which adds the steps from a card to its upgrade button. Its Update stands above
 * the list: it jumps ahead once an upgrade has begun, and puts the lesson off if the player goes
 * elsewhere before that.
 */
#include "tutorial/FrontEndModules.h"

#include "presentation/screens/ScreenFacade.h"
#include "progression/ControllerPlayerProfile.h"
#include "ui/frontend/ScreenLayerFrontEndCommon.h"
#include "ui/frontend/ScreenLayerLoadoutObjectInfo.h"
#include "ui/frontend/ScreenLayerSpotlight.h"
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

// Meant to be called each time the step is asked: the finger goes when another screen covers this
// one, and comes back when that has closed.
void FrontEndModule::PointOn(const Ref<ScreenBase>& screen, const Transform& target, float share, Vec2 part) {
    if (IsOnTop(screen)) PointAt(target, share, part);
    else StopPointing();
}

void FrontEndModule::ShowTopBar(bool on) {
    if (!IsOnTop(ScreenPlayerHome::_pInstance())) return;
    const auto& bar = ScreenLayerFrontEndCommon::_pInstance();
    bar->ToggleSettingsBtn(on);
    bar->ToggleCoins(on);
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
                       // With no trophies the step still counts as done; it merely says nothing.
                       if (ControllerPlayerProfile::_pTrophyCount() > 0)
                           Say({"FTUE_MSG_16BR_TrophyNEW"}, eCharacterPosition::IN_PORT);
                   }),
              [] {
                  const auto& home = ScreenPlayerHome::_pInstance();
                  PointOn(home, *home->_pTransTrophyRoad(), 0.9f);
                  return IsSilent() && IsUp<ScreenTrophyRoad>();
              }};
}

void ModFtueHomeScreen::OnExit() {
    FrontEndModule::OnExit();
    ShowTopBar(true);
}

bool ModFtueHomeScreen::CheckTrigger() { return IsOnTop(ScreenPlayerHome::_pInstance()); }

// The last step never answers true. The lesson ends through IsOver instead, as soon as the road is
// no longer up, so it doesn't matter how the player leaves it.
ModFtueTrophyRoad::ModFtueTrophyRoad() : FrontEndModule(eModule::MODFTUE_TROPHY) {
    _steps = {WaitUntouched(3,
                            [] {
                                Say({"FTUE_MSG_16BR", "FTUE_MSG_17BR"}, eCharacterPosition::ASIDE);
                            }),
              Once(&IsSilent,
                   [] {
                       const auto& bar = ScreenLayerFrontEndCommon::_pInstance();
                       bar->ToggleBackBtn(true);
                       ScreenLayerTutorialFinger::ShowFinger(*bar->_pTransButtonBack());
                   }),
              [] { return false; }};
}

bool ModFtueTrophyRoad::CheckTrigger() { return IsUp<ScreenTrophyRoad>(); }
bool ModFtueTrophyRoad::IsOver() const { return !IsUp<ScreenTrophyRoad>(); }

// ---- upgrades ----

bool UpgradeModule::CanUpgrade(const std::string& id) { return ControllerPlayerProfile::_pInstance()->CanUpgrade(id); }

void UpgradeModule::HoldCards(bool on) {
    const auto& cards = ScreenLoadoutSelect::_pInstance()->_pCarousel();
    on ? cards->DisableCarousel() : cards->EnableCarousel();
    // The top bar serves other screens too, so its back button is left alone unless the cards are
    // up. The row itself is released in either case, which lets OnExit call this from anywhere.
    if (IsUp<ScreenLoadoutSelect>()) ScreenLayerFrontEndCommon::_pInstance()->ToggleBackBtn(!on);
}

void UpgradeModule::OnStart() {
    // The same object starts again after having been put off, so what was seen or clicked in the
    // last attempt must not count.
    _hasUpgradedClicked = _hasSeenCards = false;
    ScreenLayerLoadoutObjectInfo::_pInstance()->_pOnUpgradeClicked.Add(this, &UpgradeModule::OnUpgradeClicked);
}

void UpgradeModule::OnExit() {
    FrontEndModule::OnExit();
    ScreenLayerLoadoutObjectInfo::_pInstance()->_pOnUpgradeClicked.Remove(this, &UpgradeModule::OnUpgradeClicked);
    HoldCards(false);
}

void UpgradeModule::Update() {
    // The upgrade may be reached at any step before its own, by the button or by another way. This
    // check comes before the one for leaving, so that an upgrade just begun is not put off. A step
    // that was cut short may have input blocked and the finger out, hence both are undone before
    // the jump.
    if (_pCurrentStep() < _stepAfterUpgrade && (_hasUpgradedClicked || IsUp<ScreenLayerUpgrade>())) {
        _pIsInputBlocked(false);
        StopPointing();
        GoTo(_stepAfterUpgrade);
    }
    // Stays true once set. The crew lesson starts at the home port, and without this it would
    // count as left in its very first frame.
    _hasSeenCards |= IsUp<ScreenLoadoutSelect>();
    const bool hasLeft = IsOver() || (_hasSeenCards && IsOnTop(ScreenPlayerHome::_pInstance()));
    if (!hasLeft || _pCurrentStep() >= _stepAfterUpgrade) return FrontEndModule::Update();
    // From now on the crew lesson waits for the cards instead of the home port. This is not
    // written to the save slot, so it holds as long as the object lives.
    _isPutOff = true;
    ResetFtue();
}

// The row scrolls to it, as the player cannot.
void UpgradeModule::PointAtCard(const std::string& id) {
    const auto& loadout = ScreenLoadoutSelect::_pInstance();
    if (!IsOnTop(loadout) || loadout->_pIsAssigning()) return StopPointing();
    const Ref<ScreenLoadoutSelect::Card> card = loadout->FindLoadoutCard(id);
    // The card is not among those found on the open tab, so the finger shows the tab first.
    // Anything but SPARKY is taken for a ship.
    if (!card) {
        const auto& tab = id == SPARKY ? loadout->_pCrewLoadoutSelectTab() : loadout->_pShipLoadoutSelectTab();
        return PointAt(tab->_pTransCenter());
    }
    loadout->_pCarousel()->ScrollTo(card);
    PointAt(card->transform());
}

void UpgradeModule::AddUpgrade(const std::function<std::string()>& whose) {
    // The index of the first step added here, to which the last one returns. In the crew lesson
    // six steps stand before it, so this is 6, the four below take 6 to 9, and _stepAfterUpgrade
    // becomes 10. The caller has to add at least one step after them, or the jump in Update would
    // have nowhere to land.
    const int toCard = int(_steps.size());
    const auto info = [] { return ScreenLayerLoadoutObjectInfo::_pInstance(); };
    Add({[=] {
             PointAtCard(whose());
             // Opening the panel of another card is not enough. The id is asked for each time, not
             // when the lesson is built.
             return IsUp<ScreenLayerLoadoutObjectInfo>() && info()->_pLoadoutObject()->_pInternalId() == whose();
         },
         Once([info] { return !info()->_pIsTweening(); }, &StopPointing), WaitUntouched(1),
         [=, this] {
             PointOn(info(), *info()->_pTransUpgrageButton(), 1, ScreenLayerTutorialFinger::BESIDE_TEXT);
             if (!IsUp<ScreenLayerLoadoutObjectInfo>()) GoTo(toCard);  // he has closed it again
             // Never done by itself: the way on is the jump in Update, the way back the GoTo
             // above.
             return false;
         }});
    _stepAfterUpgrade = int(_steps.size());
}

ModFtueUpgradeCharacter::ModFtueUpgradeCharacter()
    : UpgradeModule(eModule::MODFTUE_UPGRADE, {eModule::MODFTUE_TROPHY}) {
    Add({Once(&Always, [] { ShowTopBar(false); }), WaitUntouched(1),
         [] {
             const auto& home = ScreenPlayerHome::_pInstance();
             PointOn(home, *home->_pTransLoadoutSelect(), 0.65f);
             return IsSilent() && IsOnTop(ScreenLoadoutSelect::_pInstance());
         },
         Once(&Always,
              [] {
                  StopPointing();
                  HoldCards(true);
                  Say({"FTUE_MSG_18BR"}, eCharacterPosition::UNDER_CARDS);
              }),
         &IsSilent, WaitUntouched(0.8f, [] {
             if (IsOnTop(ScreenLoadoutSelect::_pInstance()))
                 Say({"FTUE_MSG_19BR_NEW"}, eCharacterPosition::UNDER_CARDS);
         })});
    AddUpgrade([] { return SPARKY; });
    // Where the jump from Update lands; it is done at once, which ends the lesson.
    Add({&Always});
}

bool ModFtueUpgradeCharacter::CheckTrigger() {
    // When it starts at the cards, the opening steps need no change: PointOn shows nothing, as the
    // home port is not on top, and its step is done because the cards already are.
    const bool isThere =
        _pIsPutOff() ? IsOnTop(ScreenLoadoutSelect::_pInstance()) : IsOnTop(ScreenPlayerHome::_pInstance());
    return isThere && _pHasPreReqs() && CanUpgrade(SPARKY);
}

std::string ModFtueShipUpgrade::Ship() { return ControllerModularFTUE::_pInstance()->_pCoreFtueShip(); }

ModFtueShipUpgrade::ModFtueShipUpgrade() : UpgradeModule(eModule::MODFTUE_SHIP_UPGRADE, {eModule::MODFTUE_UPGRADE}) {
    // This can follow straight upon the crew lesson, so it waits until that upgrade's screen has
    // closed and nobody speaks.
    Add({Once([] { return IsSilent() && !IsUp<ScreenLayerUpgrade>(); },
              [] {
                  HoldCards(true);
                  Say({"FTUE_MSG_20BR_NEW"}, eCharacterPosition::UNDER_CARDS);
              }),
         [this] {
             const auto& loadout = ScreenLoadoutSelect::_pInstance();
             PointOn(loadout, loadout->_pShipLoadoutSelectTab()->_pTransCenter());
             return IsSilent() && _isOnShipTab && !loadout->_pIsAssigning();
         },
         Once(&Always, &CloseFinger), Wait(0.8f)});
    AddUpgrade(&Ship);
    // The jump lands here while the upgrade screen may still be up; the closing words wait until
    // the cards can be seen again.
    Add({Once([] { return IsUp<ScreenLoadoutSelect>() && !IsUp<ScreenLayerUpgrade>(); },
              [] { Say({"FTUE_MSG_21BR"}, eCharacterPosition::TOP); }),
         &IsSilent});
}

void ModFtueShipUpgrade::OnStart() {
    UpgradeModule::OnStart();
    const auto& loadout = ScreenLoadoutSelect::_pInstance();
    _isOnShipTab = bool(loadout->FindLoadoutCard(Ship()));  // he may have opened it already
    loadout->_pOnShipTabClicked.Add(this, &ModFtueShipUpgrade::OnShipTabClicked);
}
void ModFtueShipUpgrade::OnExit() {
    UpgradeModule::OnExit();
    ScreenLoadoutSelect::_pInstance()->_pOnShipTabClicked.Remove(this, &ModFtueShipUpgrade::OnShipTabClicked);
}

bool ModFtueShipUpgrade::CheckTrigger() {
    return IsUp<ScreenLoadoutSelect>() && !IsUp<ScreenLayerLoadoutObjectInfo>() && _pHasPreReqs() && CanUpgrade(Ship());
}

// ---- to sea ----

ModFtuePlayBR::ModFtuePlayBR() : FrontEndModule(eModule::MODFTUE_PLAY_BR, {eModule::MODFTUE_SHIP_UPGRADE}) {
    // Here the button is pressed for the player, not pointed at. The next step then holds the
    // lesson open until the port is no longer on top.
    _steps = {Once(&IsSilent, [] { ScreenPlayerHome::_pInstance()->TapBRButton(); }),
              [] { return !IsOnTop(ScreenPlayerHome::_pInstance()); }};
}

bool ModFtuePlayBR::CheckTrigger() { return IsOnTop(ScreenPlayerHome::_pInstance()); }
