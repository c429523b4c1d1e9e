/*
 * Shows the rules, the arena and the time left of the current event. RefreshButton() rewrites
 * everything on activation and whenever the event is updated, while EachFrame() renews only the
 * time. Both go through UpdateTimeRemaining(), which restarts the interval.
 */
#include "ui/frontend/UIButtonEvents.h"

#include "engine/core/ViewExtensions.h"
#include "match/ControllerGameRules.h"
#include "presentation/localisation/LocalisationHelper.h"
#include "presentation/screens/ScreenBase.h"
#include "progression/Arena.h"
#include "progression/ControllerGameEvent.h"
#include "runtime/core/Time.h"

DESCRIBE(UIButtonEvents, Component, _imgIcon, _txtTimeRemaining, _txtArenaName, _txtRulesName, _horizontalLayout)

void UIButtonEvents::OnCreation() {
    // Bound from creation to destruction rather than by activation, so an update also reaches the
    // button while it is inactive.
    if (const auto& event = ControllerGameEvent::_pInstance())
        event->_pOnEventUpdated.Add(this, &UIButtonEvents::RefreshButton);
}
void UIButtonEvents::OnDestruction() {
    if (const auto& event = ControllerGameEvent::_pInstance())
        event->_pOnEventUpdated.Remove(this, &UIButtonEvents::RefreshButton);
}

void UIButtonEvents::RefreshButton() {
    const auto& event = ControllerGameEvent::_pInstance();
    // Without an event controller the face keeps what it showed before.
    if (!event) return;
    const auto& rules = ControllerGameRules::_pInstance()->GetRules(event->_pCurrentEventData()._gameRulesId);
    if (_imgIcon) Extensions::SetSpriteIfChanged(*_imgIcon, rules._icon);
    Extensions::Write(_txtRulesName, ScreenBase::Localise(rules._locIdName));
    if (_txtArenaName) {
        const Ref<Arena> arena = event->_pCurrentEventArena();
        // With no arena the label is emptied, or the name from an earlier event would stay.
        Extensions::SetTextIfChanged(*_txtArenaName, arena ? arena->_pNameLocalised() : "");
    }
    UpdateTimeRemaining();
    // Comes last, since the layout has to be measured with the new texts in place.
    if (_horizontalLayout) LayoutGroup::RebuildLayout(*_horizontalLayout);
}

void UIButtonEvents::UpdateTimeRemaining() {
    _updateTimeRemainingTimer = 0;
    if (const auto& event = ControllerGameEvent::_pInstance(); event && _txtTimeRemaining)
        Extensions::SetTextIfChanged(
            *_txtTimeRemaining,
            LocalisationHelper::ToStringDHMS(event->_pTimeToExpiry(), true, false, false, true, true, true, true));
}

void UIButtonEvents::EachFrame() {
    _updateTimeRemainingTimer += Time::Delta();
    // The text is built about once a second instead of in each frame.
    if (_updateTimeRemainingTimer > UPDATE_TIME_REMAINING_INTERVAL_SECONDS) UpdateTimeRemaining();
}
