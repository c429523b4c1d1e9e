/*
 * Edits the loadout that ControllerLoadout holds; the screen itself keeps only its mode and the
 * last complete set to fall back on. A tapped card opens its info. StartAssigning swaps the
 * carousel for one waiting card, a tap or a drop on a tab sends it through AssignToSlot, which
 * saves, and EndAssigning brings the carousel back. Change events refresh the stats while the
 * screen is shown. GoBack and OnQuit put a complete set in place before the player moves on.
 */
#include "ui/frontend/ScreenLoadoutSelect.h"

#include "presentation/audio/SoundFacade.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/ControllerLoadout.h"
#include "progression/ControllerPlayerProfile.h"
#include "runtime/animation/Tween.h"
#include "tutorial/ControllerModularFTUE.h"
#include "ui/frontend/ScreenLayerFrontEndCommon.h"
#include "ui/frontend/ScreenLayerLoadoutObjectInfo.h"
#include "ui/frontend/ScreenLoadoutSelect_AssignableCard.h"

using enum eLoadOutObject;

DESCRIBE(ScreenLoadoutSelect, ScreenBaseProject<ScreenLoadoutSelect>, _loadoutTab_Crew1, _loadoutTab_Crew2,
         _loadoutTab_Ship, _txtStat_Speed, _txtStat_Damage, _txtStat_Health, _cardCarousel,
         _presetButtonSelectedIndicators, _txtSortMode, _goAssignableCardContainer, _assignableCard,
         _assignableCardArrow, _transAssignableCardStartPos_Crew, _transAssignableCardStartPos_Ship,
         OnLoadoutTabClicked_Crew1, OnLoadoutTabClicked_Crew2, OnLoadoutTabClicked_Ship, OnCardClicked,
         OnPresetButtonClicked, OnBtnSortMode)

// ---- coming and going ----

void ScreenLoadoutSelect::OnRegisterScreen() {
    ScreenBaseProject::OnRegisterScreen();
    _cardCarousel->Initialize();
}

// Of the language that texts are shown in; they have no alphabet to sort by.
static bool HasAlphabet() {
    // Only the language part counts, so a code such as "zh-TW" is compared as "zh".
    const std::string code = LocalisationFacade::Instance()._pCurrentCultureInfo().substr(0, 2);
    return code != "zh" && code != "ja" && code != "ko";
}

void ScreenLoadoutSelect::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    if (_isAssigning) EndAssigning();  // another screen came in between
    UpdateStats();
    SetActiveTab(eCrewOrShip::CREW);
    _cardCarousel->Populate(eCrewOrShip::CREW);
    _cardCarousel->HideAllCards(false);
    _cardCarousel->ShowAllCards(true, 0.4f);
    SetActivePresetButton(ControllerLoadout::_pLastAssignedSetIndex());
    LocalisationFacade::Log("Code: " + LocalisationFacade::Instance()._pCurrentCultureInfo().substr(0, 2));
    if (!HasAlphabet() && _cardCarousel->_pCurrSortMode() == eSortMode::ALPHABETICAL) OnBtnSortMode();
    ShowSortMode();
    _goAssignableCardContainer->SetActive(false);
    // Both subscriptions are undone in OnExitScreen; one added here needs its Remove there.
    ControllerLoadout::_OnLoadoutObjectChanged.AddOnce({this, &ScreenLoadoutSelect::OnLoadoutObjectChanged});
    ControllerPlayerProfile::_OnLevelValueChanged.AddOnce({this, &ScreenLoadoutSelect::OnLevelValueChanged});
    SoundFacade::PlayMusic("MUSIC_AMBIENCE_TAVERN_LOOP", 0.5f);
    _lastValidLoadout = 0, _lastValidCrew = {};  // they may be those of another player
    // Must follow the reset. If the present set has an empty place, the fallback stays at set 0
    // with no crew remembered.
    RememberFullLoadout();
}

void ScreenLoadoutSelect::OnExitScreen() {
    ScreenBaseProject::OnExitScreen();
    _cardCarousel->HideAllCards(true);
    ControllerLoadout::_OnLoadoutObjectChanged.Remove(this, &ScreenLoadoutSelect::OnLoadoutObjectChanged);
    ControllerPlayerProfile::_OnLevelValueChanged.Remove(this, &ScreenLoadoutSelect::OnLevelValueChanged);
}

static bool IsTeachingUpgrades() {
    const auto& tutorial = ControllerModularFTUE::_pInstance();
    return tutorial && tutorial->_pCurrentFtue() == ControllerModularFTUE::eModularFtueIds::MODFTUE_UPGRADE;
}

void ScreenLoadoutSelect::ConfigureLayerFrontEndCommon() {
    // The bar's back action is bound to this screen's GoBack, so it too ends assigning first and
    // fills empty places.
    if (const auto& bar = ScreenLayerFrontEndCommon::_pInstance())
        bar->Configure(!IsTeachingUpgrades(), false, false, false, {this, &ScreenLoadoutSelect::GoBack}, false);
}

void ScreenLoadoutSelect::RememberFullLoadout() {
    // An incomplete set never overwrites the record, so the last complete one survives while
    // places are being emptied.
    if (!ControllerLoadout::_pHasFullLoadout()) return;
    _lastValidLoadout = ControllerLoadout::_pLastAssignedSetIndex();
    // The ids are copied, because the saved set itself can lose one of them later. The ship is not
    // remembered.
    _lastValidCrew = {ControllerLoadout::_pCrew1InternalId(), ControllerLoadout::_pCrew2InternalId()};
}

// Nobody leaves with an empty place. The last full set may have lost somebody since, who then comes back.
void ScreenLoadoutSelect::TakeFullLoadout() {
    if (ControllerLoadout::_pHasFullLoadout()) return;
    // First the saved set as it is; only if that is incomplete too are the remembered two put
    // back.
    ControllerLoadout::LoadSavedLoadout(_lastValidLoadout);
    // An empty first id means that no complete set has been seen during this show, so there is
    // nobody to put back.
    if (ControllerLoadout::_pHasFullLoadout() || _lastValidCrew[0].empty()) return;
    ControllerLoadout::SetLoadoutObjectInternalId(CREW_1, _lastValidCrew[0]);
    ControllerLoadout::SetLoadoutObjectInternalId(CREW_2, _lastValidCrew[1]);
    // Saved as well, or the gap would return the next time this set is loaded.
    ControllerLoadout::SaveCurrentToSlot(_lastValidLoadout, true);
}

void ScreenLoadoutSelect::GoBack() {
    // While a card waits for its place, going back only calls that off; the screen stays.
    if (_isAssigning) return EndAssigning();
    if (_pIsTweening()) return;  // it would stay, and mark another set than the one it took
    TakeFullLoadout();
    ScreenBaseProject::GoBack();
}

// ---- what is taken along ----

void ScreenLoadoutSelect::UpdateStats() {
    const auto show = [](const Ref<Label>& label, float stat) {
        label->SetText(LocalisationFacade::Instance().PrintWhole(stat));
    };
    show(_txtStat_Speed, ControllerLoadout::_pStatSpeed());
    show(_txtStat_Damage, ControllerLoadout::_pStatDamage());
    show(_txtStat_Health, ControllerLoadout::_pStatHealth());
}

// On the way back the port arrives before this screen leaves.
bool ScreenLoadoutSelect::IsLeaving() const {
    // While this screen is itself arriving it is the incoming one, so that does not count as
    // leaving. Having no flow does.
    const Ref<ScreenFlow>& flow = _pScreenFlow();
    return !flow || (flow->_pIsTransitioning() && flow->_pTransitionManager()._pScreenIn().Get() != this);
}

// An empty set would be taken along.
void ScreenLoadoutSelect::OnPresetButtonClicked(int index) {
    if (_pIsTweening() || IsLeaving()) return;
    ControllerLoadout::LoadSavedLoadout(index);
    SetActivePresetButton(index);
    // If the chosen set has a gap, the earlier record stays. With set 0 complete and set 2 lacking
    // somebody, choosing 2 and going back loads set 0 again.
    RememberFullLoadout();
}

void ScreenLoadoutSelect::SetActivePresetButton(int index) {
    // An index outside the list leaves no button marked.
    for (size_t i = 0; i < _presetButtonSelectedIndicators.size(); ++i)
        _presetButtonSelectedIndicators[i]->SetActive(int(i) == index);
}

void ScreenLoadoutSelect::AssignToSlot(eLoadOutObject slot, const std::string& id) {
    ControllerLoadout::SetLoadoutObjectInternalId(slot, id);
    // For SHIP this gives CREW_1, which does no harm, as the test below leaves ships out.
    const eLoadOutObject other = slot == CREW_1 ? CREW_2 : CREW_1;
    const Ref<LoadoutObject> neighbour = ControllerLoadout::GetLoadoutObjectData(other);
    // The same person cannot stand at both places. With A at CREW_1, putting A at CREW_2 empties
    // CREW_1, and the set is incomplete until somebody else is put there.
    if (slot != SHIP && neighbour && neighbour->_pInternalId() == id)
        ControllerLoadout::ClearLoadoutObjectByType(other);
    // Saved after the other place was cleared, so the stored set does not hold one person twice.
    ControllerLoadout::SaveCurrentToSlot(ControllerLoadout::_pLastAssignedSetIndex(), true);
}

// ---- tabs ----

void ScreenLoadoutSelect::SetActiveTab(eCrewOrShip kind) {
    // Compared by kind and not by slot, so both crew tabs are lit together.
    for (const auto& tab : Tabs()) tab->_pIsActive(Extensions::CrewOrShip(tab->_pLoadoutObjectType()) == kind);
}

void ScreenLoadoutSelect::OnLoadoutTabClicked(eLoadOutObject slot) {
    if (_pIsTweening()) return;
    if (_isAssigning) {
        // Whether the card suits the slot is not checked here; it rests on StartAssigning having
        // asked for the other tabs to be uninteractable.
        AssignToSlot(slot, _assignableCard->_pLoadoutObject()->_pInternalId());
        return EndAssigning();
    }
    const eCrewOrShip kind = Extensions::CrewOrShip(slot);
    _cardCarousel->AnimateSwitchOutDeck(kind);
    SetActiveTab(kind);
}

void ScreenLoadoutSelect::OnLoadoutTabClicked_Ship() {
    // Tested here as well, because OnLoadoutTabClicked returns without a word and the event would
    // go out for a tap that was ignored.
    if (_pIsTweening()) return;
    OnLoadoutTabClicked(SHIP);
    _pOnShipTabClicked();
}

// ---- cards ----

void ScreenLoadoutSelect::OnCardClicked(const Ref<Card>& card) {
    // A card that is not available shakes and opens nothing.
    if (!card->_pLoadoutObject()->GetIsObjectAvailable()) return card->DoDeclineAnim();
    const auto& info = ScreenLayerLoadoutObjectInfo::_pInstance();
    if (!info || info->_pIsShowing() || IsLeaving()) return;  // two fingers can tap two cards
    PlayGuiSound(eGuiSounds::GUI_FORWARD);
    info->SetUpForUse(card->_pLoadoutObject()->_pInternalId(), !IsTeachingUpgrades());
    ShowPopupOverlay(info);
}

void ScreenLoadoutSelect::OnBtnSortMode() {
    if (_pIsTweening()) return;
    const auto after = [this](int steps) {
        return eSortMode((int(_cardCarousel->_pCurrSortMode()) + steps) % int(eSortMode::NUM_SORT_MODES));
    };
    const eSortMode next = after(1);
    // Steps on by one mode and wraps round: with three modes, 2 would be followed by 0. Where the
    // language has no alphabet, ALPHABETICAL is passed over by going two steps.
    _cardCarousel->Sort(next == eSortMode::ALPHABETICAL && !HasAlphabet() ? after(2) : next, true);
    ShowSortMode();
}

void ScreenLoadoutSelect::ShowSortMode() {
    // The key is built from the name of the mode, so a new mode needs a text under this prefix.
    _txtSortMode->SetText(Localise("SCREEN_LOADOUT.SORT_MODE." + ToText(_cardCarousel->_pCurrSortMode())));
}

// ---- a place for somebody ----

void ScreenLoadoutSelect::StartAssigning(const Ref<LoadoutObject>& obj) {
    // From here on a tap on a tab assigns the card instead of changing the deck.
    _isAssigning = true;
    _assignableCard->SetLoadoutObject(obj);  // a tab may be tapped before it is seen
    for (const auto& tab : Tabs()) {
        const bool fits = Extensions::CrewOrShip(tab->_pLoadoutObjectType()) == obj->_pCrewOrShip();
        tab->_pIsGreyedOut(!fits);
        // The context and the 1 identify the request; EndAssigning must pass the same two to take
        // it back.
        tab->_pButtonInteractableStateRequests().AddStateRequest(&_assigningMode, 1, fits);
    }
    // The waiting card is handed over as the follow-up, so that it comes after the others have
    // made way.
    _cardCarousel->HideAllCards(true, 0, {this, &ScreenLoadoutSelect::ShowAssignableCard});
}

void ScreenLoadoutSelect::ShowAssignableCard() {
    const bool isShip = _assignableCard->_pLoadoutObject()->_pCrewOrShip() == eCrewOrShip::SHIP;
    const Vec3 place =
        (isShip ? _transAssignableCardStartPos_Ship : _transAssignableCardStartPos_Crew)->LocalPosition();
    // The arrow sits 370 above the card's place.
    _assignableCardArrow->SetLocalPosition(place + Vec3{0, 370, 0});
    SceneObject& card = _assignableCard->Object();
    // A tween left from the last drag would go on moving the card away from where it is put now.
    Tweens::Stop(&card);
    card.transform().SetLocalPosition(place - Vec3{0, 900, 0});
    // Gets the place itself and not the card's present position, which is 900 lower. A card let go
    // away from a fitting tab returns there.
    card.Get<ScreenLoadoutSelect_AssignableCard>()->SetStartingPos({place.x, place.y});
    _goAssignableCardContainer->SetActive(true);
    Tweens::MoveLocalY(card, 0, 0.2f).Ease(Ease::OutQuad);
}

void ScreenLoadoutSelect::EndAssigning() {
    _isAssigning = false;
    _cardCarousel->ShowAllCards(true);
    // Needed on each way out of assigning: a tap, a drop, going back, or a new show of the screen.
    _goAssignableCardContainer->SetActive(false);
    for (const auto& tab : Tabs()) {
        tab->_pIsGreyedOut(false);
        tab->_pButtonInteractableStateRequests().RemoveStateRequest(&_assigningMode, 1);
    }
    // Those who assign do so before they call this, so a set that has just been completed becomes
    // the new fallback.
    RememberFullLoadout();
}
