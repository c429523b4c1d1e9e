/*
 * Shows the rules, arena, time left and prize card of an event, and starts a battle from it.
 * SetEventData fills in rules and arena and keeps the data; UpdateCardToUnlock needs the arena id
 * from it when the screen is shown. Tick rewrites the time left, and an update of the event
 * refreshes the whole screen. OnBtnPlay hands over to StartEvent, which sets the rules before
 * setting sail.
 */
#include "ui/frontend/ScreenLayerGameEventInfo.h"

#include "engine/core/ViewExtensions.h"
#include "match/ControllerGameRules.h"
#include "presentation/localisation/LocalisationHelper.h"
#include "progression/Arena.h"
#include "progression/ControllerGameEvent.h"
#include "progression/GameData.h"
#include "runtime/core/Time.h"
#include "runtime/interface/LayoutGroup.h"
#include "ui/frontend/ScreenMpFrontEnd.h"
#include "ui/frontend/ScreenPlayerHome.h"

DESCRIBE(ScreenLayerGameEventInfo, ScreenBaseProject<ScreenLayerGameEventInfo>, _imgRulesIcon, _imgIllustration,
         _txtRulesName, _txtRulesDesc, _txtArenaName, _imgArenaNameBg, _txtTimeRemaining, _goCardUnlock,
         _imgCardToUnlock, _imgCardFrame, _imgCardBack, _txtCardName, OnBtnPlay)

void ScreenLayerGameEventInfo::SetEventData(const EventData& eventData) {
    _eventData = eventData;
    // An empty rules id counts as no event: the flow ends before a widget is touched.
    if (eventData._gameRulesId.empty()) {
        Log::Warning("ScreenLayerEventInfo - no event data...");
        return EndFlow();
    }
    const auto& arenas = GameData::_pInstance()->_pArenaData();
    const Ref<Arena> arena = arenas ? arenas->GetArena(eventData._arenaId) : nullptr;
    // Without an arena the name is left blank, and the rules are still shown.
    Extensions::SetTextIfChanged(*_txtArenaName, arena ? arena->_pNameLocalised() : "");
    const auto& rules = ControllerGameRules::_pInstance()->GetRules(eventData._gameRulesId);
    _imgArenaNameBg->SetColour(rules._uiColor);
    _imgRulesIcon->SetSprite(rules._icon);
    _imgIllustration->SetSprite(rules._illustration);
    _txtRulesName->SetText(Localise(rules._locIdName));
    _txtRulesDesc->SetText(Localise(rules._locIdDesc));
}

void ScreenLayerGameEventInfo::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    _updateTimeRemainingTimer = 0;
    WriteTimeRemaining();
    UpdateCardToUnlock();
    if (const auto& event = ControllerGameEvent::_pInstance())
        event->_pOnEventUpdated.AddOnce({this, &ScreenLayerGameEventInfo::OnEventUpdated});
}

void ScreenLayerGameEventInfo::OnExitScreen() {
    // Takes the handler off if no update came, so that a later one doesn't write into a closed
    // screen.
    if (const auto& event = ControllerGameEvent::_pInstance())
        event->_pOnEventUpdated.Remove(this, &ScreenLayerGameEventInfo::OnEventUpdated);
    ScreenBaseProject::OnExitScreen();
}

// The week has ended while somebody reads: its button leads into the new event.
void ScreenLayerGameEventInfo::OnEventUpdated() {
    // Comes first, as UpdateCardToUnlock looks the card up by the arena id stored here.
    SetEventData(ControllerGameEvent::_pInstance()->_pCurrentEventData());
    WriteTimeRemaining();
    UpdateCardToUnlock();
}

void ScreenLayerGameEventInfo::Tick() {
    ScreenBaseProject::Tick();
    _updateTimeRemainingTimer += Time::Delta();
    // With frames of 0.4 seconds the sum goes 0.4, 0.8, 1.2, so the third frame writes the time.
    // The surplus of 0.2 is dropped, which only delays the text a little, as the time left is read
    // afresh.
    if (_updateTimeRemainingTimer <= UPDATE_TIME_REMAINING_INTERVAL_SECONDS) return;
    _updateTimeRemainingTimer = 0;
    WriteTimeRemaining();
}

void ScreenLayerGameEventInfo::WriteTimeRemaining() {
    const auto& event = ControllerGameEvent::_pInstance();
    const TimeSpan left = event ? event->_pTimeToExpiry() : TimeSpan();
    _txtTimeRemaining->SetText(LocalisationHelper::ToStringDHMS(left, true, false, false, true, true, true, true));
    // The new text may need another width, so the parent arranges its children again.
    LayoutGroup::RebuildLayout(*_txtTimeRemaining->transform().Parent());
}

void ScreenLayerGameEventInfo::UpdateCardToUnlock() {
    const auto& event = ControllerGameEvent::_pInstance();
    const bool isFreeSail = event && event->_pIsFreeSailEvent();
    const GameData& data = *GameData::_pInstance();
    const Ref<Sprite> card = data.GetRewardCardForEvent(_eventData._arenaId);
    // Free sailing shows no card, even if the arena has one.
    const bool hasCard = card && !isFreeSail;
    _goCardUnlock->SetActive(hasCard);
    if (!hasCard) return;
    Extensions::SetSpriteIfChanged(*_imgCardToUnlock, card);
    // The next locked item of the arena supplies background, frame and name; the picture in front
    // is the card found above.
    const Ref<LoadoutObject> prize =
        data.GetLoadoutObjectDataByInternalId(data.GetNextLockedEventLoadoutObjForArena(_eventData._arenaId));
    _imgCardBack->SetTexture(prize->_pTextureCardBackground());
    _imgCardFrame->SetSprite(data.GetCardFrame(prize->_pRarity()));
    _txtCardName->SetText(prize->_pDisplayNameLocalised());
}

// ---- into the battle ----

void ScreenLayerGameEventInfo::OnBtnPlay() {
    // Drops taps while the screen is moving in or out, so a second tap during the exit doesn't set
    // sail again.
    if (_pIsTweening()) return;
    if (!ScreenMpFrontEnd::IsReadyToSail()) {
        PlayGuiSound(eGuiSounds::GUI_DECLINE);
        return;
    }
    StartEvent();
    if (const auto& home = ScreenPlayerHome::_pInstance()) home->RemoveBGMusicMultiplier();
}

void ScreenLayerGameEventInfo::StartEvent() {
    const Ref<ControllerGameRules> rules = ControllerGameRules::_pInstance();
    const auto& event = ControllerGameEvent::_pInstance();
    // Asks for the current event instead of using _eventData, so the battle gets the rules that
    // hold at the moment of the tap.
    if (event->_pIsFreeSailEvent()) rules->SetFreeSailRules();
    else rules->SetEventRules(event->_pCurrentEventData()._gameRulesId);
    // The screen stays open until SetSail calls back; the reference is tested then, before the
    // flow is ended.
    ScreenMpFrontEnd::SetSail([self = Ref(this)] {
        if (self) self->EndFlow();
    });
}
