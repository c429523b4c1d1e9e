// A row of cards to scroll through: all ships, or the whole crew there is.
#pragma once

#include "runtime/interface/CanvasGroup.h"
#include "runtime/interface/ScrollView.h"
#include "ui/frontend/ScreenLoadoutSelect_Card.h"

enum class eCrewOrShip;
enum class eLoadOutObject;

class ScreenLoadoutSelect_CardCarousel : public Component {
    DESCRIBED(ScreenLoadoutSelect_CardCarousel)
public:
    using Card = ScreenLoadoutSelect_Card;
    using Action = Card::Action;
    enum class eSortMode { RARITY = 0, LEVEL = 1, ALPHABETICAL = 2, NUM_SORT_MODES = 3 };

    static constexpr float PADDING = 90, SPACING = 55;
    static constexpr float SHOW_HIDE_ANIM_STAGGER = 0.02f;  // seconds from card to card
    static constexpr int CARDS_MADE_AHEAD = 20;

    void Initialize();
    void Populate(eCrewOrShip kind);  // in the present order, from the first card on
    void ScrollTo(const Ref<Card>& card);
    void Sort(eSortMode mode, bool doAnimate);
    eSortMode _pCurrSortMode() const { return _currSortMode; }

    // The callback runs when the last card has arrived or gone; never without cards.
    void SetAllCardsShowing(bool showing, bool doAnimate, float delay = 0, const Action& onComplete = nullptr);
    void ShowAllCards(bool doAnimate, float delay = 0, const Action& onComplete = nullptr) {
        SetAllCardsShowing(true, doAnimate, delay, onComplete);
    }
    void HideAllCards(bool doAnimate, float delay = 0, const Action& onComplete = nullptr) {
        SetAllCardsShowing(false, doAnimate, delay, onComplete);
    }
    void AnimateSwitchOutDeck(eCrewOrShip kind);

    Ref<Card> FindLoadoutCard(const std::string& id) const;
    Ref<Card> AllocateCard();
    void ReturnCard(const Ref<Card>& card);
    void ReturnAllCards();
    void UpdateCardsSelectedStates();

    // Whether a finger can scroll it.
    void EnableCarousel() { SetScrolls(true); }
    void DisableCarousel() { SetScrolls(false); }

    static float CalculateCarouselWidth(int numCards);
    static float CalculateLocalCardXPos(int index);  // of its middle

    void OnActivation() override;
    void OnDeactivation() override;

private:
    void SetScrolls(bool on);
    void OnLoadoutObjectChanged(eLoadOutObject) { UpdateCardsSelectedStates(); }
    void OnInfoClosed();

    // Authored.
    Ref<Card> _cardTemplate;
    Ref<RectangleTransform> _cardsContainer;
    Ref<ScrollView> _scrollRect;
    Ref<CanvasGroup> _scrollbarCanvasGroup, _btnSortCanvasGroup;

    std::vector<Ref<Card>> _cardsInUse;  // as they are shown
    std::vector<Ref<Card>> _cardsPool;
    eSortMode _currSortMode = eSortMode::RARITY;
};
DESCRIBE_ENUM(ScreenLoadoutSelect_CardCarousel::eSortMode, RARITY, LEVEL, ALPHABETICAL, NUM_SORT_MODES)
