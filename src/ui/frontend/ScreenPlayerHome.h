// The home port, between two battles.
#pragma once

#include "presentation/audio/SoundFacade.h"
#include "presentation/screens/ScreenBaseProject.h"
#include "runtime/animation/ClipPlayer.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"

// The same instance serves every visit, so its fields outlast one. OnShowScreen clears
// _loadingGame, while _isMusicAmplified stays set until the louder music is taken back.
class ScreenPlayerHome : public ScreenBaseProject<ScreenPlayerHome> {
    DESCRIBED(ScreenPlayerHome)
public:
    enum class eButtonsLayout { A = 0, B = 1 };
    static constexpr const char* NODE_LEAVE_MSG = "QUITGAME_CHECK";

    // Players beside the own one are bots, if it is wanted.
    void OnBtnBattleRoyale(bool aiOnly);
    // Does nothing while the tutorial teaches upgrading.
    void OnBtnFreeSail(bool aiOnly);
    void OnBtnPlayEvent();
    void OnBtnEventInfo();
    void OnBtnChangeLoadout();
    void OnBtnPlayerProfile();
    void OnBtnTrophyRoad();

    const Ref<Transform>& _pTransLoadoutSelect() const { return _transLoadoutSelect; }
    const Ref<Transform>& _pTransTrophyRoad() const { return _transTrophyRoad; }
    // Remembers that the finger is this screen's, which StopTappingBRButton needs to know.
    void TapBRButton();  // the tutorial's finger
    void StopTappingBRButton();
    eButtonsLayout _pButtonLayout() const { return __pButtonLayout; }
    // Switches the two layers at once and keeps the choice, which OnShowScreen applies again.
    void _pButtonLayout(eButtonsLayout layout);
    // May be called at any time: without a multiplier in place it does nothing.
    void RemoveBGMusicMultiplier();

protected:
    void OnShowScreen() override;
    void OnScreenShowComplete() override;
    void OnExitScreen() override;
    void OnDeviceBackButtonPressed(bool& isHandled) override;
    bool _pShowLayerFrontEndCommon() const override { return true; }
    void ConfigureLayerFrontEndCommon() override;

private:
    void ShowPlayer();
    void ShowPips();
    void PlayMusic();
    void UpdatePlayerName();
    // What an upgrade takes.
    void ListenToProgress(bool on);
    // What the event sends is dropped, here and for gold: the pip is worked out anew from the
    // profile each time.
    void OnProgressChanged(std::string, int) { CheckCrewPip(); }
    void OnGoldChanged(double) { CheckCrewPip(); }
    void CheckCrewPip();
    // chooseRules is called right here and not kept, so it may hold references to locals of the
    // caller.
    void SetSail(bool aiOnly, const Callback<void()>& chooseRules);
    void Open(const Ref<ScreenBase>& screen);

    // Authored.
    Ref<Image> _imgAvatar, _imgArena;
    Ref<CanvasGroup> _cnvsGrpBtnPlay;
    Ref<ClipPlayer> _animChangeLoadoutPulse;
    Ref<Label> _txtPlayerName, _txtTrophies;
    Ref<SceneObject> _goButtonsLayerA, _goButtonsLayerB, _goButtonsDev;
    Ref<SceneObject> _goPipTrophyRoad, _goPipLoadout, _goPipPlayerProfile, _goFreeSailBtn;
    Ref<Transform> _transLoadoutSelect, _transTrophyRoad, _transBrPlayBtn;

    // Needed to take the multiplier off again; it counts only while _isMusicAmplified is set.
    Ref<SoundFacade::VolumeMultiplier> _bgMusicVolMultiplier;  // the music is louder here
    bool _isMusicAmplified = false, _brPlayTapping = false;
    bool _loadingGame = false;  // the player has set sail
    double _shownAt = 0;        // real time
    eButtonsLayout __pButtonLayout = eButtonsLayout::B;
};
DESCRIBE_ENUM(ScreenPlayerHome::eButtonsLayout, A, B)
