// The face of the button that leads into the week's event.
#pragma once

#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/LayoutGroup.h"

// The face of an event button, which needs no calls from its owner: it refreshes itself on
// activation, on news of the event and by its own timer.
class UIButtonEvents : public Component {
    DESCRIBED(UIButtonEvents)
public:
    static constexpr float UPDATE_TIME_REMAINING_INTERVAL_SECONDS = 1;

    void OnCreation() override;
    void OnActivation() override { RefreshButton(); }
    void EachFrame() override;
    void OnDestruction() override;

private:
    void RefreshButton();
    void UpdateTimeRemaining();

    // Authored.
    Ref<Image> _imgIcon;
    Ref<Label> _txtTimeRemaining, _txtArenaName, _txtRulesName;
    // May be left unset; the layout is then not rebuilt.
    Ref<HorizontalLayout> _horizontalLayout;

    float _updateTimeRemainingTimer = 0;
};
