/*
 * Runs named countdowns that go on by the clock while the game is closed, and tells their owners
 * when they end. The items live in one shared TimedEventSystem, which a single component updates
 * each frame and writes as JSON whenever save data is saved. Callbacks are not saved, so owners
 * have to register again after a start. An event that ran out meanwhile stays active until its
 * owner does so, and the next update then ends it.
 */
#include "persistence/TimedEventController.h"

#include "engine/core/CollectionExtensions.h"
#include "engine/data/ExtensionsJson.h"
#include "persistence/InternetTime.h"
#include "runtime/core/SceneObject.h"

namespace TovakEngine {

DESCRIBE(TimedEventController, Component)

namespace {

constexpr const char* SaveKey = "D";

DateTime Now() { return InternetTime::_pFallbackNow(); }

TimedEventSystem::EventItem ItemAt(int index) {
    const auto& items = TimedEventController::_pEventSystem()._eventItems;
    return index >= 0 && size_t(index) < items.size() ? items[size_t(index)] : TimedEventSystem::EventItem();
}

}  // namespace

// ---- the countdowns ----

TimedEventSystem::EventItem* TimedEventSystem::Find(const std::string& id) {
    const auto found = std::ranges::find(_eventItems, id, &EventItem::_id);
    return found == _eventItems.end() ? nullptr : &*found;
}
TimedEventSystem::EventItem& TimedEventSystem::Ensure(const std::string& id) {
    EventItem* const found = Find(id);
    // Adding can move the items in memory, so references and pointers from earlier calls must not
    // be used after this.
    return found ? *found : _eventItems.emplace_back(EventItem{id, {}, false, false, {}});
}

// Whoever is called may start further events.
void TimedEventSystem::Update(DateTime now) {
    // Goes by index because a callback may add items, which would invalidate iterators.
    for (size_t i = 0; i < _eventItems.size(); ++i) {
        EventItem& item = _eventItems[i];
        // Without a callback an event is not ended, however late it is, so that its end is not
        // lost before the owner registers.
        if (!item._onComplete || item._hasExpired || !item._isActive || now < item._expiryDate) continue;
        // Both flags change before anybody is told, since StartEvent ignores an active event and a
        // callback may want to start the same one again.
        item._hasExpired = true;
        item._isActive = false;
        // The id is copied because the item may have moved by the time _OnAnyEventEnd needs it.
        const std::string id = item._id;
        Tell(id, item._onComplete);
        _OnAnyEventEnd(id);
    }
}

// Takes the callback by value, so that it survives being replaced or unregistered while it runs.
// The item is looked up again afterwards, as the callback may have moved it.
void TimedEventSystem::Tell(const std::string& id, Callback<void()> onComplete) {
    Ensure(id)._isTelling = true;
    onComplete();
    Ensure(id)._isTelling = false;
}

std::string TimedEventSystem::ToJson() const {
    const auto list = std::make_shared<JsonNode>();
    list->MakeArray();
    for (const EventItem& item : _eventItems) {
        const auto node = std::make_shared<JsonNode>();
        node->SetMember("_id", std::make_shared<JsonNode>(item._id));
        node->SetMember("_expiryDateTimeStr", std::make_shared<JsonNode>(ToText(item._expiryDate)));
        node->SetMember("_hasExpired", std::make_shared<JsonNode>(item._hasExpired));
        node->SetMember("_isActive", std::make_shared<JsonNode>(item._isActive));
        list->Add(node);
    }
    JsonNode document;
    document.SetMember("_eventItems", list);
    return document.AsText();
}

void TimedEventSystem::ReadJson(const std::string& text) {
    // Drops registered callbacks along with the items.
    _eventItems.clear();
    const JsonNode::Ptr list = Extensions::TryGet(Extensions::LoadJson(text), std::string("_eventItems"));
    if (!list) return;
    for (const JsonNode::Ptr& node : list->Elements()) {
        // Ensure merges entries with the same id, and the last one wins.
        EventItem& item = Ensure(Extensions::TryGetString(node, "_id"));
        item._expiryDate = ParseDateTime(Extensions::TryGetString(node, "_expiryDateTimeStr")).value_or(DateTime());
        item._hasExpired = Extensions::TryGetBool(node, "_hasExpired");
        item._isActive = Extensions::TryGetBool(node, "_isActive");
    }
}

// ---- the component that keeps them ----

TimedEventSystem& TimedEventController::_pEventSystem() {
    // Never destroyed, so the countdowns outlive the component and stay usable during shutdown.
    static TimedEventSystem& system = *new TimedEventSystem();
    return system;
}

SaveDataFacade::Group TimedEventController::SaveGroup() { return SaveDataFacade::FindOrCreateSaveDataGroup("TEC"); }

void TimedEventController::EnsureInstance() {
    if (!_instance) SceneObject::Create("TimedEventManager").Add<TimedEventController>();
}

void TimedEventController::OnCreation() {
    Object().KeepAcrossScenes();
    // A second component stays idle: it neither loads nor saves, and EachFrame passes it over.
    if (_instance) return;
    _instance = this;
    SaveDataFacade::_pOnSave.Add(&TimedEventController::Save);
    Load();
}

void TimedEventController::EachFrame() {
    if (_instance == this) _pEventSystem().Update(Now());
}

void TimedEventController::Save() { SaveDataFacade::SetString(SaveKey, _pEventSystem().ToJson(), SaveGroup()); }
void TimedEventController::Load() {
    const std::string text = SaveDataFacade::GetString(SaveKey, {}, SaveGroup()).value_or("");
    if (!text.empty()) _pEventSystem().ReadJson(text);
}

// ---- what owners do ----

void TimedEventController::StartEvent(const ITimedEvent& timedEvent, float duration) {
    EnsureInstance();
    const std::string id = timedEvent._pTimedEventId();
    auto& item = _pEventSystem().Ensure(id);
    // A running event keeps its expiry date; the new duration is ignored.
    if (item._isActive) return;
    item._expiryDate = Now() + TimeSpan::FromSeconds(duration);
    item._isActive = true;
    item._hasExpired = false;
    _pEventSystem()._OnAnyEventStart(id);
}

void TimedEventController::AddToEventTime(const ITimedEvent& timedEvent, float additionalTime) {
    // Saved events enter the list when the component is created, so this comes before asking
    // whether the event is active.
    EnsureInstance();
    float remaining = 0;
    if (IsEventActive(timedEvent)) {
        remaining = float(GetRemaingEventTime(timedEvent).TotalSeconds());
        // Ended silently, because StartEvent would otherwise ignore the event. With 40 seconds
        // left and 30 added, it starts anew with 70.
        ForceEventFinished(timedEvent, false);
    }
    StartEvent(timedEvent, remaining + additionalTime);
}
void TimedEventController::DeductFromEventTime(const ITimedEvent& timedEvent, float deductedTime) {
    EnsureInstance();
    // Taking 60 from 40 seconds puts the expiry 20 seconds into the past, and the next update ends
    // the event if it has a callback.
    if (IsEventActive(timedEvent)) AddToEventTime(timedEvent, -deductedTime);
}

// Does not raise _OnAnyEventEnd, even when the owner is told.
void TimedEventController::ForceEventFinished(const ITimedEvent& timedEvent, bool invokeComplete) {
    auto& item = _pEventSystem().Ensure(timedEvent._pTimedEventId());
    if (!item._isActive) return;
    item._expiryDate = Now();
    item._hasExpired = true;
    item._isActive = false;
    if (invokeComplete && item._onComplete) _pEventSystem().Tell(timedEvent._pTimedEventId(), item._onComplete);
}

bool TimedEventController::IsEventActive(const ITimedEvent& timedEvent) {
    const auto* item = _pEventSystem().Find(timedEvent._pTimedEventId());
    return item && item->_isActive;
}
TimeSpan TimedEventController::GetRemaingEventTime(const ITimedEvent& timedEvent) {
    const auto* item = _pEventSystem().Find(timedEvent._pTimedEventId());
    return (item ? item->_expiryDate : DateTime()) - Now();
}

void TimedEventController::RegisterTimedEvent(const ITimedEvent& timedEvent, const Callback<void()>& onComplete) {
    EnsureInstance();
    const std::string id = timedEvent._pTimedEventId();
    auto& item = _pEventSystem().Ensure(id);
    // An event holds one callback, and a new one replaces it. If the event has already expired,
    // the callback is called at once and not stored. While the event is being told it is stored
    // instead, or a callback that registers itself again would recurse without end.
    if (!item._hasExpired || item._isTelling) item._onComplete = onComplete;
    else if (onComplete) _pEventSystem().Tell(id, onComplete);
}
void TimedEventController::UnRegisterTimedEvent(const ITimedEvent& timedEvent) {
    // The countdown itself goes on, but Update will not end it until someone registers again.
    if (auto* item = _pEventSystem().Find(timedEvent._pTimedEventId())) item->_onComplete = nullptr;
}

std::vector<TimedEventSystem::EventItem> TimedEventController::GetAllActiveEvents() {
    return CollectionExtensions::FindAll(_pEventSystem()._eventItems, [](const auto& item) { return item._isActive; });
}

TimedEventController::Stats TimedEventController::EditorGetStats() {
    const auto& items = _pEventSystem()._eventItems;
    // Items that were registered but never started count in the total alone.
    return {int(items.size()), int(std::ranges::count(items, true, &TimedEventSystem::EventItem::_isActive)),
            int(std::ranges::count(items, true, &TimedEventSystem::EventItem::_hasExpired))};
}
std::string TimedEventController::EditorGetEventIdByIndex(int index) { return ItemAt(index)._id; }
DateTime TimedEventController::EditorGetEventExpiryByIndex(int index) { return ItemAt(index)._expiryDate; }

// ---- as text ----

std::string TimedEventController::GetRemainingTimeFormatted(const ITimedEvent& timedEvent) {
    return IsEventActive(timedEvent) ? TimeSpanToFormattedStringStrippedMinimised(GetRemaingEventTime(timedEvent))
                                     : "0s";
}

std::string TimedEventController::TimeSpanToFormattedStringStrippedMinimised(TimeSpan timeSpan) {
    // The sign is dropped, so -3605 seconds reads "1h 5s", just like 3605.
    const TimeSpan span = std::max(timeSpan, -timeSpan);
    std::string text;
    const auto add = [&](int number, char unit) {
        if (number > 0) text += Format(text.empty() ? "{0}{1}" : " {0}{1}", number, unit);
    };
    add(span.Days(), 'd');
    add(span.Hours(), 'h');
    add(span.Minutes(), 'm');
    // Seconds are left out from one day on: 90061 seconds give "1d 1h 1m".
    if (span.Days() == 0) add(span.Seconds(), 's');
    return text.empty() ? "0s" : text;
}

}  // namespace TovakEngine
