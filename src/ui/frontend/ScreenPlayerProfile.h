// Who the player is, and what he has done so far.
#pragma once

#include <optional>
#include <set>

#include "presentation/screens/ScreenBaseProject.h"
#include "runtime/animation/Tween.h"
#include "runtime/interface/Button.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/ScrollView.h"
#include "ui/frontend/ScreenPlayerProfile_AvatarTile.h"

// Behind the main panel waits another one, with all avatars.
class ScreenPlayerProfile : public ScreenBaseProject<ScreenPlayerProfile> {
    DESCRIBED(ScreenPlayerProfile)
public:
    enum class ePanel { MAIN = 0, AVATARS = 1 };

    // Local heights. The main panel hides at 2000 and the avatars at the negative of it, -2000;
    // both show at 0.
    static constexpr float PANEL_HIDDEN_Y = 2000, PANEL_SHOWING_Y = 0;
    static constexpr float SHOW_AVATAR_LOCKED_MESSAGE_DURATION = 3;  // seconds

    // One was unlocked in this run, and the player has not looked at it.
    bool _pHasUnseenUnlockedAvatars() const;
    // Changes only the set; pips already lit are switched off elsewhere.
    void FlagAllUnlockedAvatarsAsSeen();

    void OnAvatarClicked();
    // Does nothing by itself: the work is in OnNameEntryStart and OnNameEntryEnd.
    void OnBtnEditName() {}
    void OnNameEntryStart();
    void OnNameEntryEnd();

    // From the avatars it leads to the main panel, and only from there off the screen.
    void GoBack() override;

protected:
    void OnRegisterScreen() override;
    void OnShowScreen() override;
    bool _pShowLayerFrontEndCommon() const override { return true; }
    void ConfigureLayerFrontEndCommon() override;

private:
    void CreateTiles();
    void CreateLockedMessageSequence();
    void ShowStatistics();
    void UpdateSelectedAvatar();
    void UpdateTiles();
    // May be called during a slide: the running tweens are stopped, and the panels move on from
    // where they are.
    void TweenToPanel(ePanel panel);
    void OnPanelShown();
    void OnAvatarTileClicked(ScreenPlayerProfile_AvatarTile& tile);
    void ShowLockedMessage(const std::string& message);
    bool IsUnseen(int avatarIndex) const;
    void OnDataReloaded();

    // authored
    Ref<Image> _imgAvatar;
    // Shows the name, and is also where OnNameEntryEnd reads the new one.
    Ref<Label> _txtNameInput;
    Ref<CanvasGroup> _imgNameBackgroundDark;
    Ref<Button> _btnEditName;
    Ref<Transform> _transMainPanel, _transAvatarsPanel;
    Ref<ScrollView> _avatarsScrollRect;
    Ref<ScreenPlayerProfile_AvatarTile> _avatarTileTemplate;
    Ref<Label> _txtAvatarLockedMessage;
    Ref<CanvasGroup> _cgAvatarLockedMessage;
    Ref<SceneObject> _goAvatarsPip;
    Ref<Label> _txtStat_ShipsDestroyed, _txtStat_DistanceSailed, _txtStat_HighestTrophyAmount, _txtStat_EventsWon,
        _txtStat_TreasureChestsSold, _txtStat_TreasureIslandsWon, _txtStat_FavouriteCharacter, _txtStat_FavouriteShip,
        _txtStat_AbilitiesUsed;

    std::vector<Ref<ScreenPlayerProfile_AvatarTile>> _avatarTiles;  // by the avatar's index
    // The panel shown or being slid to, so during a slide it is ahead of what the player sees.
    ePanel _currentPanel = ePanel::MAIN;
    // Empty until OnRegisterScreen; after that it is restarted for each message, not built again.
    std::optional<Sequence> avatarLockedSequence;
    // Avatar indices, kept in memory by this screen and built anew when the data are reloaded.
    std::set<int> _unlockedAndSeenAvatars;  // of this run
};
DESCRIBE_ENUM(ScreenPlayerProfile::ePanel, MAIN, AVATARS)
