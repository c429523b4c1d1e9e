// Where players put together what they sail with: a ship and two hands, in three sets to change between.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"
#include "ui/frontend/ScreenLoadoutSelect_CardCarousel.h"
#include "ui/frontend/ScreenLoadoutSelect_LoadoutTab.h"

// A card opens with all about it. From there a ship is taken at once; for somebody of the crew the cards make way, and
// the player drags his card to one of the two places, or taps one.
class ScreenLoadoutSelect : public ScreenBaseProject<ScreenLoadoutSelect> {
    DESCRIBED(ScreenLoadoutSelect)
public:
    using Card = ScreenLoadoutSelect_Card;

    Event<> _pOnShipTabClicked;

    const Ref<ScreenLoadoutSelect_CardCarousel>& _pCarousel() const { return _cardCarousel; }
    const Ref<ScreenLoadoutSelect_LoadoutTab>& _pShipLoadoutSelectTab() const { return _loadoutTab_Ship; }
    const Ref<ScreenLoadoutSelect_LoadoutTab>& _pCrewLoadoutSelectTab() const { return _loadoutTab_Crew1; }
    Ref<Card> FindLoadoutCard(const std::string& id) const { return _cardCarousel->FindLoadoutCard(id); }

    bool _pIsAssigning() const { return _isAssigning; }
    void StartAssigning(const Ref<LoadoutObject>& obj);
    void EndAssigning();
    // Into the present set, which is saved. Somebody who stood at the other place leaves that.
    static void AssignToSlot(eLoadOutObject slot, const std::string& id);

    void OnLoadoutTabClicked_Crew1() { OnLoadoutTabClicked(eLoadOutObject::CREW_1); }
    void OnLoadoutTabClicked_Crew2() { OnLoadoutTabClicked(eLoadOutObject::CREW_2); }
    void OnLoadoutTabClicked_Ship();
    void OnCardClicked(const Ref<Card>& card);
    void OnPresetButtonClicked(int index);
    void OnBtnSortMode();

    void UpdateStats();
    void SetActiveTab(eCrewOrShip kind);
    void SetActivePresetButton(int index);
    void GoBack() override;
    void OnQuit() override { TakeFullLoadout(); }

protected:
    void OnRegisterScreen() override;
    void OnShowScreen() override;
    void OnExitScreen() override;
    bool _pShowLayerFrontEndCommon() const override { return true; }
    void ConfigureLayerFrontEndCommon() override;

private:
    using eSortMode = ScreenLoadoutSelect_CardCarousel::eSortMode;

    std::array<Ref<ScreenLoadoutSelect_LoadoutTab>, 3> Tabs() const {
        return {_loadoutTab_Ship, _loadoutTab_Crew1, _loadoutTab_Crew2};
    }
    void OnLoadoutTabClicked(eLoadOutObject slot);
    void OnLoadoutObjectChanged(eLoadOutObject) { UpdateStats(); }
    void OnLevelValueChanged(std::string, int) { UpdateStats(); }
    void ShowAssignableCard();
    void ShowSortMode();
    void RememberFullLoadout();
    void TakeFullLoadout();
    bool IsLeaving() const;

    // Authored.
    Ref<ScreenLoadoutSelect_LoadoutTab> _loadoutTab_Crew1, _loadoutTab_Crew2, _loadoutTab_Ship;
    Ref<Label> _txtStat_Speed, _txtStat_Damage, _txtStat_Health;
    Ref<ScreenLoadoutSelect_CardCarousel> _cardCarousel;
    std::vector<Ref<SceneObject>> _presetButtonSelectedIndicators;
    Ref<Label> _txtSortMode;
    Ref<SceneObject> _goAssignableCardContainer;
    Ref<Card> _assignableCard;
    Ref<Transform> _assignableCardArrow;
    Ref<Transform> _transAssignableCardStartPos_Crew, _transAssignableCardStartPos_Ship;

    bool _isAssigning = false;
    int _lastValidLoadout = 0;                    // the set that was complete last
    std::array<std::string, 2> _lastValidCrew{};  // who was in it
    BooleanStateRequests::Context _assigningMode{"assigningMode"};
};
