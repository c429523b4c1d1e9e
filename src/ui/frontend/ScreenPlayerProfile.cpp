/*
 * Shows the player's name, avatar and statistics, and lets him change the first two. Registration
 * does the lasting work: it makes the tiles, marks what is already unlocked as seen and builds the
 * paused message sequence. OnShowScreen relies on all of that and puts the panels back to their
 * start. The two panels slide against each other, and _currentPanel decides what going back means
 * and what happens on arrival. A new name or avatar goes to the profile controller and is saved at
 * once.
 */
#include "ui/frontend/ScreenPlayerProfile.h"

#include "presentation/localisation/LocalisationFacade.h"
#include "progression/Achievement.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/ControllerPlayerStats.h"
#include "progression/Ship.h"
#include "runtime/interface/TextField.h"
#include "ui/frontend/ScreenLayerFrontEndCommon.h"

DESCRIBE(ScreenPlayerProfile, ScreenBaseProject<ScreenPlayerProfile>, _imgAvatar, _txtNameInput, _imgNameBackgroundDark,
         _btnEditName, _transMainPanel, _transAvatarsPanel, _avatarsScrollRect, _avatarTileTemplate,
         _txtAvatarLockedMessage, _cgAvatarLockedMessage, _goAvatarsPip, _txtStat_ShipsDestroyed,
         _txtStat_DistanceSailed, _txtStat_HighestTrophyAmount, _txtStat_EventsWon, _txtStat_TreasureChestsSold,
         _txtStat_TreasureIslandsWon, _txtStat_FavouriteCharacter, _txtStat_FavouriteShip, _txtStat_AbilitiesUsed,
         State(_currentPanel), OnAvatarClicked, OnBtnEditName, OnNameEntryStart, OnNameEntryEnd)

static ControllerPlayerProfile& Profile() { return *ControllerPlayerProfile::_pInstance(); }

void ScreenPlayerProfile::OnRegisterScreen() {
    ScreenBaseProject::OnRegisterScreen();
    // Both panels are kept active from here on; their position alone hides one of them.
    _transMainPanel->Object().SetActive(true);
    _transAvatarsPanel->Object().SetActive(true);
    // The template only serves for cloning; left active, it would show up beside the real tiles.
    _avatarTileTemplate->Object().SetActive(false);
    CreateTiles();
    FlagAllUnlockedAvatarsAsSeen();
    ControllerDataReloader::_pInstance()._pOnDataReloaded.Add(this, &ScreenPlayerProfile::OnDataReloaded);
    CreateLockedMessageSequence();
}

void ScreenPlayerProfile::CreateTiles() {
    for (int index = 0; index < GameData::_pInstance()->_pNumAvatars(); ++index) {
        auto& tile = *Clone(_avatarTileTemplate, &_avatarsScrollRect->Content()->Object());
        // This also sets the sprite. As the loop counts up from 0, a tile's place in _avatarTiles
        // equals its avatar's index.
        tile._pAvatarIndex(index);
        // The template was switched off before the cloning, so each clone is switched on by
        // itself.
        tile.Object().SetActive(true);
        tile._OnClicked.Add(this, &ScreenPlayerProfile::OnAvatarTileClicked);
        _avatarTiles.push_back(tile);
    }
}

void ScreenPlayerProfile::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    _txtNameInput->SetText(Profile()._pPlayerName());
    // The last visit may have ended on the avatars or while the name was edited, so panels,
    // background and edit button are put back without a tween.
    _currentPanel = ePanel::MAIN;
    _transMainPanel->SetLocalPosition({0, PANEL_SHOWING_Y, 0});
    _transAvatarsPanel->SetLocalPosition({0, -PANEL_HIDDEN_Y, 0});
    _imgNameBackgroundDark->SetAlpha(0);
    _imgNameBackgroundDark->Object().SetActive(false);
    _btnEditName->transform().SetLocalScale(Vec3::One());
    _btnEditName->SetInteractable(true);
    ShowStatistics();
    UpdateSelectedAvatar();
    UpdateTiles();
    _cgAvatarLockedMessage->Object().SetActive(false);
    // Takes back a message that was cut short by leaving. The sequence has to exist by now, which
    // OnRegisterScreen sees to.
    avatarLockedSequence->Rewind();
    _goAvatarsPip->SetActive(_pHasUnseenUnlockedAvatars());
}

void ScreenPlayerProfile::ConfigureLayerFrontEndCommon() {
    if (const auto& bar = ScreenLayerFrontEndCommon::_pInstance())
        bar->Configure(true, false, false, false, {this, &ScreenPlayerProfile::GoBack}, false);
}

void ScreenPlayerProfile::GoBack() {
    // During the slide to the avatars _currentPanel is already AVATARS, so going back turns the
    // slide round; a further press then leaves the screen.
    if (_currentPanel == ePanel::AVATARS) TweenToPanel(ePanel::MAIN);
    else ScreenBaseProject::GoBack();
}

// ---- what he has done ----

void ScreenPlayerProfile::ShowStatistics() {
    using Stats = ControllerPlayerStats;
    const auto number = [](int value) { return LocalisationFacade::Instance().PrintWhole(value); };
    // A player without a favourite yet gets a dash instead of a name.
    const auto nameOf = [](const Ref<LoadoutObject>& favourite) {
        return favourite ? favourite->_pDisplayNameLocalised() : "-";
    };
    _txtStat_ShipsDestroyed->SetText(number(Stats::GetShipsDestroyed()));
    // The cast drops the fraction: 1234.9 metres are shown as 1234.
    _txtStat_DistanceSailed->SetText(Format(Localise("FORMAT.METRES"), number(int(Stats::GetDistanceSailedMetres()))));
    _txtStat_HighestTrophyAmount->SetText(number(Stats::GetHighestTrophyAmount()));
    _txtStat_EventsWon->SetText(number(Stats::GetNumEventsWon()));
    _txtStat_TreasureChestsSold->SetText(number(Stats::GetChestsSold()));
    _txtStat_TreasureIslandsWon->SetText(number(Stats::GetIslandsWon()));
    _txtStat_AbilitiesUsed->SetText(number(Stats::GetAbilitiesUsed()));
    _txtStat_FavouriteCharacter->SetText(nameOf(Stats::GetFavouriteCrewMember()));
    _txtStat_FavouriteShip->SetText(nameOf(Stats::GetFavouriteShip()));
}

// ---- his name ----

void ScreenPlayerProfile::OnNameEntryStart() {
    PlayGuiSound(eGuiSounds::GUI_FORWARD);
    Tweens::Stop(&_btnEditName->Object());
    Tweens::Scale(_btnEditName, 0, 0.1f);
    _btnEditName->SetInteractable(false);
    // A fade-out still running from the last entry would work against this fade and switch the
    // background off at its end.
    Tweens::Stop(&_imgNameBackgroundDark->Object());
    _imgNameBackgroundDark->Object().SetActive(true);
    Tweens::Fade(_imgNameBackgroundDark, 1, 0.2f);
}

void ScreenPlayerProfile::OnNameEntryEnd() {
    PlayGuiSound(eGuiSounds::GUI_CONFIRM);
    Tweens::Stop(&_imgNameBackgroundDark->Object());
    // The background is switched off only after the fade, or it would vanish at once. The callback
    // runs 0.2 seconds later, so it holds a reference of its own and tests it.
    Tweens::Fade(_imgNameBackgroundDark, 0, 0.2f).OnEnd([dark = _imgNameBackgroundDark] {
        if (dark) dark->Object().SetActive(false);
    });
    _btnEditName->SetInteractable(true);
    Tweens::Stop(&_btnEditName->Object());
    Tweens::Scale(_btnEditName, 1, 0.1f);
    // Others must see somebody.
    if (Trim(_txtNameInput->Text()).empty()) return _txtNameInput->SetText(Profile()._pPlayerName());
    // Set first, then saved, so that the new name is what gets written.
    Profile()._pPlayerName(_txtNameInput->Text());
    Profile().SaveData();
}

// ---- his picture ----

bool ScreenPlayerProfile::IsUnseen(int avatarIndex) const {
    // An avatar unlocked at registration is in the set and gives false; a locked one is not in it,
    // but gives false as well; one won since then gives true.
    return !_unlockedAndSeenAvatars.contains(avatarIndex) &&
           GameData::_pInstance()->GetAvatar(avatarIndex)._pIsUnlocked();
}

// Goes through the tiles, so it is false until OnRegisterScreen has made them.
bool ScreenPlayerProfile::_pHasUnseenUnlockedAvatars() const {
    return std::ranges::any_of(_avatarTiles, [this](const auto& tile) { return IsUnseen(tile->_pAvatarIndex()); });
}

// Locked avatars are left out of the set, so that they still count as news when they are won.
void ScreenPlayerProfile::FlagAllUnlockedAvatarsAsSeen() {
    for (int index = 0; index < GameData::_pInstance()->_pNumAvatars(); ++index)
        if (IsUnseen(index)) _unlockedAndSeenAvatars.insert(index);
}

// What he has won in earlier runs is no news, and the name that another was just writing is not his.
void ScreenPlayerProfile::OnDataReloaded() {
    // Without this, an avatar that is locked in the new data could stay in the set, and winning it
    // would light no pip.
    _unlockedAndSeenAvatars.clear();
    FlagAllUnlockedAvatarsAsSeen();
    _txtNameInput->SetText(Profile()._pPlayerName());
    if (TextField* const field = _txtNameInput->Object().GetAbove<TextField>())
        field->SetText(Profile()._pPlayerName());
}

// Picture and selection are both read from the profile, so a new index has to be set there before
// this call.
void ScreenPlayerProfile::UpdateSelectedAvatar() {
    _imgAvatar->SetSprite(Profile()._pAvatarSprite());
    for (const auto& tile : _avatarTiles) tile->_pIsSelected(tile->_pAvatarIndex() == Profile()._pAvatarIndex());
}

// Called when the screen shows; locks and pips are as of that moment.
void ScreenPlayerProfile::UpdateTiles() {
    for (const auto& tile : _avatarTiles) {
        tile->_pIsLocked(!tile->_pAvatar()._pIsUnlocked());
        tile->_pShowNotificationPip(IsUnseen(tile->_pAvatarIndex()));
    }
}

void ScreenPlayerProfile::OnAvatarClicked() {
    if (!_pIsTweening()) TweenToPanel(ePanel::AVATARS);
}

// To the avatars, the main panel goes from 0 to 2000 and the other from -2000 to 0; on the way
// back both return. They move in the same direction, one pushing the other out.
void ScreenPlayerProfile::TweenToPanel(ePanel panel) {
    constexpr float Duration = 0.35f;  // seconds
    // Set at the start and not on arrival, since GoBack asks for it during the slide.
    _currentPanel = panel;
    const bool isMain = panel == ePanel::MAIN;
    if (!isMain) _avatarsScrollRect->SetNormalised({0, 0});
    for (const Ref<Transform>& moved : {_transMainPanel, _transAvatarsPanel}) Tweens::Stop(&moved->Object());
    Tweens::MoveLocalY(_transMainPanel, isMain ? PANEL_SHOWING_Y : PANEL_HIDDEN_Y, Duration).Ease(Ease::InOutQuad);
    // Only this tween reports its end; both last equally long, so the main panel has arrived too.
    Tweens::MoveLocalY(_transAvatarsPanel, isMain ? -PANEL_HIDDEN_Y : PANEL_SHOWING_Y, Duration)
        .Ease(Ease::InOutQuad)
        .OnEnd({this, &ScreenPlayerProfile::OnPanelShown});
}

void ScreenPlayerProfile::OnPanelShown() {
    if (_currentPanel == ePanel::MAIN) {
        for (const auto& tile : _avatarTiles) tile->_pShowNotificationPip(false);
        return;
    }
    // The avatars count as seen now, and the pip on the main panel goes. The pips on the tiles
    // stay, so the player can tell which are new until he has gone back.
    FlagAllUnlockedAvatarsAsSeen();
    _goAvatarsPip->SetActive(false);
}

void ScreenPlayerProfile::OnAvatarTileClicked(ScreenPlayerProfile_AvatarTile& tile) {
    if (_pIsTweening()) return;
    // Asks the tile and not the achievement, so it agrees with the lock that is shown.
    if (tile._pIsLocked()) {
        PlayGuiSound(eGuiSounds::GUI_DECLINE);
        // Without an achievement to name, the decline sound is the only answer.
        if (const auto achievement = tile._pAvatar()._unlockedByAchievement)
            ShowLockedMessage(achievement->GetDescription());
        return;
    }
    PlayGuiSound(eGuiSounds::GUI_FORWARD);
    Profile()._pAvatarIndex(tile._pAvatarIndex());
    Profile().SaveData();
    UpdateSelectedAvatar();
    tile._pShowNotificationPip(false);
}

void ScreenPlayerProfile::CreateLockedMessageSequence() {
    avatarLockedSequence.emplace()
        .Append(Tweens::Fade(_cgAvatarLockedMessage, 1, 0.2f).From(0))
        .Join(Tweens::Scale(_cgAvatarLockedMessage, 1, 0.2f).Ease(Ease::OutBack).From(Vec3::One() * 2))
        .Wait(SHOW_AVATAR_LOCKED_MESSAGE_DURATION)
        .Append(Tweens::Fade(_cgAvatarLockedMessage, 0, 0.5f))
        .Pause();
}

void ScreenPlayerProfile::ShowLockedMessage(const std::string& message) {
    _txtAvatarLockedMessage->SetText(message);
    _cgAvatarLockedMessage->Object().SetActive(true);
    // Starts from the beginning even if a message is still up, so a tap on another locked tile
    // gives its text the full time.
    avatarLockedSequence->Restart();
}
