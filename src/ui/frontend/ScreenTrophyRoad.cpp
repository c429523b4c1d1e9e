/*
 * Draws the trophy road as a row of arena tiles with a marker on it, and replays the change in
 * trophies since the last show. OnRegisterScreen clones one tile per level, so an index into the
 * tiles is also a level index. OnShowScreen hands the old and new counts to AnimateTrophies, which
 * sets up the old state and starts Replay; that routine moves the marker through SetTrophySlider
 * and the view through ScrollToTile. Apart from this, Tick counts idle time until a finger points
 * at the back button.
 */
#include "ui/frontend/ScreenTrophyRoad.h"

#include <limits>

#include "engine/core/Easing.h"
#include "persistence/ControllerDataReloader.h"
#include "presentation/screens/ScreenFacade.h"
#include "progression/ControllerPlayerProfile.h"
#include "runtime/core/Time.h"
#include "runtime/interface/LayoutGroup.h"
#include "tutorial/ControllerModularFTUE.h"
#include "ui/BackgroundMusic.h"
#include "ui/frontend/ScreenLayerFrontEndCommon.h"
#include "ui/frontend/ScreenLayerTutorialFinger.h"
#include "ui/frontend/ScreenPlayerHome.h"

DESCRIBE(ScreenTrophyRoad, ScreenBaseProject<ScreenTrophyRoad>, _arenaTileTemplate, _progressMarker, _trophyDelta,
         _scrollRect, _tapTimer, State(_backTapping))

namespace {

// Where no level holds that many, the end of the nearest one.
int NearestOnRoad(int trophies) {
    int nearest = trophies, least = std::numeric_limits<int>::max();
    for (const auto& level : ControllerTrophyRoad::_pInstance()->_pTrophyLevels()) {
        // The count clamped into this level. With levels 0 to 99 and 200 to 299, 120 trophies give
        // 99 at a distance of 21, then 200 at 80, so 99 is kept. On a tie the earlier level wins,
        // and with no levels the count comes back unchanged.
        const int inLevel = std::max(level._pStartRange, std::min(trophies, level._pEndRange));
        if (std::abs(inLevel - trophies) >= least) continue;
        least = std::abs(inLevel - trophies);
        nearest = inLevel;
    }
    return nearest;
}

int LevelOf(int trophies) {
    return ControllerTrophyRoad::_pInstance()->GetLevelDataIndexForNumTrophies(NearestOnRoad(trophies));
}

const RectangleTransform& RectangleOf(const Ref<ScreenTrophyRoad_ArenaTile>& tile) {
    return static_cast<const RectangleTransform&>(tile->transform());
}

}  // namespace

void ScreenTrophyRoad::OnRegisterScreen() {
    ScreenBaseProject::OnRegisterScreen();
    for (const auto& level : ControllerTrophyRoad::_pInstance()->_pTrophyLevels()) {
        auto& tile = *Clone(_arenaTileTemplate, _arenaTileTemplate->Object().Parent());
        tile.SetArena(level._pArena());
        _arenaTiles.push_back(tile);
    }
    // After the loop, so that the tiles are cloned from a template that is still as authored.
    _arenaTileTemplate->Object().SetActive(false);
    // The largest index asks for the last place among the siblings, behind the tiles just added.
    _progressMarker->transform().SetIndex(std::numeric_limits<int>::max());
    OnDataReloaded();
    ControllerDataReloader::_pInstance()._pOnDataReloaded.Add(this, &ScreenTrophyRoad::OnDataReloaded);
}

void ScreenTrophyRoad::OnDestruction() {
    // Otherwise the reloader would go on calling a screen that is gone.
    ControllerDataReloader::_pInstance()._pOnDataReloaded.Remove(this, &ScreenTrophyRoad::OnDataReloaded);
    ScreenBaseProject::OnDestruction();
}

// Takes the loaded count as already seen. Without it the first show would replay the whole profile
// as a gain from 0, and a reload would play as if it had been won or lost.
void ScreenTrophyRoad::OnDataReloaded() { _prevSeenTrophies = ControllerPlayerProfile::_pTrophyCount(); }

void ScreenTrophyRoad::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    // Before anything is placed: the marker and the scrolling read the tiles' positions and
    // widths, which the layout sets.
    LayoutGroup::RebuildLayout(*this);
    const int trophies = ControllerPlayerProfile::_pTrophyCount();
    AnimateTrophies(_prevSeenTrophies, trophies, 100, 0.5f, 300);
    _prevSeenTrophies = trophies;
    // After a match it comes before the port.
    if (BackgroundMusic::_pExists()) BackgroundMusic::_pInstance()->SetBackgroundMusic(false, 1);
    _backTapping = false;
    _timer = 0;
}

void ScreenTrophyRoad::OnExitScreen() {
    StopTappingBackButton();
    _timer = 0;
    // The bar stays for the port; its button on the map goes with the map.
    if (const auto& bar = ScreenLayerFrontEndCommon::_pInstance()) bar->ToggleBackBtn(false);
    ScreenBaseProject::OnExitScreen();
}

void ScreenTrophyRoad::ConfigureLayerFrontEndCommon() {
    if (const auto& bar = ScreenLayerFrontEndCommon::_pInstance())
        bar->Configure(true, false, false, false, {this, &ScreenTrophyRoad::GoBack}, false);
}

void ScreenTrophyRoad::GoBack() {
    // The finger goes even when the press itself is then ignored, as it is during a tween or when
    // the screen is not showing.
    StopTappingBackButton();
    if (_pIsTweening() || !_pIsShowing()) return;
    if (_pIsLayer()) EndFlow();
    else Facades<ScreenFacade>::Instance()->ShowScreen(ScreenPlayerHome::_pInstance());
}

// ---- the voyage ----

void ScreenTrophyRoad::AnimateTrophies(int trophiesFrom, int trophiesTo, float trophiesPerSecond, float minDuration,
                                       float maxDuration) {
    if (_arenaTiles.empty()) return;
    // An older replay or scroll would go on moving the same marker and content against the new
    // one.
    Stop(_replay);
    Stop(_scroll);
    const int tileIdxFrom = LevelOf(trophiesFrom);
    // The old state is put up in full and without animation first, so that an unchanged count
    // simply leaves a still picture.
    for (int index = 0; index < int(_arenaTiles.size()); ++index)
        _arenaTiles[size_t(index)]->SetLockedState(index > tileIdxFrom, false);
    SetTrophySlider(trophiesFrom);
    ScrollToTile(tileIdxFrom, 0, 0);
    if (trophiesTo == trophiesFrom) return;
    // At 100 a second, 250 trophies take 2.5 s; 30 would take 0.3 s and are stretched to a minimum
    // of 0.5.
    const float seconds = float(std::abs(trophiesTo - trophiesFrom)) / trophiesPerSecond;
    _replay = Start(Replay(trophiesFrom, trophiesTo, std::clamp(seconds, minDuration, maxDuration)));
}

Routine ScreenTrophyRoad::Replay(int from, int to, float seconds) {
    co_await Seconds(1);
    _trophyDelta->transform().SetPosition(_progressMarker->transform().Position());
    _trophyDelta->Animate(to - from);
    co_await Seconds(0.75f);
    int previousLevel = LevelOf(from);
    // The share grows by one frame's time per round, so the pauses for a new level below do not
    // use up any of it. It also runs downwards: from 110 to 90, half way is 100.
    for (float share = 0;; share = std::min(1.f, share + Time::Delta() / seconds)) {
        const int trophies = int(std::floor(Lerp(float(from), float(to), share)));
        const int level = LevelOf(trophies);
        SetTrophySlider(trophies);
        PlayGuiSound(eGuiSounds::GUI_TEXT_ENTRY);
        if (level != previousLevel) {
            // A frame may jump past the border. If a level starts at 100 and the count goes from
            // 98 to 103, the marker waits at 100 while the tile is shown. On the way down it stays
            // at the count reached.
            if (to > from)
                SetTrophySlider(ControllerTrophyRoad::_pInstance()->_pTrophyLevels()[size_t(level)]._pStartRange);
            ScrollToTile(level, 0, 0.5f);
            // As long as the scroll, so that the tile is in place before its padlock bursts.
            co_await Seconds(0.5f);
            ScreenTrophyRoad_ArenaTile& tile = *_arenaTiles[size_t(level)];
            // True on the way up only, as the tiles up to the starting level were unlocked at the
            // outset; a lower level just gets the ping.
            if (tile._pIsLocked()) {
                PlayGuiSound(eGuiSounds::GUI_UPGRADE);
                tile.SetLockedState(false, true);
            }
            tile.PingAnimation();
            co_await Seconds(1.5f);
        }
        previousLevel = level;
        // Sets the exact count, since rounding may have left it one short or the marker may still
        // stand at a level's start.
        if (share >= 1) co_return SetTrophySlider(to);
        co_await NextFrame();
    }
}

void ScreenTrophyRoad::SetTrophySlider(int numTrophies) {
    if (_arenaTiles.empty()) return;
    // The place is taken from the nearest point on the road, while the marker's text shows the
    // real count.
    const auto [level, progress] =
        ControllerTrophyRoad::_pInstance()->GetLevelIdxAndProgress(float(NearestOnRoad(numTrophies)));
    const auto& tile = _arenaTiles[size_t(level)];
    const RectangleTransform& place = RectangleOf(tile);
    _progressMarker->_pTrophyCount(numTrophies);
    // A tile at x 1200, 800 wide, with progress 0.25 puts the marker at 1400. This needs the
    // marker to share the tiles' anchoring and the tiles' position to be their left edge.
    static_cast<RectangleTransform&>(_progressMarker->transform())
        .SetAnchoredPosition(place.AnchoredPosition() +
                             Vec2{progress * place.GetRect().width, tile->_pTransBar()->LocalPosition().y});
    for (int index = 0; index < int(_arenaTiles.size()); ++index)
        _arenaTiles[size_t(index)]->SetBarNormFill(index < level ? 1 : index > level ? 0 : progress);
}

// ---- the view of it ----

void ScreenTrophyRoad::_pScrollRectX(float x) {
    RectangleTransform& content = *_scrollRect->Content();
    content.SetAnchoredPosition({x, content.AnchoredPosition().y});
    _scrollRect->KeepWithinEnds();
}

void ScreenTrophyRoad::ScrollToTile(int tileIdx, float normProgress, float duration) {
    const RectangleTransform& tile = RectangleOf(_arenaTiles.at(size_t(tileIdx)));
    const float ownWidth = static_cast<const RectangleTransform&>(transform()).GetRect().width;
    // Brings the chosen point to the middle of the screen by moving the content the other way.
    // With a width of 1920 and a tile at 1200, x is 960 - 1200 = -240.
    const float x = ownWidth / 2 - (tile.AnchoredPosition().x + normProgress * tile.GetRect().width);
    Stop(_scroll);
    if (duration <= 0) _pScrollRectX(x);
    else _scroll = Start(Scroll(x, duration));
}

Routine ScreenTrophyRoad::Scroll(float toX, float seconds) {
    // Starts from wherever the content is now, so a scroll that replaces another goes on without a
    // jump.
    const float fromX = _pScrollRectX();
    for (float time = 0; time < seconds;) {
        co_await NextFrame();
        // Capped, so that the last step is eased at exactly the full time and ends on the target.
        time = std::min(seconds, time + Time::Delta());
        _pScrollRectX(Easing::Ease(Easing::EaseType::EaseInOut, time, seconds, fromX, toX));
    }
}

// ---- the finger at the back button ----

void ScreenTrophyRoad::Tick() {
    ScreenBaseProject::Tick();
    _timer += Time::Delta();
    if (_backTapping || _timer <= _tapTimer) return;
    // Reset even if no finger comes, so the next try follows after another full wait and not in
    // the next frame.
    _timer = 0;
    const auto& tutorial = ControllerModularFTUE::_pInstance();
    if (tutorial && tutorial->HasCompletedFtue(ControllerModularFTUE::eModularFtueIds::MODFTUE_PLAY_BR))
        TapBackButton();
}

void ScreenTrophyRoad::TapBackButton() {
    const auto& finger = ScreenLayerTutorialFinger::_pInstance();
    const auto& bar = ScreenLayerFrontEndCommon::_pInstance();
    // A finger that is already showing belongs to someone else and is left alone.
    if (!finger || finger->_pIsShowing() || !bar || !bar->_pTransButtonBack()) return;
    ScreenLayerTutorialFinger::ShowFinger(*bar->_pTransButtonBack());
    _backTapping = true;
}

void ScreenTrophyRoad::StopTappingBackButton() {
    const auto& finger = ScreenLayerTutorialFinger::_pInstance();
    // Closes the finger only if this screen called it up.
    if (!_backTapping || !finger || !finger->_pIsShowing()) return;
    finger->CloseScreen();
    _backTapping = false;
}

void ScreenTrophyRoad::OnPause(bool isPaused) {
    // Acts on the return to the game, so that the wait for the finger starts anew.
    if (isPaused) return;
    StopTappingBackButton();
    _timer = 0;
}
