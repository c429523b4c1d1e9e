#include "ui/hud/HUDWords.h"

#include "engine/core/Extensions.h"
#include "engine/core/ViewExtensions.h"
#include "match/ControllerNetworkGame.h"
#include "presentation/localisation/LocalisationHelper.h"
#include "runtime/core/Time.h"
#include "ui/frontend/ScreenLayerCharacterPopup.h"
#include "ui/hud/ScreenIslandHop.h"

DESCRIBE(HUDWords, Component, _title, _subtitle, _curseText, _banner, _curseBanner, _sunkBy, _aside, _moment, _fate,
         _feast, _countersGroup, _newsGroup, _news)

namespace {

using Extensions::Show;
using Extensions::Write;

void Replay(const Ref<ClipPlayer>& player, const std::string& clip) {
    if (!player) return;
    player->Object().SetActive(true);
    player->Stop();
    player->Play(clip);
}

}  // namespace

void HUDWords::Clear() {
    _inARow = 0;
    _lastSunk.clear();
    _next.reset();
    for (const auto& words : {_banner, _curseBanner}) Show(words, false);
    _aside->Forget();
    Show(_fate, false);
    Show(_feast, false);
}
void HUDWords::EndMatch() {
    if (!IsPlaying(FATE)) Show(_banner, false);
    _aside->Forget();
    _fate->EndMatch();
}
void HUDWords::GoOn() {
    // A danger doesn't wait until a moment is over, only until it could be read.
    constexpr float Leaves = 2.1f;  // seconds of its clip
    if (_next && !IsUnread()) {
        const auto [title, subtitle] = *std::exchange(_next, std::nullopt);
        ShowMoment(title, subtitle);
    }
    if (IsPlaying(MOMENT) && _aside->HasToWarnNow() && !IsUnread())
        _banner->Current()->SetTime(std::max(_banner->Current()->Time(), Leaves));
    if (HasRoom() && !IsPlaying(MOMENT)) _aside->GoOn();
    MakeWay();
    StandBelowRemark();
}

// ---- who may speak ----

bool HUDWords::HasRoom() const {
    const auto& match = ControllerNetworkGame::_pInstance();
    const bool isOver = match && match->_pCurrentGameState() == ControllerNetworkGame::eState::GAME_OVER;
    return !isOver && !IsPlaying(FATE);
}
// Who has gone ashore reads it there.
ScreenIslandHop* HUDWords::Ashore() const {
    const auto& ashore = ScreenIslandHop::_pInstance();
    const bool isAboard = Object().Get<ScreenBase>()->_pIsShowing();
    return !isAboard && ashore && ashore->_pIsShowing() ? ashore.Get() : nullptr;
}
bool HUDWords::IsPlaying(const Style& style) const {
    return _banner && _banner->IsPlaying() && _banner->Current()->Name() == style.clip;
}

// Big words take the place of the counters; the news wait for the biggest, and for whatever is long.
// They go at once, since time may almost stand still then, and come back as the words fade.
void HUDWords::MakeWay() const {
    const auto left = [](const Ref<ClipPlayer>& words) {
        if (!words || !words->IsPlaying()) return 1.f;
        return words->Current()->NormalisedTime() < 0.5f ? 0 : 1 - words->Object().Get<CanvasGroup>()->Alpha();
    };
    const auto isLong = [](const Ref<Label>& text) { return text && text->TextSize().y > 2 * text->FontSize(); };
    const float besideBanner = left(_banner), besideAside = left(_aside->_pWords());
    constexpr float RoomBesideNews = 540;  // units
    const bool isWide = _subtitle && _subtitle->TextSize().x * _subtitle->transform().LocalScale().x > RoomBesideNews;
    const bool isOnlyMoment = IsPlaying(MOMENT) && !isLong(_subtitle) && !isWide;
    if (_countersGroup) _countersGroup->SetAlpha(besideBanner);
    if (_newsGroup)
        _newsGroup->SetAlpha(std::min({isOnlyMoment ? 1 : besideBanner, isLong(_aside->_pText()) ? besideAside : 1,
                                       _news ? _news->_pClearness() : 1}));
}

// Advice that stands at the upper edge already is read on, and a ship sunk meanwhile isn't lost behind it.
void HUDWords::StandBelowRemark() const {
    constexpr float Top = -2, BelowRemark = -120;  // units
    if (!_banner) return;
    const auto& speaker = ScreenLayerCharacterPopup::_pInstance();
    auto& place = static_cast<RectangleTransform&>(_banner->transform());
    place.SetAnchoredPosition({place.AnchoredPosition().x, speaker && speaker->_pIsRemarking() ? BelowRemark : Top});
}

// ---- small words ----

// A moment is not cut short; a warning comes after it.
void HUDWords::TellAside(const std::string& title, const std::string& subtitle, HUDAside::Line line) const {
    if (!HasRoom() || (IsPlaying(MOMENT) && !line.isWarning)) return;
    if (ScreenIslandHop* const ashore = Ashore()) return ashore->ShowBannerMessage(title, subtitle);
    line.text = title.empty() ? subtitle : "<color=#FFC83D>" + title + "</color>  " + subtitle;
    _aside->Tell(std::move(line));
}
void HUDWords::ShowCurse(const std::string& message) {
    Write(_curseText, message);
    Replay(_curseBanner, "Aside");
}

// ---- large words ----

// Some languages need many letters, some windows are narrow.
void HUDWords::Fit(const Ref<Label>& text, float growth) const {
    const auto* const banner = _banner ? _banner->Object().Get<RectangleTransform>() : nullptr;
    if (!banner || !text) return;
    const float room = banner->GetRect().width / growth, width = std::max(text->TextSize().x, 1.f);
    text->transform().SetLocalScale(Vec3::One() * std::min(room / width, 1.f));
}
bool HUDWords::IsUnread() const {
    constexpr float Read = 1.2f;  // seconds of its clip
    return IsPlaying(MOMENT) && _banner->Current()->Time() <= Read;
}
void HUDWords::Play(const std::string& title, const std::string& subtitle, const Style& style) {
    _next.reset();
    _tellsOfDeed = false;
    Write(_title, title);
    Write(_subtitle, subtitle);
    Fit(_title, style.growthOfTitle);
    Fit(_subtitle, style.growthOfSubtitle);
    _aside->MakeWay();
    if (_sunkBy) _sunkBy->Tell(eHarm::NONE);
    Replay(_banner, style.clip);
    MakeWay();
}

void HUDWords::ShowMoment(const std::string& title, const std::string& subtitle) {
    if (!HasRoom()) return;
    if (ScreenIslandHop* const ashore = Ashore()) return ashore->ShowBannerMessage(title, subtitle);
    if (_tellsOfDeed && IsUnread()) {  // the player's own deed is told to the end
        _next = {title, subtitle};
        return;
    }
    Play(title, subtitle, MOMENT);
}
// A ship that the player has just sunk is the larger moment.
void HUDWords::ShowTurn(const std::string& title, const std::string& subtitle, bool isGood) {
    if (!HasRoom()) return;
    if (IsPlaying(MOMENT)) return TellAside(title, subtitle, {.isWarning = true, .until = Time::Now() + LATE});
    if (_moment) _moment->Begin(isGood ? eMoment::GOOD_TURN : eMoment::BAD_TURN);
    ShowMoment(title, subtitle);
}
void HUDWords::ShowShipSunk(const std::string& name) {
    _inARow = _inARow > 0 && Time::Now() < _lastSunkAt + IN_A_ROW ? _inARow + 1 : 1;
    _lastSunkAt = Time::Now();
    _lastSunk = name;
    if (IsPlaying(FATE)) return TellOfCompany();
    if (_moment) _moment->Begin(_inARow > 1 ? eMoment::ANOTHER_FOE_SUNK : eMoment::FOE_SUNK);
    const std::string times = _inARow > 1 ? " ×" + std::to_string(_inARow) : "";
    _tellsOfDeed = false;  // it cuts the deed before short
    ShowMoment(ScreenBase::Localise("IN_GAME_MESSAGING.SHIP_SUNK.TITLE") + times, RichLabel::Escape(name));
    _tellsOfDeed = IsPlaying(MOMENT);
}

void HUDWords::ShowFate(const std::string& title, const std::string& subtitle, eMoment moment) {
    if (_moment) _moment->Begin(moment);
    Play(title, subtitle, moment == eMoment::VICTORY ? VICTORY : FATE);
}
// Whom the player has taken along to the bottom.
void HUDWords::TellOfCompany() const {
    constexpr double Together = 1.5;  // seconds
    if (_lastSunk.empty() || Time::Now() > _lastSunkAt + Together || !_subtitle) return;
    Write(_subtitle, _subtitle->Text() + "\n<color=#FFC83D>" +
                         ScreenBase::Localise("IN_GAME_MESSAGING.SHIP_SUNK.TITLE") + "</color> " +
                         RichLabel::Escape(_lastSunk));
    Fit(_subtitle, FATE.growthOfSubtitle);
    PlaceUnderStory();
}
static constexpr const char *SUNK = "PROFILE.SHIPS_SUNK", *SILVER = "<color=#DCE8F2>";
static std::string WithDeeds(const std::string& text, const char* key, int count) {
    if (count <= 0) return text;
    const std::string deeds = ScreenBase::Localise(key) + "  <color=#FFC83D>" + std::to_string(count) + "</color>";
    return text.empty() ? deeds : text + "    " + deeds;
}
void HUDWords::ShowVictory(int sunk, int won, const std::string& standing) {
    const std::string deeds = WithDeeds(WithDeeds("", SUNK, sunk), "PROFILE.BATTLES_WON", won);
    ShowFate(ScreenBase::Localise("SCREEN_RESULTS.VICTORY"), standing.empty() ? deeds : standing, eMoment::VICTORY);
    Show(_feast, true);
}
// As the results are going to name them.
void HUDWords::ShowWinner(const std::string& name, const std::string& ownName, int ownPlace, int ownSunk) {
    const auto line = [](int place, const std::string& who) {
        return "#" + std::to_string(place) + " " + RichLabel::Escape(who);
    };
    // The ship that is seen is the winner's: a larger name than his would be taken for its owner's.
    constexpr const char* Bronze = "<color=#F0B27A>";
    std::string own = line(ownPlace, ownName);
    if (ownPlace <= 3) own = (ownPlace == 2 ? SILVER : Bronze) + own + "</color>";
    Play(line(1, name), WithDeeds(own, SUNK, ownSunk), FATE);
}
void HUDWords::ShowOutcome(const std::string& title, const std::string& standing) { Play(title, standing, FATE); }
void HUDWords::ShowLastSunk(const std::string& story, eHarm by) {
    ShowFate(ScreenBase::Localise("IN_GAME_MESSAGING.SHIP_SUNK.TITLE"), story, eMoment::LAST_FOE_SUNK);
    ShowUnderStory(by);
}
void HUDWords::ShowOwnShipSunk(const std::string& story, const MatchDisplay::Foe& foe, eHarm by, eHarm worst,
                               bool isSecondOfMany) {
    if (isSecondOfMany) {
        const std::string silver = SILVER + ScreenBase::Localise("SCREEN_RESULTS.SECOND") + "</color>";
        ShowFate(silver, story, eMoment::SECOND_PLACE);
    } else {
        const std::string red = "<color=#FF8672>" + LocalisationHelper::GetRandomDeathAtSeaTitle() + "</color>";
        ShowFate(red, story, eMoment::OWN_SHIP_SUNK);
    }
    ShowUnderStory(by);
    TellOfCompany();
    const auto& speaker = ScreenLayerCharacterPopup::_pInstance();
    if (speaker && speaker->_pIsSpeaking()) speaker->CloseScreen(true);
    const auto& match = ControllerNetworkGame::_pInstance();
    const Ref<BaseSeaGameModeRules> rules = match ? match->_pCurrentGameRules() : nullptr;
    if (!_fate || !rules || rules->_pCanRespawn()) return;
    _aside->Forget();  // it was for a captain
    Extensions::DoWithDelay(*this, isSecondOfMany ? UNTIL_FATE_AT_END : UNTIL_FATE, [this, foe, by, worst] {
        const auto& match = ControllerNetworkGame::_pInstance();
        if (match && match->_pCurrentGameState() <= ControllerNetworkGame::eState::GAME_OVER)
            _fate->Tell(foe, by, worst);
    });
}
void HUDWords::ShowUnderStory(eHarm by) const {
    PlaceUnderStory();
    if (_sunkBy) _sunkBy->Tell(by);
}
// The story has two lines in some languages and windows.
void HUDWords::PlaceUnderStory() const {
    if (!_sunkBy) return;
    constexpr float UNTIL_STORY = 96, MARGIN = 46;  // of the banner; from the story to the icon's middle
    Extensions::SetLocalY(_sunkBy->transform(), -UNTIL_STORY - _subtitle->TextSize().y - MARGIN);
}
