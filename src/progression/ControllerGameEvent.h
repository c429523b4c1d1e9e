// Which event this week has, by the device's calendar.
#pragma once

#include "engine/core/ControllerBase.h"
#include "engine/core/InitialisationObject.h"
#include "progression/EventData.h"
#include "runtime/core/Event.h"

class Arena;
class TextResource;

// Every other week is for free sailing, unless that is always on.
class ControllerGameEvent : public ControllerBase<ControllerGameEvent, InitialisationObject> {
    DESCRIBED(ControllerGameEvent)
public:
    const EventData& _pCurrentEventData() const { return _currentEventData; }
    void _pCurrentEventData(const EventData& event) { _currentEventData = event; }
    Ref<Arena> _pCurrentEventArena() const;  // none before start-up
    TimeSpan _pTimeToExpiry() const;         // never negative
    bool _pIsFreeSailWeek() const { return _currentEventIndex % 2 == 0; }
    bool _pIsFreeSailEvent() const;  // the week has no event but free sailing
    Event<> _pOnEventUpdated;

    void GetEventData();  // reads the events again
    void OnEventDownloadFailed() { GetEventData(); }

    void EachFrame() override;

    bool _pDebugEvent = false;  // the event is on offer in any week

protected:
    void startInitialising() override;

private:
    void OnEventsLoaded(TextResource* resource);
    void ChooseEventOfWeek();
    int CalculateEventIndex() const;

    // authored
    bool _doCheck = true;
    bool _localEvents = true;  // the resource has a list of events to rotate, else one event with its own end
    EventData _freeSailData;

    EventData _currentEventData;
    std::vector<EventData> _events;
    int _currentEventIndex = 0;
    DateTime _nextExpirary;  // local
    float _checkTime = 0;    // seconds since the last check
};
