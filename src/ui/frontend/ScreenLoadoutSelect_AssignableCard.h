// The card that waits to be dragged to its place.
#pragma once

#include "ui/frontend/ScreenLoadoutSelect_Card.h"
#include "ui/frontend/ScreenLoadoutSelect_LoadoutTab.h"

class ScreenLoadoutSelect_AssignableCard : public Component {
    DESCRIBED(ScreenLoadoutSelect_AssignableCard)
public:
    using LoadoutTab = ScreenLoadoutSelect_LoadoutTab;

    void SetStartingPos(Vec2 pos) { _startingPos = pos; }  // where it rests, seen from its parent
    void AssignCardToHoveredTab();

    void OnActivation() override;
    void OnDeactivation() override;
    void OnPointerDown(const PointerData& pointer) override;
    void OnDrag(const PointerData& pointer) override;
    void OnPointerUp(const PointerData& pointer) override;

private:
    void HoverOver(const Ref<LoadoutTab>& tab);

    Ref<ScreenLoadoutSelect_Card> _card;  // authored
    Ref<Image> _imgDragArrow;             // authored: shows the way up
    float _scaleAtRest = 1;               // authored
    float _scaleWhileDragged = 1;         // authored: a large card would hide the tabs

    Ref<LoadoutTab> _hoveredTab;
    Vec2 _startingPos;
};
