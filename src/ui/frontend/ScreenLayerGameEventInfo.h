// Tells about the event of the week, and leads into it.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"
#include "progression/EventData.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/RawImage.h"

// A pop-up. SetEventData comes before it is shown.
class ScreenLayerGameEventInfo : public ScreenBaseProject<ScreenLayerGameEventInfo> {
    DESCRIBED(ScreenLayerGameEventInfo)
public:
    // The time is rewritten once more than this has passed since the last writing by Tick.
    static constexpr float UPDATE_TIME_REMAINING_INTERVAL_SECONDS = 1;

    // Ends the flow instead of filling the screen if the data has no rules id.
    void SetEventData(const EventData& eventData);
    void OnBtnPlay();

protected:
    void OnShowScreen() override;
    void OnExitScreen() override;
    void Tick() override;

private:
    void OnEventUpdated();
    void StartEvent();
    void WriteTimeRemaining();
    // Depends on the arena id in _eventData, and hides the card when there is none to win.
    void UpdateCardToUnlock();

    // authored
    Ref<Image> _imgRulesIcon, _imgIllustration;
    Ref<Label> _txtRulesName, _txtRulesDesc, _txtArenaName;
    Ref<Image> _imgArenaNameBg;
    Ref<Label> _txtTimeRemaining;
    Ref<SceneObject> _goCardUnlock;
    Ref<Image> _imgCardToUnlock, _imgCardFrame;
    Ref<RawImage> _imgCardBack;
    Ref<Label> _txtCardName;

    // Seconds gathered by Tick; showing the screen sets it back to 0.
    float _updateTimeRemainingTimer = 0;
    // A copy, as the card is looked up after SetEventData has returned.
    EventData _eventData;
};
