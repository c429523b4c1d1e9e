/*
 * Lets characters speak a list of texts, one per tap. ShowCharacter replaces name, place and
 * texts, then Appear shows the popup or starts it over if it is open already. Begin writes the
 * first text and blocks input for a while. A later tap advances _index and plays a clip; clip
 * events, passed on by UICharacterPopupTextPanel, write the text and settle the portrait. A tap on
 * the last text sets _exit, and Tick then ends the flow.
 */
#include "ui/frontend/ScreenLayerCharacterPopup.h"

#include "engine/core/ViewExtensions.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/screens/ScreenFacade.h"
#include "presentation/screens/UIInputBlocker.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Input.h"

DESCRIBE(ScreenLayerCharacterPopup, ScreenBaseProject<ScreenLayerCharacterPopup>, _txtMain, _txtName, _imgCharacter1,
         _imgCharacter2, _txtMain2, _txtName2, _imgCharacter3, _imgCharacter4, _spriteCharacter, _animation,
         _animation2, _maxBlockTime, _topMessageBox, _bottomMessageBox, _placeBelow, _placeAside, _placeInPort,
         _placeUnderCards, _txtRemark, _txtNameRemark, _imgRemark, _remark, OnBtnTap)
DESCRIBE(UICharacterPopupTextPanel, Component, AnimEventSwitchCharacter, AnimEventSetNextText)

namespace {

// What is heard when they begin; some of them only talk.
constexpr const char* GREETINGS[] = {
    "GAME_CHARACTER_GENERIC",        "GAME_ABILITY_TURRET_FIRE", "GAME_CHARACTER_ASTRO", nullptr, nullptr,
    "GAME_ABILITY_BADMEDICINE_SPAWN"};

void SetAlpha(const Ref<Image>& image, float alpha) {
    Colour colour = image->GetColour();
    colour.a = alpha;
    image->SetColour(colour);
}

}  // namespace

// ---- what is to be said ----

void ScreenLayerCharacterPopup::ShowCharacter(const std::string& name, eCharacterPosition position,
                                              const Texts& texts) {
    ScreenLayerCharacterPopup& popup = *_pInstance();
    popup.Initialise();
    popup.SetName(name);
    popup.SetPosition(position);
    for (const auto& [character, key] : texts) popup.AddText(character, key);
    // Only the speaker of the first text is heard; the null entries, SPLINTERS and OLMCGUFFIN,
    // stay silent.
    if (!texts.empty())
        if (const char* const greeting = GREETINGS[size_t(texts.front().first)]) SoundFacade::PlayOneShotSFX(greeting);
    popup.Appear();
}

// Without the clearing, new texts would be appended to those of the talk before. The images of the
// current speaker become opaque again, those of the coming one transparent.
void ScreenLayerCharacterPopup::Initialise() {
    _txt.clear();
    _characters.clear();
    _index = 0;
    for (const auto& image : {_imgCharacter1, _imgCharacter3}) SetAlpha(image, 1);
    for (const auto& image : {_imgCharacter2, _imgCharacter4}) SetAlpha(image, 0);
}

void ScreenLayerCharacterPopup::SetName(const std::string& key) {
    _localisedName = Localise(key);
    for (const auto& label : {_txtName, _txtName2, _txtNameRemark}) label->SetText(_localisedName);
}

void ScreenLayerCharacterPopup::SetPosition(eCharacterPosition position) {
    _topMessageBox->SetActive(position == eCharacterPosition::TOP);
    _remark->Object().SetActive(position == eCharacterPosition::BETWEEN);
    _bottomMessageBox->SetActive(position != eCharacterPosition::TOP && position != eCharacterPosition::BETWEEN);
    // TOP and BETWEEN have boxes of their own; the other four positions share the lower box, which
    // copies its rectangle from an authored place. BOTTOM has no test here and ends at
    // _placeBelow.
    const RectangleTransform& place = position == eCharacterPosition::ASIDE         ? *_placeAside
                                      : position == eCharacterPosition::IN_PORT     ? *_placeInPort
                                      : position == eCharacterPosition::UNDER_CARDS ? *_placeUnderCards
                                                                                    : *_placeBelow;
    auto& box = static_cast<RectangleTransform&>(_bottomMessageBox->transform());
    box.SetAnchors(place.Anchors());
    box.SetAnchoredPosition(place.AnchoredPosition());
    box.SetSize(place.Size());
    box.SetLocalScale(place.LocalScale());
}

void ScreenLayerCharacterPopup::AddText(ePopupCharacter character, const std::string& key) {
    // Both lists grow together, so that one _index finds a text and its speaker.
    _characters.push_back(character);
    _txt.push_back(Localise(key));
}

// One that still leaves comes back when it has gone.
void ScreenLayerCharacterPopup::Appear() {
    // Removes an earlier request first, so that several calls during one exit leave a single one
    // waiting.
    _pOnExitComplete.Remove(this, &ScreenLayerCharacterPopup::Appear);
    // A hidden popup is shown, and OnShowScreen calls Begin. One that is open and not leaving
    // begins again at once, without being shown anew. One that is leaving waits for the end of its
    // exit.
    if (!_pIsShowing()) Facades<ScreenFacade>::Instance()->ShowPopupOverlay(this);
    else if (_pCurrentTweenType() != ScreenTweenType::TweenOut && !_exit) Begin();
    else _pOnExitComplete.AddOnce({this, &ScreenLayerCharacterPopup::Appear});
}

// ---- saying it ----

void ScreenLayerCharacterPopup::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    Begin();
}

void ScreenLayerCharacterPopup::Begin() {
    _index = 0;
    // Both may still be set from the last talk: _exit would make OnBtnTap ignore every tap, and
    // _hasLeft would keep Tick from ending the flow.
    _exit = _hasLeft = false;
    SetTakesTaps(true);
    Play("ScreenCharacterPopupIn");
    SetNextText();
    SetNextCharacter(true);
    BlockInput();
}

// Only the box that shows can play.
void ScreenLayerCharacterPopup::Play(const std::string& clip) const {
    for (const auto& animation : {_animation, _animation2, _remark}) {
        animation->Rewind(clip);
        animation->Play(clip);
    }
}

// Writes the text at _index, which OnBtnTap has advanced before the clip's event arrives. All
// boxes get it, so it doesn't matter which one shows.
void ScreenLayerCharacterPopup::SetNextText() {
    if (size_t(_index) >= _txt.size()) return;
    for (const auto& label : {_txtMain, _txtMain2, _txtRemark}) label->SetText(_txt[size_t(_index)]);
}

// At the start the speaker goes into images 1 and 3, later into 2 and 4, where he waits for
// SwitchCharacter. The strip has a single image, set only at the start, so it keeps the first
// speaker.
void ScreenLayerCharacterPopup::SetNextCharacter(bool start) {
    if (size_t(_index) >= _characters.size()) return;
    const auto& sprite = _spriteCharacter[size_t(_characters[size_t(_index)])];
    for (const auto& image : {start ? _imgCharacter1 : _imgCharacter2, start ? _imgCharacter3 : _imgCharacter4})
        Extensions::SetSpriteIfChanged(*image, sprite);
    if (start) Extensions::SetSpriteIfChanged(*_imgRemark, sprite);
}

// Copies the newcomer into the images of the current speaker, which frees 2 and 4 for the one
// after him.
void ScreenLayerCharacterPopup::SwitchCharacter() {
    _imgCharacter1->SetSprite(_imgCharacter2->GetSprite());
    _imgCharacter3->SetSprite(_imgCharacter4->GetSprite());
}

void ScreenLayerCharacterPopup::OnBtnTap() {
    if (_exit) return;
    // Comes before the test for the last text, so listeners hear of the closing tap too.
    _OnButtonTap();
    // With three texts, taps at _index 0 and 1 lead on; at 2, 2 + 1 >= 3 holds and the popup
    // closes. An empty list closes at the first tap.
    if (_pIsAtLastText()) return CloseScreen(true);
    ++_index;
    SetNextCharacter(false);
    Play("ScreenCharacterPopupNext");
    PlayGuiSound(eGuiSounds::GUI_FORWARD);
}

void ScreenLayerCharacterPopup::OnDeviceBackButtonPressed(bool& isHandled) {
    // The press is claimed even while input is blocked, but acts as a tap only if nobody handled
    // it before and the block is over.
    if (!std::exchange(isHandled, true) && !__pIsInputBlocked) OnBtnTap();
}

// ---- no tap counts yet ----

void ScreenLayerCharacterPopup::_pIsInputBlocked(bool isBlocked) {
    // Only a change is passed on, so requests and releases stay paired however often the same
    // value is set.
    if (std::exchange(__pIsInputBlocked, isBlocked) != isBlocked)
        TovakEngine::UIInputBlocker::RequestInputBlocked(isBlocked, this);
}

void ScreenLayerCharacterPopup::BlockInput() {
    _pIsInputBlocked(true);
    _blockTime = _maxBlockTime;
}

// Keys that play the game stand in for a tap here, too: without it the ship would heed none of them.
static bool IsKeyPressed() {
    constexpr Key Keys[] = {Key::W, Key::A, Key::S, Key::D, Key::Digit1, Key::Digit2, Key::Space, Key::Enter};
    return std::ranges::any_of(Keys, &Input::KeyPressed);
}

void ScreenLayerCharacterPopup::Tick() {
    ScreenBaseProject::Tick();
    // Asks the shared blocker, so a block requested by somebody else holds off the keys as well.
    // It runs before the countdown below: a key pressed in the frame in which the popup's own
    // block ends doesn't count yet.
    if (!TovakEngine::UIInputBlocker::_pIsInputBlocked() && IsKeyPressed()) OnBtnTap();
    if (__pIsInputBlocked && (_blockTime -= Time::Delta()) <= 0) _pIsInputBlocked(false);
    // _hasLeft is set in the first Tick after _exit, so EndFlow is called once even if ticks go on
    // during the exit.
    if (!_exit || std::exchange(_hasLeft, true)) return;
    _pIsInputBlocked(false);
    Log::Info("Exiting Character Screen");
    EndFlow();
}

// ---- the end ----

// While it fades, the game below is played already.
void ScreenLayerCharacterPopup::SetTakesTaps(bool on) { Object().Get<CanvasGroup>()->SetBlocksHits(on); }

// Withdraws a waiting Appear even if the popup is leaving already, so that it doesn't come back.
// With animate, _exit leaves the ending to the next Tick; without, the flow ends right here.
void ScreenLayerCharacterPopup::CloseScreen(bool animate) {
    _pOnExitComplete.Remove(this, &ScreenLayerCharacterPopup::Appear);
    if (_exit) return;
    PlayGuiSound(eGuiSounds::GUI_FORWARD);
    Play("ScreenCharacterPopupOut");
    SetTakesTaps(false);
    if (animate) _exit = true;
    else EndFlow();
}

void ScreenLayerCharacterPopup::ClearUpperEdge() {
    const auto& popup = _pInstance();
    // The top box and the strip both lie at the upper edge, so an inactive lower box means that
    // the edge is taken.
    if (popup && popup->_pIsSpeaking() && !popup->_bottomMessageBox->IsActive()) popup->CloseScreen(true);
}

void ScreenLayerCharacterPopup::OnExitScreen() {
    ScreenBaseProject::OnExitScreen();
    // The popup may be closed before the block has run out; the request must not outlast it.
    _pIsInputBlocked(false);
    _blockTime = 0;
}
