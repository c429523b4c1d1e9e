// A computer's captain: decides what its ship does next. On a player's ship it keeps its hands off.
#pragma once

#include "ships/captains/BehaveBoat.h"

class ControllerIslandHop;
class ControllerIslandShop;

class BehaveBoatRoot : public BehaveBoat {
public:
    static constexpr int ID = eBehaviourProject::BOAT_ROOT;
    int _pBehaviourType() const override { return ID; }

    void InitialiseData() override;
    void OnFixedUpdate() override;

private:
    static constexpr float NORM_DIST_MAX = 0.85f;  // of the battle area's radius: beyond, it turns back
    static constexpr float TIME_BETWEEN_CHEST_CONSIDERATION_MAX = 10;

    void ChooseMove();
    void StartRoaming();
    void ChooseFightOrChest();
    // In place of the present move: the one below, or else a new one. None when the present one is of that class.
    template <class T>
    T* MoveInstead();

    bool _pIsBot() const;
    // Within reach, and none while there is nothing to be had on land.
    bool _pHasIslandGame() const;
    Ref<ControllerIslandShop> FindShop() const;
    Ref<ControllerIslandHop> FindChestIsland(Vec3& dock) const;
    float _pTimeTillNextIslandCheck() const;

    float _timerIslandChoice = 0;  // seconds until it thinks again whether to leave a fight for a chest
};
