// A pirate who has something to say to the player.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"
#include "runtime/animation/ClipPlayer.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"

enum class ePopupCharacter { BUBBLE_BEARD = 0, SPARKY = 1, ASTRO = 2, SPLINTERS = 3, OLMCGUFFIN = 4, SCURVY = 5 };
// The last four: in the lower left corner; at sea, a mere strip at the upper edge, between the map and the buttons; in
// port, in the sky to the right; under the cards of ships and crew.
enum class eCharacterPosition { TOP = 0, BOTTOM = 1, ASIDE = 2, BETWEEN = 3, IN_PORT = 4, UNDER_CARDS = 5 };

// Says one text after another; each tap leads to the next one, and the last closes it. At first no tap counts, as it was
// meant for the game below.
class ScreenLayerCharacterPopup : public ScreenBaseProject<ScreenLayerCharacterPopup> {
    DESCRIBED(ScreenLayerCharacterPopup)
public:
    using Texts = std::vector<std::pair<ePopupCharacter, std::string>>;  // who says it, and its key

    Event<> _OnButtonTap;

    // Takes the place of what is being said; the name is a key.
    static void ShowCharacter(const std::string& name, eCharacterPosition position, const Texts& texts);
    void CloseScreen(bool animate);
    static void ClearUpperEdge();  // for a title there

    void BlockInput();
    bool _pIsInputBlocked() const { return __pIsInputBlocked; }
    void _pIsInputBlocked(bool isBlocked);

    bool _pIsSpeaking() const { return _pIsShowing() && !_exit; }
    bool _pMakesRemark() const { return _pIsSpeaking() && _remark->Object().IsActive(); }  // at sea
    bool _pIsAtLastText() const { return _index + 1 >= int(_txt.size()); }
    const std::string& _pText() const { return _txtMain->Text(); }  // that is being said

    void OnBtnTap();
    void SetNextText();
    void SwitchCharacter();  // who came to the next text stays

protected:
    void OnShowScreen() override;
    void OnExitScreen() override;
    void Tick() override;
    void OnDeviceBackButtonPressed(bool& isHandled) override;
    bool _pDoConfigureScreenLayerFrontEndCommon() const override { return false; }

private:
    void Initialise();
    void SetName(const std::string& key);
    void SetPosition(eCharacterPosition position);
    void AddText(ePopupCharacter character, const std::string& key);
    void Appear();
    void Begin();
    void SetTakesTaps(bool on);
    void SetNextCharacter(bool start);
    void Play(const std::string& clip) const;

    // Authored: two boxes, filled alike, of which one shows.
    Ref<Label> _txtMain, _txtName, _txtMain2, _txtName2;
    Ref<Image> _imgCharacter1, _imgCharacter2, _imgCharacter3, _imgCharacter4;  // in each: who speaks, who comes
    std::vector<Ref<Sprite>> _spriteCharacter;                                  // by ePopupCharacter
    Ref<ClipPlayer> _animation, _animation2;
    Ref<SceneObject> _topMessageBox, _bottomMessageBox;
    Ref<RectangleTransform> _placeBelow, _placeAside, _placeInPort, _placeUnderCards;  // of the lower one
    // Authored: the strip, for one text.
    Ref<Label> _txtRemark, _txtNameRemark;
    Ref<Image> _imgRemark;
    Ref<ClipPlayer> _remark;
    float _maxBlockTime = 1;  // seconds

    std::vector<ePopupCharacter> _characters;
    std::vector<std::string> _txt;
    int _index = 0;
    bool _exit = false, _hasLeft = false;  // the last text has been tapped away; and the flow knows
    std::string _localisedName;
    float _blockTime = 0;  // seconds
    bool __pIsInputBlocked = false;
};

// Stands on a box: its clips say when the next text comes, and who says it.
class UICharacterPopupTextPanel : public Component {
    DESCRIBED(UICharacterPopupTextPanel)
public:
    void AnimEventSwitchCharacter() { ScreenLayerCharacterPopup::_pInstance()->SwitchCharacter(); }
    void AnimEventSetNextText() { ScreenLayerCharacterPopup::_pInstance()->SetNextText(); }
};
