// Lessons between two battles. Each looks at what the player sees, and points at what leads on from there: so it knows
// the way wherever he goes meanwhile. Who sets sail has heard enough.
#pragma once

#include "tutorial/ModularFTUEBase.h"

class FrontEndModule : public ModularFTUEBase {
protected:
    using ModularFTUEBase::ModularFTUEBase;

    bool IsOver() const override;
    // Nothing but the pirate who speaks lies on it.
    static bool IsOnTop(const Ref<ScreenBase>& screen);
    static void PointOn(const Ref<ScreenBase>& screen, const Transform& target, float share = 1,
                        Vec2 part = ScreenLayerTutorialFinger::MIDDLE);
};

// From the home port to the trophy road.
class ModFtueHomeScreen : public FrontEndModule {
public:
    ModFtueHomeScreen();
    bool CheckTrigger() override;

protected:
    void OnExit() override;

private:
    static void ShowTopBar(bool on);
};

// What the road is for, and the way back.
class ModFtueTrophyRoad : public FrontEndModule {
public:
    ModFtueTrophyRoad();
    bool CheckTrigger() override;

protected:
    bool IsOver() const override;
};

// From a card to its upgrade.
class UpgradeModule : public FrontEndModule {
public:
    using FrontEndModule::FrontEndModule;

protected:
    void OnStart() override;
    void OnExit() override;
    // Each points at the next thing to tap, from wherever he is; true once he has got there, or has bought it.
    static bool LeadToLoadout();
    bool LeadToUpgrade(const std::string& id);
    static bool LeadHome();
    bool HasLeftCard();
    void GoBackByItself();
    static bool CanUpgrade(const std::string& id);

private:
    static void LeadBack();
    void OnUpgradeClicked() { _hasUpgradedClicked = true; }

    bool _hasUpgradedClicked = false;
};

class ModFtueUpgradeCharacter : public UpgradeModule {
public:
    ModFtueUpgradeCharacter();
    bool CheckTrigger() override;
};

class ModFtueShipUpgrade : public UpgradeModule {
public:
    ModFtueShipUpgrade();
    bool CheckTrigger() override;

private:
    static std::string Ship();
};

// To the next battle.
class ModFtuePlayBR : public FrontEndModule {
public:
    ModFtuePlayBR();
    bool CheckTrigger() override;
};
