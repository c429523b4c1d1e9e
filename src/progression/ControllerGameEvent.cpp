#include "progression/ControllerGameEvent.h"

#include "engine/data/ExtensionsJson.h"
#include "online/config/RemoteConfigFacade.h"
#include "persistence/SaveDataFacade.h"
#include "progression/Arena.h"
#include "progression/GameData.h"
#include "progression/RunningMatch.h"
#include "runtime/core/Time.h"
#include "runtime/rooms/Rooms.h"

DESCRIBE(ControllerGameEvent, InitialisationObject, _doCheck, _localEvents, _freeSailData, _pDebugEvent)

namespace {

constexpr float CheckPeriod = 30;  // seconds

}  // namespace

// The events may come later, and so may the server's word on whether there are weeks of free sailing.
void ControllerGameEvent::startInitialising() {
    Object().KeepAcrossScenes();
    GetEventData();
    TovakEngine::BaaS::RemoteConfigFacade::OnConfigDataReady.Add(this, &ControllerGameEvent::GetEventData);
    _currentState = InitialisationState::FINISHED;
}

void ControllerGameEvent::GetEventData() {
    Resources::LoadAsync<TextResource>("defaultEvents", {this, &ControllerGameEvent::OnEventsLoaded});
}

void ControllerGameEvent::OnEventsLoaded(TextResource* resource) {
    const JsonNode::Ptr document = resource ? Extensions::LoadJson(resource->Text()) : nullptr;
    if (_localEvents) {
        _events.clear();
        if (const JsonNode::Ptr list = Extensions::TryGet(document, std::string("eventData")))
            for (const JsonNode::Ptr& event : list->Elements()) _events.push_back(EventDataHelper::FromJson(event));
        std::erase_if(_events, [](const EventData& event) { return event._gameRulesId.empty(); });  // nothing to play
        ChooseEventOfWeek();
    } else {
        _currentEventData = EventDataHelper::FromJson(document);
        _nextExpirary = _currentEventData._timeUntil;
    }
    TovakEngine::SaveDataFacade::SetDateTime("lastEventCheck", _nextExpirary);
    _pOnEventUpdated();
}

// The Saturday counts, whatever day it is: or the event would change while its time still runs.
int ControllerGameEvent::CalculateEventIndex() const {
    if (_events.empty()) return 0;
    const DateTime saturday = _nextExpirary - TimeSpan::FromDays(1);
    const int week = (saturday.DayOfYear() + 6) / 7;
    return (saturday.Year() * 52 + week) % int(_events.size());
}

bool ControllerGameEvent::_pIsFreeSailEvent() const {
    return _pIsFreeSailWeek() && !GameData::_pInstance()->_isFreeSailAlwaysOn;
}

void ControllerGameEvent::ChooseEventOfWeek() {
    const DateTime today = DateTime::Now().Date();
    _nextExpirary = today + TimeSpan::FromDays(7 - today.DayOfWeek());  // the coming Sunday
    _currentEventIndex = CalculateEventIndex();
    _currentEventData = _freeSailData;
    if (!_events.empty()) {
        const EventData& event = _events[size_t(_currentEventIndex)];
        if (!_pIsFreeSailEvent()) _currentEventData = event;
        else _currentEventData._arenaId = event._arenaId;
    }
}

Ref<Arena> ControllerGameEvent::_pCurrentEventArena() const {
    const auto& arenas = GameData::_pInstance()->_pArenaData();
    return _pIsFinished() && arenas ? arenas->GetArena(_currentEventData._arenaId) : nullptr;
}

// In UTC: clocks may be put forward or back until then.
TimeSpan ControllerGameEvent::_pTimeToExpiry() const {
    return std::max(_nextExpirary.ToUtc() - DateTime::UtcNow(), TimeSpan());
}

void ControllerGameEvent::EachFrame() {
    // Whoever is on his way to an event finds the one he has chosen. The room of the first battle stays open in port.
    const bool isOnHisWay = Rooms::IsConnected() && !Rooms::IsOffline();
    if (!_doCheck || RunningMatch::_pGamePlayActive() || isOnHisWay) return;
    _checkTime += Time::Delta();
    if (_checkTime < CheckPeriod) return;
    _checkTime = 0;
    const DateTime now = DateTime::Now();
    // No week is longer: the clock was put back.
    const bool isTooEarly = _localEvents && _nextExpirary - now > TimeSpan::FromDays(7);
    if (isTooEarly || now > _nextExpirary) GetEventData();
}
