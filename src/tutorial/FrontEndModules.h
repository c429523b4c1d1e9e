// Lessons between two battles. Each points at what leads on from there; who sets sail has heard enough.
#pragma once

#include "tutorial/ModularFTUEBase.h"

class FrontEndModule : public ModularFTUEBase {
protected:
    using ModularFTUEBase::ModularFTUEBase;

    void OnExit() override { StopSpeaking(); }  // elsewhere it would mean nothing
    bool IsOver() const override;
    // As long as that can be seen.
    static void PointOn(const Ref<ScreenBase>& screen, const Transform& target, float share = 1,
                        Vec2 part = ScreenLayerTutorialFinger::MIDDLE);
    static void ShowTopBar(bool on);  // coins and settings of the port
};

// From the home port to the trophy road.
class ModFtueHomeScreen : public FrontEndModule {
public:
    ModFtueHomeScreen();
    bool CheckTrigger() override;

protected:
    void OnExit() override;
};

// What the road is for, and the way back.
class ModFtueTrophyRoad : public FrontEndModule {
public:
    ModFtueTrophyRoad();
    bool CheckTrigger() override;

protected:
    bool IsOver() const override;
};

// From a card to its upgrade. Whoever gets there by another way has learnt it; whoever goes elsewhere is taught when he
// looks at his cards again.
class UpgradeModule : public FrontEndModule {
public:
    using FrontEndModule::FrontEndModule;
    void Update() override;

protected:
    void OnStart() override;
    void OnExit() override;
    void AddUpgrade(const std::function<std::string()>& whose);
    static void HoldCards(bool on);  // they don't scroll, and there is no way back
    static bool CanUpgrade(const std::string& id);
    bool _pIsPutOff() const { return _isPutOff; }

private:
    static void PointAtCard(const std::string& id);
    void OnUpgradeClicked() { _hasUpgradedClicked = true; }

    int _stepAfterUpgrade = 0;
    bool _hasUpgradedClicked = false, _hasSeenCards = false, _isPutOff = false;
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

protected:
    void OnStart() override;
    void OnExit() override;

private:
    static std::string Ship();
    void OnShipTabClicked() { _isOnShipTab = true; }

    bool _isOnShipTab = false;
};

// To the next battle.
class ModFtuePlayBR : public FrontEndModule {
public:
    ModFtuePlayBR();
    bool CheckTrigger() override;
};
