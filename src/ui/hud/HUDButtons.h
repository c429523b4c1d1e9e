// What the player's thumb finds on the right: the guns, the crew's tricks, and the way ashore.
#pragma once

#include <array>

#include "runtime/animation/TweenPlayer.h"
#include "runtime/interface/Button.h"
#include "ui/hud/AbilityInterface.h"

// They are for the player's ship, if there is one, which the screen beside them finds.
class HUDButtons : public Component {
    DESCRIBED(HUDButtons)
public:
    void BeginMatch();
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
    std::vector<Ref<AbilityInterface>> _abilityInterfaces;
    Ref<Button> _dock;

    bool _usesFireLayout = false;
};
