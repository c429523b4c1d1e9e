// The map of the voyage: a sea for each level of trophies, and where the player stands.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"
#include "runtime/interface/ScrollView.h"
#include "ui/frontend/ScreenTrophyRoad_ArenaTile.h"
#include "ui/frontend/ScreenTrophyRoad_ProgressMarker.h"
#include "ui/frontend/ScreenTrophyRoad_TrophyDelta.h"

// Each show plays what has changed since the last one.
class ScreenTrophyRoad : public ScreenBaseProject<ScreenTrophyRoad> {
    DESCRIBED(ScreenTrophyRoad)
public:
    static int _pPrevSeenTrophies() { return _prevSeenTrophies; }

    void AnimateTrophies(int trophiesFrom, int trophiesTo, float trophiesPerSecond, float minDuration,
                         float maxDuration);
    void SetTrophySlider(int numTrophies);
    // At once without a duration; never beyond the ends of the road.
    void ScrollToTile(int tileIdx, float normProgress, float duration);
    float _pScrollRectX() const { return _scrollRect->Content()->AnchoredPosition().x; }
    void _pScrollRectX(float x);

    // A finger points at the way back.
    void TapBackButton();
    void StopTappingBackButton();

    void GoBack() override;
    void OnPause(bool isPaused) override;
    void OnDestruction() override;

protected:
    void OnRegisterScreen() override;
    void OnShowScreen() override;
    void OnExitScreen() override;
    void Tick() override;
    bool _pShowLayerFrontEndCommon() const override { return true; }
    void ConfigureLayerFrontEndCommon() override;

private:
    Routine Replay(int from, int to, float seconds);
    Routine Scroll(float toX, float seconds);
    void OnDataReloaded();

    Ref<ScreenTrophyRoad_ArenaTile> _arenaTileTemplate;    // authored
    Ref<ScreenTrophyRoad_ProgressMarker> _progressMarker;  // authored
    Ref<ScreenTrophyRoad_TrophyDelta> _trophyDelta;        // authored
    Ref<ScrollView> _scrollRect;                           // authored
    float _tapTimer = 15;                                  // authored: seconds until the finger comes

    std::vector<Ref<ScreenTrophyRoad_ArenaTile>> _arenaTiles;  // by the levels of the road
    static inline int _prevSeenTrophies = 0;
    RoutineHandle _replay, _scroll;
    bool _backTapping = false;
    float _timer = 0;
};
