// What the player's thumb finds on the right: the guns, the crew's tricks, and the way ashore.
#pragma once

#include <array>

#include "runtime/animation/TweenPlayer.h"
#include "runtime/interface/Button.h"
#include "ui/hud/AbilityInterface.h"
#include "ui/hud/HUDAside.h"

class ActorVisualBoat;

// They are for the player's ship, if there is one, which the screen beside them finds.
class HUDButtons : public Component {
    DESCRIBED(HUDButtons)
public:
    static constexpr int MOST_VOLLEYS_IN_VAIN = 3;

    void BeginMatch();
    void Hide();  // guns and tricks
    void HideDock();
    void Follow(const Ref<ActorLogicBoat>& ship);  // each frame
    bool Fire(const Ref<ActorLogicBoat>& ship);    // whether it could be asked to
    static void Dock(const Ref<ActorLogicBoat>& ship);

    bool _pUsesFireLayout() const { return _usesFireLayout; }
    void UseFireLayout(bool on);

    void RegisterAbilities(ActorLogicBoat& ship);
    void UnRegisterAllAbilities();

    // 0 fire, 1 the lower trick, 2 the upper one.
    void HideAll();
    void ShowButton(int button);
    void FlashButton(int button);  // only one that shows

    const std::vector<Ref<AbilityInterface>>& _pAbilityInterfaces() const { return _abilityInterfaces; }
    bool _pIsShowingDock() const { return _dock && _dock->IsInteractable(); }
    const Ref<Button>& _pDock() const { return _dock; }
    Transform& _pTransFire() const { return _fireGroup->transform(); }
    Transform& _pTransLower() const { return _lowerGroup->transform(); }
    Transform& _pTransUpper() const { return _upperGroup->transform(); }

private:
    void FollowGuns(const Ref<ActorLogicBoat>& ship);
    void FollowDock(const Ref<ActorLogicBoat>& ship);
    void Shoot(const ActorLogicBoat& ship);
    void CountVolley(const ActorLogicBoat& ship, bool hits);
    void TellReach(ActorVisualBoat& ship);
    struct Group {
        Ref<CanvasGroup> group;
        Ref<TweenPlayer> flash;
    };
    std::array<Group, 3> Groups() const;

    // Authored.
    Ref<SceneObject> _withFire, _withoutFire;  // one of them shows
    Ref<CanvasGroup> _fireGroup, _lowerGroup, _upperGroup;
    Ref<TweenPlayer> _fireFlash, _lowerFlash, _upperFlash;
    Ref<Transform> _fire;
    Ref<Image> _fireFill;
    // That fill: nobody would be hit, somebody, and one who freezes the player.
    Ref<Sprite> _fillInVain, _fillHits, _fillIcy;
    Ref<Image> _fireLevel;  // the same along the rim, clear to see even while a ship lies beneath
    Colour _levelInVain, _levelHits, _levelIcy;
    Ref<SceneObject> _iceWarning;  // with the last
    Ref<SceneObject> _fireCall;    // round the guns' button, while somebody is there to be hit
    std::vector<Ref<AbilityInterface>> _abilityInterfaces;
    Ref<Button> _dock;
    Ref<HUDAside> _aside;

    int _volleysInVain = 0;                                  // one after the other
    bool _wasToldToAim = false, _wasToldToTurnAway = false;  // once a battle
    double _tellsReachFrom = 0;                              // Time::Now()
    double _firesUntil = 0;                                  // Time::Now(): as soon as the guns can
    bool _usesFireLayout = false;
};
