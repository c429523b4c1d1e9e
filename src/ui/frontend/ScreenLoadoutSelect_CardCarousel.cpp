/*
 * Lays out a scrollable row of cards, one for each loadout object of a kind, and reuses the cards
 * through a pool. Populate gives back the old cards, deals new ones and leaves their placing to
 * Sort. The order of _cardsInUse is the order of the row: positions, scrolling and the stagger of
 * the animations come from a card's index in it. Which cards are marked as selected is asked of
 * ControllerLoadout again at each change.
 */
#include "ui/frontend/ScreenLoadoutSelect_CardCarousel.h"

#include <span>

#include "presentation/localisation/LocalisationFacade.h"
#include "progression/ControllerLoadout.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/GameData.h"
#include "runtime/animation/Tween.h"
#include "runtime/core/Random.h"
#include "ui/frontend/ScreenLayerLoadoutObjectInfo.h"

DESCRIBE(ScreenLoadoutSelect_CardCarousel, Component, _cardTemplate, _cardsContainer, _scrollRect,
         _scrollbarCanvasGroup, _btnSortCanvasGroup)

using Card = ScreenLoadoutSelect_Card;
using eSortMode = ScreenLoadoutSelect_CardCarousel::eSortMode;

void ScreenLoadoutSelect_CardCarousel::OnActivation() {
    ControllerLoadout::_OnPresetLoaded.Add(this, &ScreenLoadoutSelect_CardCarousel::UpdateCardsSelectedStates);
    ControllerLoadout::_OnLoadoutObjectChanged.Add(this, &ScreenLoadoutSelect_CardCarousel::OnLoadoutObjectChanged);
    if (const auto& info = ScreenLayerLoadoutObjectInfo::_pInstance())
        info->_pOnExitScreen.AddOnce({this, &ScreenLoadoutSelect_CardCarousel::OnInfoClosed});
}

void ScreenLoadoutSelect_CardCarousel::OnDeactivation() {
    ControllerLoadout::_OnPresetLoaded.Remove(this, &ScreenLoadoutSelect_CardCarousel::UpdateCardsSelectedStates);
    ControllerLoadout::_OnLoadoutObjectChanged.Remove(this, &ScreenLoadoutSelect_CardCarousel::OnLoadoutObjectChanged);
    if (const auto& info = ScreenLayerLoadoutObjectInfo::_pInstance())
        info->_pOnExitScreen.Remove(this, &ScreenLoadoutSelect_CardCarousel::OnInfoClosed);
}

// Its ship or hand may have been upgraded there.
void ScreenLoadoutSelect_CardCarousel::OnInfoClosed() {
    for (const Ref<Card>& card : _cardsInUse) card->UpdateLevelAndShards();
}

// ---- pool ----

void ScreenLoadoutSelect_CardCarousel::Initialize() {
    _cardTemplate->Object().SetActive(false);
    // Tops the pool up, so a second call with a full pool adds nothing; cards in use are not
    // counted.
    while (int(_cardsPool.size()) < CARDS_MADE_AHEAD)
        _cardsPool.push_back(Clone(_cardTemplate, &_cardsContainer->Object()));
}

// Takes the card that has waited longest, or clones one when the pool is empty. A reused card
// still has its former object, so the caller must set one before the row is sorted or searched.
Ref<Card> ScreenLoadoutSelect_CardCarousel::AllocateCard() {
    Ref<Card> card;
    if (_cardsPool.empty()) card = Clone(_cardTemplate, &_cardsContainer->Object());
    else {
        card = _cardsPool.front();
        _cardsPool.erase(_cardsPool.begin());
    }
    card->Object().SetActive(true);
    _cardsInUse.push_back(card);
    return card;
}

void ScreenLoadoutSelect_CardCarousel::ReturnCard(const Ref<Card>& card) {
    const Ref<Card> returned = card;  // the caller's reference may stand in the list
    returned->Object().SetActive(false);
    std::erase(_cardsInUse, returned);
    // A card returned twice must not stand in the pool twice, or two places in the row would get
    // the same card.
    if (std::ranges::find(_cardsPool, returned) == _cardsPool.end()) _cardsPool.push_back(returned);
}

void ScreenLoadoutSelect_CardCarousel::ReturnAllCards() {
    while (!_cardsInUse.empty()) ReturnCard(_cardsInUse.back());
}

Ref<Card> ScreenLoadoutSelect_CardCarousel::FindLoadoutCard(const std::string& id) const {
    const auto found = std::ranges::find(_cardsInUse, id,
                                         [](const Ref<Card>& card) { return card->_pLoadoutObject()->_pInternalId(); });
    return found == _cardsInUse.end() ? nullptr : *found;
}

// ---- row ----

float ScreenLoadoutSelect_CardCarousel::CalculateCarouselWidth(int numCards) {
    // For 3 cards 300 wide: 2 * 55 + 2 * 90 + 3 * 300 = 1190.
    return float(numCards - 1) * SPACING + 2 * PADDING + float(numCards) * Card::_pWidth();
}
float ScreenLoadoutSelect_CardCarousel::CalculateLocalCardXPos(int index) {
    // With cards 300 wide, index 2 gives 2 * 55 + 90 + 2.5 * 300 = 950; half a card and the
    // padding after it reach 1190, the end of a row of three.
    return float(index) * SPACING + PADDING + (float(index) + 0.5f) * Card::_pWidth();
}

void ScreenLoadoutSelect_CardCarousel::Populate(eCrewOrShip kind) {
    ReturnAllCards();
    const GameData& gameData = *GameData::_pInstance();
    for (const Ref<LoadoutObject>& object : gameData._pLoadoutObjects())
        if (object->_pCrewOrShip() == kind) AllocateCard()->SetLoadoutObject(object);
    UpdateCardsSelectedStates();
    // Has to follow the dealing: it counts the cards in use, and their width is 0 until one has
    // been active.
    _cardsContainer->SetLength(0, CalculateCarouselWidth(int(_cardsInUse.size())));
    _scrollRect->SetNormalised(0, 0);
    Sort(_currSortMode, false);
}

void ScreenLoadoutSelect_CardCarousel::ScrollTo(const Ref<Card>& card) {
    const auto index = std::ranges::find(_cardsInUse, card) - _cardsInUse.begin();
    // Brings the card to where the first one stands in an unscrolled row. With cards 300 wide,
    // index 2 lies 2 * 355 = 710 further on; if the container is 2000 wider than the window, that
    // is 710 / 2000 = 0.355 of the way. The card must be in the row.
    const float before = CalculateLocalCardXPos(int(index)) - CalculateLocalCardXPos(0);
    const auto* const window = _scrollRect->Object().Get<RectangleTransform>();
    _scrollRect->SetNormalised(0, before / (_cardsContainer->GetRect().width - window->GetRect().width));
}

void ScreenLoadoutSelect_CardCarousel::UpdateCardsSelectedStates() {
    for (const Ref<Card>& card : _cardsInUse)
        card->_pIsSelected(ControllerLoadout::IsObjectWithInternalIdInLoadout(card->_pLoadoutObject()->_pInternalId()));
}

// Higher rarity and level come first, names run upwards. Equal objects give false both ways, as
// the sort requires of its comparison.
static bool ComesFirst(eSortMode mode, const LoadoutObject& a, const LoadoutObject& b) {
    const auto level = [](const LoadoutObject& object) {
        return ControllerPlayerProfile::_pInstance()->GetLoadoutObjectLevel(object._pInternalId());
    };
    switch (mode) {
        case eSortMode::RARITY: return a._pRarity() > b._pRarity();
        case eSortMode::LEVEL: return level(a) > level(b);
        case eSortMode::ALPHABETICAL:
            return LocalisationFacade::Instance().CompareNames(a._pDisplayNameLocalised(), b._pDisplayNameLocalised()) <
                   0;
        default: return false;
    }
}

void ScreenLoadoutSelect_CardCarousel::Sort(eSortMode mode, bool doAnimate) {
    _currSortMode = mode;
    // Being stable, it leaves ties as they stood: sorted by rarity and then by level, cards of one
    // level are still in order of rarity.
    std::ranges::stable_sort(_cardsInUse, [mode](const Ref<Card>& a, const Ref<Card>& b) {
        return ComesFirst(mode, *a->_pLoadoutObject(), *b->_pLoadoutObject());
    });
    for (size_t i = 0; i < _cardsInUse.size(); ++i) {
        SceneObject& card = _cardsInUse[i]->Object();
        const float x = CalculateLocalCardXPos(int(i));
        // An earlier move still under way would otherwise go on pulling the card to its old place.
        Tweens::Stop(&card);
        if (doAnimate) Tweens::MoveLocalX(card, x, 0.5f).Delay(LooksRandom::Float(0, 0.2f)).Ease(Ease::InOutSine);
        else card.transform().SetLocalPosition({x, 0, 0});
    }
}

// ---- coming and going ----

static void FadeTo(const Ref<CanvasGroup>& group, float alpha, bool doAnimate, float delay) {
    Tweens::Stop(group.Get());
    // Without animation a delay still needs a tween, one of no length, so that the jump waits its
    // turn.
    if (doAnimate || delay > 0) Tweens::Fade(group, alpha, doAnimate ? 0.25f : 0).Delay(delay);
    else group->SetAlpha(alpha);
}

void ScreenLoadoutSelect_CardCarousel::SetAllCardsShowing(bool showing, bool doAnimate, float delay,
                                                          const Action& onComplete) {
    for (const Ref<CanvasGroup>& group : {_scrollbarCanvasGroup, _btnSortCanvasGroup})
        FadeTo(group, showing ? 1 : 0, doAnimate, delay);
    _btnSortCanvasGroup->SetInteractable(showing);
    const std::vector<Ref<Card>> cards = _cardsInUse;  // the callback may deal others
    // Card 10 starts 10 * 0.02 = 0.2 seconds after the first. The last one starts latest, so it
    // alone carries the callback.
    for (size_t i = 0; i < cards.size(); ++i)
        cards[i]->SetShowing(showing, doAnimate, delay + float(i) * SHOW_HIDE_ANIM_STAGGER,
                             i + 1 == cards.size() ? onComplete : nullptr);
}

void ScreenLoadoutSelect_CardCarousel::AnimateSwitchOutDeck(eCrewOrShip kind) {
    // The new cards are dealt once the old ones are gone, then hidden at once, so that showing
    // them has a hidden position to start from.
    HideAllCards(true, 0, [this, kind] {
        Populate(kind);
        HideAllCards(false);
        ShowAllCards(true);
    });
}

void ScreenLoadoutSelect_CardCarousel::SetScrolls(bool on) {
    _scrollRect->SetDirections(on, false);
    if (auto* bar = _scrollbarCanvasGroup->Object().GetBelow<ScrollBar>(true)) bar->SetInteractable(on);
}
