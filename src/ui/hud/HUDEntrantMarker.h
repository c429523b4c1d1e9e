// One ship's marker: its owner's name, health, and what it carries.
#pragma once

#include "runtime/core/SceneObject.h"
#include "runtime/interface/CanvasGroup.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/Slider.h"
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
    static constexpr float SCALE_OF_OTHERS = 0.8f;           // against the marker of the player's own ship
    static constexpr float ALPHA_OVER_PLAYER = 0.3f;         // of a bar that lies across the player's ship
    static constexpr float SCALE_TO_READ = 0.3f;             // smaller names are only in the way
    static constexpr float HEALTH_GREEN_THRESHOLD = 0.333f;  // below it the bar is red

    // Seen from the ship's place on the water, in units of an opponent's marker.
    static constexpr Vec2 HULL_SIZE{130, 150};
    static constexpr float HULL_MIDDLE = 25, BELOW_HULL = -80;
    // Seconds: how long a ship has to be in the way before the bar changes sides, and how long it stays there then.
    static constexpr float TIME_TO_DECIDE = 0.35f, TIME_TO_SETTLE = 2.5f;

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

    Rect _pBar() const;       // over the ship, where the health bar is at home
    Rect _pBarBelow() const;  // under the hull
    Rect _pHull() const;      // the ship with its sails
    bool _pIsBelow() const { return _isBelow; }
    bool _pCanGoBelow() const;  // what a ship carries and the player's own mark stay above
    // Whether the bar hangs under the hull from now on.
    bool ChooseSide(bool wantsBelow, bool atOnce);
    void MakeRoom(float lift, bool hidesName, bool isOverPlayer);

    void OnCreation() override;
    void AfterEachFrame() override;

private:
    void Listen(ActorVisualBoat& ship, bool on);
    void Place(const ActorVisualBoat& ship);
    void PointAtShip();
    Rect Around(float x, float y, Vec2 size) const;  // seen from the ship, as large as the marker

    Ref<Label> _txtPlayerName;
    Ref<TextLocalisation> _tmpHelper;
    Colour _defualtNameColour;
    Ref<Material> _nameLook, _teamNameLook;  // teams' colours may be those of the sea
    Ref<CanvasGroup> _nameGroup;
    Colour _barOwn, _barEnemy;  // while it is well; teams have their own
    Colour _barOwnLow;          // no enemy's bar has it
    Ref<SceneObject> _goAlarm;  // by the last health of the player's own ship
    Ref<CanvasGroup> _canvasGroup;
    Ref<CanvasGroup> _barGroup;
    Ref<RectangleTransform> _tie;  // from another's bar to the ship, like the tail of a speech bubble
    Ref<Slider> _healthBarSlider;
    Ref<SceneObject> _healthBarFill_Green, _healthBarFill_Red;
    Ref<HUDPlight> _plight;           // stands where the player's own name does
    Ref<SceneObject> _goLocalPlayer;  // marks the player's own ship
    Ref<SceneObject> _gameObjRedTeamIcon, _gameObjBlueTeamIcon;
    Ref<SceneObject> _gameObjFlagContainer, _gameObjRedFlag, _gameObjBlueFlag;
    Ref<SceneObject> _gameObjSkullContainer, _gameObjZombieContainer, _goCrown;
    Ref<SceneObject> _goChestsRoot, _goCoinRoot;
    Ref<Label> _txtChests, _txtCoins;

    Ref<ActorVisualBoat> _target;
    int _team = -100;  // as shown; -100: none yet
    float _lift = 0;   // above its place
    bool _isBelow = false, _hidesName = false, _isOverPlayer = false;
    float _sinceMove = 2 * TIME_TO_SETTLE, _sinceWish = 0;
    static inline float _referenceDistance = 33;  // metres from the camera to the player's own ship, once there is one
};
