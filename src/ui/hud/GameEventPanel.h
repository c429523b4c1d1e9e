// News of the battle, line by line, the latest last.
#pragma once

#include "ui/hud/GameEvent.h"

class GameEventPanel : public Component {
    DESCRIBED(GameEventPanel)
public:
    using eIcon = GameEvent::eIcon;
    static constexpr int INIT_POOL_SIZE = 10;
    static constexpr int MOST_LINES = 3;                   // more would cover the fight
    static constexpr float TIME_DELAY_EVENT_REGISTER = 3;  // seconds

    // Dropped just after the panel has come, and while the player's pirate is ashore.
    void AddEvent(const std::string& text, eIcon icon, eHarm by = eHarm::NONE);

    float _pClearness() const { return _clearness; }  // less while a line lies over a ship, least over the player's

    void OnCreation() override;
    void OnActivation() override { _delayMessageRegister = TIME_DELAY_EVENT_REGISTER; }
    void EachFrame() override;
    void OnDeactivation() override;

private:
    static constexpr float FADE_DURATION = 0.15f, ALPHA_OVER_PLAYER = 0.1f, ALPHA_OVER_SHIPS = 0.3f;

    float WantedClearness() const;
    GameEvent* AddNewGameEventInstanceToPool();
    void ReturnEventToPool(GameEvent& event);

    Ref<GameEvent> _eventTemplate;  // authored
    float _clearness = 1;
    float _delayMessageRegister = TIME_DELAY_EVENT_REGISTER;
    std::vector<Ref<GameEvent>> _gameEventsPool, _gameEventsActive;  // the oldest first
};
