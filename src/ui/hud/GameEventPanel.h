// News of the battle, line by line, the latest last.
#pragma once

#include "ui/hud/GameEvent.h"

class GameEventPanel : public Component {
    DESCRIBED(GameEventPanel)
public:
    using eIcon = GameEvent::eIcon;
    static constexpr int INIT_POOL_SIZE = 10;
    static constexpr float TIME_DELAY_EVENT_REGISTER = 3;  // seconds

    // Dropped just after the panel has come, and while the player's pirate is ashore.
    void AddEvent(const std::string& text, eIcon icon);

    void OnCreation() override;
    void OnActivation() override { _delayMessageRegister = TIME_DELAY_EVENT_REGISTER; }
    void EachFrame() override;
    void OnDeactivation() override;

private:
    GameEvent* AddNewGameEventInstanceToPool();
    void ReturnEventToPool(GameEvent& event);

    Ref<GameEvent> _eventTemplate;  // authored
    float _delayMessageRegister = TIME_DELAY_EVENT_REGISTER;
    std::vector<Ref<GameEvent>> _gameEventsPool, _gameEventsActive;  // the oldest first
};
