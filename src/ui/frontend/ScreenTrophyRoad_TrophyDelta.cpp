/*
 * Builds one paused sequence at creation and replays it from its start for each change of
 * trophies, so OnCreation() has to run before Animate().
 */
#include "ui/frontend/ScreenTrophyRoad_TrophyDelta.h"

#include "presentation/localisation/LocalisationFacade.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(ScreenTrophyRoad_TrophyDelta, Component, _canvasGroup, _transAnimOffset, _txtTrophyDelta)

void ScreenTrophyRoad_TrophyDelta::OnCreation() {
    constexpr float Start = 80, Rise = 200;
    _transAnimOffset->Object().SetActive(false);
    _transAnimOffset->SetLocalPosition({0, Start, 0});
    // Climbs from 80 to 280 in 0.65 seconds and only then fades for 0.3, so one run takes 0.95
    // seconds.
    _sequence.emplace()
        .Append(Tweens::MoveLocalY(_transAnimOffset, Start + Rise, 0.65f))
        .Append(Tweens::Fade(_canvasGroup, 0, 0.3f))
        .Pause();
}

void ScreenTrophyRoad_TrophyDelta::Animate(int deltaTrophies) {
    const bool isLoss = deltaTrophies < 0;
    _txtTrophyDelta->SetColour(isLoss ? COL_NEGATIVE_DELTA : COL_POSITIVE_DELTA);
    // The minus is left to PrintWhole(), so only gains get a sign here; 0 counts as a gain.
    _txtTrophyDelta->SetText((isLoss ? "" : "+") + LocalisationFacade::Instance().PrintWhole(deltaTrophies));
    _transAnimOffset->Object().SetActive(true);
    _sequence->Restart();
}
