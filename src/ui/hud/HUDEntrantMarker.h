// One ship's marker: its owner's name, health, and what it carries.
#pragma once

#include "runtime/core/SceneObject.h"
#include "runtime/interface/CanvasGroup.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/Slider.h"
#include "ui/hud/HUDLostHealth.h"
#include "ui/hud/HUDPlight.h"

class ActorVisualBoat;
class TextLocalisation;

// Stands over its ship on the screen; the farther from the camera, the smaller. All authored parts may be missing.
class HUDEntrantMarker : public Component {
    DESCRIBED(HUDEntrantMarker)
public:
    static constexpr float SPEED_MOVE_FILL = 1.5f;  // whole bars a second
    static constexpr float SPEED_FADE = 2;          // a second
    static constexpr float SCALE_MAX = 2;           // while the camera is far from the player, near others
    static constexpr float BAR_WIDTH = 160, BAR_WIDTH_OF_OTHERS = 130;
    static constexpr float SCALE_OF_OTHERS = 0.8f;  // against the marker of the player's own ship
    static constexpr float SCALE_OF_PLAYER_OVER_OTHERS = 0.7f;
    static constexpr float ALPHA_OVER_PLAYER = 0.3f;  // of a bar that lies across the player's ship
    // From the bar on, away from the ship.
    static constexpr float TO_NAME = 34, TO_PLIGHT = 50, TO_PRIZES = 82;
    static constexpr float SCALE_TO_READ = 0.45f;            // smaller names are only in the way
    static constexpr float HEALTH_GREEN_THRESHOLD = 0.333f;  // below it the bar is red

    static constexpr float BELOW_HULL = -84;  // from the ship's place on the water, in units of an opponent's marker
    // Seconds: how long a ship has to be in the way before the bar changes sides, how long it stays there then at least, and
    // how long when it could go home.
    static constexpr float TIME_TO_DECIDE = 0.3f, TIME_TO_SETTLE = 1.5f, TIME_AWAY = 12;

    ActorVisualBoat* _pTarget() const { return _target.Get(); }
    int _pActorId() const;  // -1: no ship
    float _pTargetAlpha() const;

    void SetTarget(const Ref<ActorVisualBoat>& ship);  // or none
    void UpdateName();
    void UpdateTeamColours();
    void SetTeamColour(Colour colour);
    void SetChestNumber(int chests);
    void SetCoinNumber(int coins);
    void SetFlagVisibility(bool visible);
    void SetSkullVisibility(bool visible);
    void SetZombieVisibility(bool visible);  // never shown: the colour of the name tells it
    void SetCrownVisisbility(bool visible);
    void OnHealthSliderValueChanged();

    // ---- among others; units of the canvas ----

    void FollowShip();
    Rect _pHull() const;  // the ship with its sails
    Vec2 _pWay() const;   // that it makes next
    // A bar hangs over its ship or under it, at home in the middle, and points at it. Below the player's ship there is
    // seldom the smoke of his guns, or who he fires at.
    bool _pIsAtHomeBelow() const;
    Rect _pBar(bool isBelow = false) const;
    Rect _pBarWithSigns(bool isBelow) const;  // and what stands beside it
    bool _pIsBelow() const { return _isBelow; }
    void TakeSide(bool isBelow, bool isUrgent);
    Vec2 _pAside() const { return _aside; }
    void SlideTo(Vec2 aside);  // from the middle of its side
    void Push(Vec2 way);       // at once, until it slides on
    struct Room {
        float alpha = 1, scale = 1;  // of the bar
    };
    void MakeRoom(const Room& room) { _room = room; }
    void HideName(bool on) { _hidesName = on; }
    bool _pHidesName() const { return _hidesName; }
    // Where they have got to.
    Rect _pShownBar() const;       // with what stands beside it
    Rect _pShownPlight() const;    // none: empty
    Rect _pWordsOfPlight() const;  // the same, with what there is to read
    void HideWordsOfPlight(bool on);
    bool _pHidesWordsOfPlight() const { return _plight && _plight->_pHidesWords(); }
    Rect _pShownName() const;  // also while it is hidden
    const Room& _pRoom() const { return _room; }
    bool _pIsNearlySunk() const;

    void OnCreation() override;
    void AfterEachFrame() override;

private:
    void Listen(ActorVisualBoat& ship, bool on);
    void GiveWay();
    void PointAtShip();
    bool IsUnderFate() const;
    void ShowTrick();
    void StackOutwards() const;
    float HeightOf(bool isBelow) const;  // over its ship's place, in units of the marker
    RectangleTransform* Bar() const;     // or none
    Vec2 At(bool isBelow) const;         // from the place that the bar is authored at
    bool HasPlight() const;
    Rect AtPlight(const Rect& plate) const;
    Rect Signs() const;                               // the bar and what stands beside it, seen from its middle
    Rect Around(Vec2 shift, const Rect& part) const;  // on the canvas; a part seen from the bar's middle
    float Outwards() const { return _pIsBelow() ? -1.f : 1.f; }

    Ref<Label> _txtPlayerName;
    Ref<TextLocalisation> _tmpHelper;
    Colour _defualtNameColour;
    Ref<Material> _nameLook, _teamNameLook;  // teams' colours may be those of the sea
    Ref<CanvasGroup> _nameGroup;
    Colour _barOwn, _barEnemy;  // while it is well; teams have their own
    Colour _barOwnLow;          // no enemy's bar has it
    Ref<SceneObject> _goAlarm;  // in the bar, where health is missing: the player's own ship is nearly sunk,
    Ref<SceneObject> _goPrey;   // or another
    Ref<Sprite> _preyLook, _preyLookInHunt;
    Ref<SceneObject> _goFrost;  // whoever hits it freezes
    Ref<Image> _trick;          // a trick of its captain holds the player's ship, or one of his this ship
    Ref<Image> _trickPlate;
    Colour _ofOthers, _ofPlayer;  // that of the plate
    Ref<CanvasGroup> _canvasGroup;
    Ref<CanvasGroup> _barGroup;
    Ref<RectangleTransform> _tie;  // from another's bar to the ship, like the tail of a speech bubble
    Ref<Slider> _healthBarSlider;
    Ref<HUDLostHealth> _lostHealth;
    Ref<SceneObject> _healthBarFill_Green, _healthBarFill_Red;
    Ref<HUDPlight> _plight;  // stands where the player's own name does
    Ref<RectangleTransform> _prizes;
    Ref<SceneObject> _goLocalPlayer;  // marks the player's own ship
    Ref<SceneObject> _gameObjRedTeamIcon, _gameObjBlueTeamIcon;
    Ref<SceneObject> _gameObjFlagContainer, _gameObjRedFlag, _gameObjBlueFlag;
    Ref<SceneObject> _gameObjSkullContainer, _gameObjZombieContainer, _goCrown;
    Ref<SceneObject> _goChestsRoot, _goCoinRoot;
    Ref<Label> _txtChests, _txtCoins;

    Ref<ActorVisualBoat> _target;
    float _sideOfTrick = 1;  // of the bar: away from the player's ship
    int _team = -100;        // as shown; -100: none yet
    Vec2 _place;             // of the ship
    bool _isBelow = false;
    Vec2 _aside, _slide;  // where the bar should be, and how far it has got from where it is authored
    Vec2 _shift;          // the same, with the last push
    Room _room;
    bool _hidesName = false;
    float _sinceMove = TIME_AWAY, _sinceWish = 0;
    static inline float _referenceDistance = 33;  // metres from the camera to the player's own ship, once there is one
};
