/*
 * Shows one arena of the trophy road: its pictures, name and required trophies, its padlock and
 * its section of the progress bar. OnCreation builds the unlock and ping animations once and
 * leaves them paused. SetArena must come before SetLockedState, which reads the level data stored
 * there; the road screen then drives the lock, the bar and the ping.
 */
#include "ui/frontend/ScreenTrophyRoad_ArenaTile.h"

#include "presentation/localisation/LocalisationFacade.h"

DESCRIBE(ScreenTrophyRoad_ArenaTile, Component, _transMainTile, _imgLogo, _imgPreview, _txtName, _txtTrophies,
         _cgTrophies, _graphicsToDimIfLocked, _cgPadlock, _goBarSection_CapLeft, _goBarSection_Middle,
         _goBarSection_CapRight, _imgBarSectionFill_CapLeft, _imgBarSectionFill_Middle, _imgBarSectionFill_CapRight,
         _imgBarSectionFill_Marker, _transBar, _goConnector, _cgGlow, _transShimmer)

static constexpr float ShimmerStart = -1000, ShimmerEnd = 1000;

void ScreenTrophyRoad_ArenaTile::OnCreation() {
    constexpr float Burst = 2.5f, BurstSeconds = 0.3f;
    // Padlock and trophies swell and fade together for 0.3 s. The glow rises in the first 0.1 s
    // and is gone at 0.4 s, just after them.
    _unlockSequence.emplace()
        .OnStart([glow = _cgGlow] { glow->SetAlpha(0); })
        .Append(Tweens::Scale(_cgTrophies, Burst, BurstSeconds))
        .Join(Tweens::Fade(_cgTrophies, 0, BurstSeconds))
        .Join(Tweens::Scale(_cgPadlock, Burst, BurstSeconds))
        .Join(Tweens::Fade(_cgPadlock, 0, BurstSeconds))
        .Insert(0, Tweens::Fade(_cgGlow, 1, 0.1f))
        .Insert(0.1f, Tweens::Fade(_cgGlow, 0, 0.3f))
        .Pause();
    _pingSequence.emplace()
        .Append(Tweens::PunchScale(_transMainTile, Vec3::One() * 0.1f, 0.5f, 7, 0.5f))
        .Insert(0, Tweens::MoveLocalX(_transShimmer, ShimmerEnd, 0.4f))
        .Wait(0.5f)
        .Pause();
}

void ScreenTrophyRoad_ArenaTile::OnActivation() {
    if (_arena) WriteTexts();  // the language may have changed
    // The tile may have been switched off in the middle of an animation, so glow and shimmer go
    // back to their start.
    _cgGlow->SetAlpha(0);
    _transShimmer->SetLocalPosition({ShimmerStart, 0, 0});
}

void ScreenTrophyRoad_ArenaTile::SetArena(const Ref<Arena>& arena) {
    _arena = arena;
    const Ref<ControllerTrophyRoad> road = ControllerTrophyRoad::_pInstance();
    _trophyRoadData = road->GetTrophyLevelData(arena->_pId());
    _imgLogo->SetSprite(arena->_pLogo());
    _imgPreview->SetSprite(arena->_pPreview());
    // Needs at least one level. A road of a single level is first and last at once: both caps, but
    // no middle and no connector.
    const bool isFirst = road->_pTrophyLevels().front()._pArenaId == arena->_pId();
    const bool isLast = road->_pTrophyLevels().back()._pArenaId == arena->_pId();
    _goConnector->SetActive(!isLast);
    _goBarSection_CapLeft->SetActive(isFirst);
    _goBarSection_Middle->SetActive(!isLast);
    _goBarSection_CapRight->SetActive(isLast);
    WriteTexts();
}

void ScreenTrophyRoad_ArenaTile::WriteTexts() const {
    _txtName->SetText(_arena->_pNameLocalised());
    _txtTrophies->SetText(LocalisationFacade::Instance().PrintWhole(_trophyRoadData._pStartRange));
}

void ScreenTrophyRoad_ArenaTile::SetLockedState(bool locked, bool animate) {
    __pIsLocked = locked;
    for (const auto& graphic : _graphicsToDimIfLocked) graphic->SetColour(locked ? COLOR_DIMMED : Colour{1, 1, 1, 1});
    // An earlier unlock left the padlock and the trophies enlarged and transparent; this brings
    // them back before the new state is set.
    _unlockSequence->Rewind();
    _cgTrophies->Object().SetActive(_trophyRoadData._pStartRange > 0);
    const bool bursts = animate && !locked;
    // When the unlock is animated the padlock has to stay on, as it is what bursts.
    _cgPadlock->Object().SetActive(locked || bursts);
    if (bursts) _unlockSequence->Play();
}

void ScreenTrophyRoad_ArenaTile::SetBarNormFill(float normFill) {
    // Just the middle fills by degrees. At 0.25 it is a quarter full, while the caps and the
    // marker are simply on for anything above 0.
    _imgBarSectionFill_Middle->SetFill(normFill);
    for (const auto& fill : {_imgBarSectionFill_CapLeft, _imgBarSectionFill_CapRight, _imgBarSectionFill_Marker})
        fill->Object().SetActive(normFill > 0);
}

void ScreenTrophyRoad_ArenaTile::PingAnimation() { _pingSequence->Restart(); }
