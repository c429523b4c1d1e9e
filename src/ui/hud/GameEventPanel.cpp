/*
 * Lends lines of news from a pool and takes them back. AddEvent uses a pooled line, or clones one
 * if none is left, and the line's _OnHide returns it through ReturnEventToPool. Deactivation
 * returns those still showing.
 */
#include "ui/hud/GameEventPanel.h"

#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(GameEventPanel, Component, _eventTemplate)

void GameEventPanel::OnCreation() {
    if (!_eventTemplate) return;
    _eventTemplate->Object().SetActive(false);
    for (int i = 0; i < INIT_POOL_SIZE; ++i) AddNewGameEventInstanceToPool();
}

GameEvent* GameEventPanel::AddNewGameEventInstanceToPool() {
    GameEvent* const event = Clone(_eventTemplate, _eventTemplate->Object().Parent());
    if (!event) return nullptr;
    // Added once for each clone, not at each showing, as lines are used again.
    event->_OnHide.Add(this, &GameEventPanel::ReturnEventToPool);
    event->Object().SetActive(false);
    _gameEventsPool.emplace_back(event);
    return event;
}

void GameEventPanel::AddEvent(const std::string& text, eIcon icon) {
    if (!_eventTemplate || _delayMessageRegister > 0 || !Object().IsActive()) return;
    const ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat();
    if (ship && ship->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::HOPPER_ACTIVE)) return;
    if (_gameEventsPool.empty() && !AddNewGameEventInstanceToPool()) return;
    const Ref<GameEvent> event = _gameEventsPool.back();
    _gameEventsPool.pop_back();
    _gameEventsActive.push_back(event);
    event->transform().SetIndex(event->transform().Parent()->ChildCount() - 1);
    event->Show(text, icon);
}

void GameEventPanel::ReturnEventToPool(GameEvent& event) {
    // Only an active line goes back, so hearing _OnHide twice can't pool it twice.
    if (std::erase(_gameEventsActive, Ref<GameEvent>(&event)) == 0) return;
    event.Object().SetActive(false);
    _gameEventsPool.emplace_back(&event);
}

void GameEventPanel::EachFrame() {
    // Counts scaled time, unlike the lines themselves, which leave in real time.
    if (_delayMessageRegister > 0) _delayMessageRegister -= Time::Delta();
}

void GameEventPanel::OnDeactivation() {
    while (!_gameEventsActive.empty()) {
        // A copy, because ReturnEventToPool erases the entry. A line that no longer exists is
        // popped instead, or the loop wouldn't end.
        const Ref<GameEvent> event = _gameEventsActive.back();
        if (event) ReturnEventToPool(*event);
        else _gameEventsActive.pop_back();
    }
}
