/*
 * Shows one line of news for TIME_SHOW and then lets it leave. Show starts the countdown and
 * EachFrame runs it down. The listeners of _OnHide hear of it when the hide clip ends, or at once
 * if that clip can't be played.
 */
#include "ui/hud/GameEvent.h"

#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

DESCRIBE(GameEvent, Component, _txt, _animation, _animShow, _animHide, _iconSkull, _iconPlayer, _iconDisconnection,
         _iconFlag, OnHideAnimComplete)

void GameEvent::Show(const std::string& text, eIcon icon) {
    if (_txt) _txt->SetText(text);
    FitPlate();
    Object().SetActive(true);
    _timerLife = TIME_SHOW;
    const std::pair<eIcon, const Ref<SceneObject>&> icons[] = {{eIcon::SKULL, _iconSkull},
                                                               {eIcon::PLAYER, _iconPlayer},
                                                               {eIcon::DISCONNECTION, _iconDisconnection},
                                                               {eIcon::FLAG, _iconFlag}};
    // NONE matches no entry, so it switches off every icon.
    for (const auto& [kind, picture] : icons)
        if (picture) picture->SetActive(kind == icon);
    if (!_animation) return;
    _animation->UseRealTime();  // it leaves also while the game stands still
    _animation->Stop();
    _animation->Play(_animShow);
}

// It covers no more of the sea than its text needs.
void GameEvent::FitPlate() const {
    auto* const plate = dynamic_cast<RectangleTransform*>(&transform());
    if (!plate || !_txt) return;
    // The label's own width is negative here: at -30 the margins are 30, and a text 200 wide makes
    // a plate of 250.
    const float margins = -_txt->Rectangle()->Size().x;
    plate->SetSize({_txt->TextSize().x + margins + ROOM_BESIDE_TEXT, plate->Size().y});
}

void GameEvent::EachFrame() {
    // Not above zero means that it is already leaving, so the hide clip starts once.
    if (_timerLife <= 0) return;
    _timerLife -= Time::UnscaledDelta();
    if (_timerLife > 0) return;
    if (!_animation || !_animation->Play(_animHide)) OnHideAnimComplete();
}
