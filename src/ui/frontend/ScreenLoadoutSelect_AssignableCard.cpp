/*
 * Lets the player drag the waiting card onto a loadout tab. Each drag step moves the card and
 * records the fitting tab beneath it; letting go either assigns to that tab and ends the assigning
 * mode, or sends the card back to its starting position, which must have been set before.
 */
#include "ui/frontend/ScreenLoadoutSelect_AssignableCard.h"

#include "presentation/screens/ScreenHelper.h"
#include "progression/Moments.h"
#include "runtime/animation/Tween.h"
#include "ui/frontend/ScreenLoadoutSelect.h"

DESCRIBE(ScreenLoadoutSelect_AssignableCard, Component, _card, _imgDragArrow, _scaleAtRest, _scaleWhileDragged)

void ScreenLoadoutSelect_AssignableCard::OnActivation() {
    _imgDragArrow->Object().SetActive(true);
    // A drop on a tab does not scale the card back, so its size is put right here for the next
    // time.
    transform().SetLocalScale(Vec3::One() * _scaleAtRest);
}
void ScreenLoadoutSelect_AssignableCard::OnDeactivation() { HoverOver(nullptr); }  // it may be called off in mid-air

void ScreenLoadoutSelect_AssignableCard::OnPointerDown(const PointerData&) {
    _imgDragArrow->Object().SetActive(false);
    Tweens::Stop(&Object());  // it may still be on its way back
    Tweens::Scale(Object(), _scaleWhileDragged, 0.15f).Ease(Ease::OutQuad);
}

void ScreenLoadoutSelect_AssignableCard::OnDrag(const PointerData& pointer) {
    // The pointer moves in screen units; at a factor of 0.5, a delta of 10 moves the card by 5.
    const Vec2 by = pointer.delta * ScreenHelper::_pScreenSpace2UISpace();
    transform().SetLocalPosition(transform().LocalPosition() + Vec3{by.x, by.y, 0});
    // What counts is where the card is, not the finger.
    const auto tab = ScreenHelper::GetUIComponentUnderPoint<LoadoutTab>(Extensions::GetScreenSpacePos(transform()));
    const eCrewOrShip kind = _card->_pLoadoutObject()->_pCrewOrShip();
    // A tab of the other kind is treated as no tab, so a drop there sends the card back.
    HoverOver(tab && Extensions::CrewOrShip(tab->_pLoadoutObjectType()) == kind ? tab : nullptr);
}

void ScreenLoadoutSelect_AssignableCard::HoverOver(const Ref<LoadoutTab>& tab) {
    // Dragging calls this again and again; only a change of tab touches the highlights.
    if (tab == _hoveredTab) return;
    if (_hoveredTab) _hoveredTab->_pIsHovered(false);
    _hoveredTab = tab;
    if (_hoveredTab) _hoveredTab->_pIsHovered(true);
}

void ScreenLoadoutSelect_AssignableCard::OnPointerUp(const PointerData&) {
    _imgDragArrow->Object().SetActive(true);
    if (_hoveredTab) {
        // Reads _hoveredTab, so it has to come before the hover is cleared.
        AssignCardToHoveredTab();
        HoverOver(nullptr);
        ScreenLoadoutSelect::_pInstance()->EndAssigning();
        return;
    }
    Tweens::Stop(&Object());
    Tweens::Scale(Object(), _scaleAtRest, 0.2f).Ease(Ease::OutBack);
    Tweens::MoveLocal(Object(), {_startingPos.x, _startingPos.y, 0}, 0.2f).Ease(Ease::OutCirc);
}

void ScreenLoadoutSelect_AssignableCard::AssignCardToHoveredTab() {
    const eLoadOutObject slot = _hoveredTab->_pLoadoutObjectType();
    const std::string& id = _card->_pLoadoutObject()->_pInternalId();
    if (slot != eLoadOutObject::SHIP) Moments::_OnCrewMemberSet(slot == eLoadOutObject::CREW_1 ? 1 : 2, id);
    ScreenLoadoutSelect::AssignToSlot(slot, id);
}
