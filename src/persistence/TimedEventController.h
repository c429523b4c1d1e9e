// Countdowns that go on while the game is closed, reckoned by the time of the internet.
#pragma once

#include <vector>

#include "persistence/SaveDataFacade.h"
#include "runtime/core/Component.h"

namespace TovakEngine {

// Whoever owns a countdown, which is known by that id.
class ITimedEvent {
public:
    virtual ~ITimedEvent() = default;
    virtual std::string _pTimedEventId() const = 0;
    virtual void StartTimedEvent() = 0;
    virtual void RegisterTimedEvent() = 0;
    virtual void UnRegisterTimedEvent() = 0;
};

class TimedEventSystem {
public:
    struct EventItem {
        std::string _id;
        DateTime _expiryDate;  // to the second
        bool _hasExpired = false, _isActive = false;
        Callback<void()> _onComplete;  // not saved: without one an event waits at its end until its owner registers
        bool _isTelling = false;
    };

    EventItem* Find(const std::string& id);
    EventItem& Ensure(const std::string& id);
    void Update(DateTime now);
    // Whoever registers again while he is told waits for the next end.
    void Tell(const std::string& id, Callback<void()> onComplete);

    std::string ToJson() const;
    void ReadJson(const std::string& text);

    std::vector<EventItem> _eventItems;
    Event<std::string> _OnAnyEventStart, _OnAnyEventEnd;  // with the id
};

class TimedEventController : public Component {
    DESCRIBED(TimedEventController)
public:
    static TimedEventSystem& _pEventSystem();

    static void StartEvent(const ITimedEvent& timedEvent, float duration);  // seconds; nothing when it runs already
    static void AddToEventTime(const ITimedEvent& timedEvent, float additionalTime);  // or starts it
    static void DeductFromEventTime(const ITimedEvent& timedEvent, float deductedTime);
    static void ForceEventFinished(const ITimedEvent& timedEvent, bool invokeComplete);
    static bool IsEventActive(const ITimedEvent& timedEvent);
    static TimeSpan GetRemaingEventTime(const ITimedEvent& timedEvent);
    static std::string GetRemainingTimeFormatted(const ITimedEvent& timedEvent);
    static std::string TimeSpanToFormattedStringStrippedMinimised(TimeSpan timeSpan);  // "1d 2h", "3m 5s"
    // Called once it is over, at once if it is.
    static void RegisterTimedEvent(const ITimedEvent& timedEvent, const Callback<void()>& onComplete);
    static void UnRegisterTimedEvent(const ITimedEvent& timedEvent);
    static std::vector<TimedEventSystem::EventItem> GetAllActiveEvents();

    // For tools: how many there are, and each in turn; beyond the last one no id and the first moment of all.
    struct Stats {
        int items, active, expired;
    };
    static Stats EditorGetStats();
    static std::string EditorGetEventIdByIndex(int index);
    static DateTime EditorGetEventExpiryByIndex(int index);

    void OnCreation() override;
    void EachFrame() override;

private:
    static void EnsureInstance();
    static SaveDataFacade::Group SaveGroup();
    static void Save();
    static void Load();

    static inline Ref<TimedEventController> _instance;
};

}  // namespace TovakEngine
