// One ship's marker: its owner's name, health, and what it carries.
#pragma once

#include "runtime/core/SceneObject.h"
#include "runtime/interface/CanvasGroup.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/Slider.h"

class ActorVisualBoat;
class TextLocalisation;

// Stands over its ship on the screen; the farther from the camera, the smaller. All authored parts may be missing.
class HUDEntrantMarker : public Component {
    DESCRIBED(HUDEntrantMarker)
public:
    static constexpr float SPEED_MOVE_FILL = 1.5f;           // whole bars a second
    static constexpr float SPEED_FADE = 2;                   // a second
    static constexpr float SCALE_MAX = 2;                    // while the camera is far from the player, near others
    static constexpr float HEALTH_GREEN_THRESHOLD = 0.333f;  // below it the bar is red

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

    void AfterEachFrame() override;

private:
    void Listen(ActorVisualBoat& ship, bool on);
    void Place(const ActorVisualBoat& ship);

    Ref<Label> _txtPlayerName;
    Ref<TextLocalisation> _tmpHelper;
    Colour _defualtNameColour;
    Ref<Material> _nameLook, _teamNameLook;  // teams' colours may be those of the sea
    Ref<CanvasGroup> _canvasGroup;
    Ref<Slider> _healthBarSlider;
    Ref<SceneObject> _healthBarFill_Green, _healthBarFill_Red;
    Ref<SceneObject> _gameObjRedTeamIcon, _gameObjBlueTeamIcon;
    Ref<SceneObject> _gameObjFlagContainer, _gameObjRedFlag, _gameObjBlueFlag;
    Ref<SceneObject> _gameObjSkullContainer, _gameObjZombieContainer, _goCrown;
    Ref<SceneObject> _goChestsRoot, _goCoinRoot;
    Ref<Label> _txtChests, _txtCoins;

    Ref<ActorVisualBoat> _target;
    int _team = -100;                             // as shown; -100: none yet
    static inline float _referenceDistance = 33;  // metres from the camera to the player's own ship, once there is one
};
