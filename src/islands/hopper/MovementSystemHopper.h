// A pirate's moves, and what his animation is told of him.
#pragma once

#include "actors/MovementSystemProject.h"

class ActorVisualIslandHopper;

// His animation has four layers: 0 stands, 1 moves, 2 strikes, 3 dances.
class MovementSystemHopper : public MovementSystemProject {
public:
    static constexpr float LAYER_WEIGHT_SPEED_CHANGE = 8;             // a second
    static constexpr float TIME_FIDGET_MIN = 4, TIME_FIDGET_MAX = 8;  // seconds
    static constexpr int NUM_FIDGETS = 4;

    explicit MovementSystemHopper(ActorVisualBase& actor);

    bool _pIsFlying() const;
    bool _pIsHopping() const;
    bool _pIsCelebrating() const;
    // What was under way ends without its last part: nobody lands, and nobody goes home.
    void DropAllMoves();
    bool _pIsDropping() const { return _isDropping; }

    static bool IsHopperMove(uint32_t hash);
    int GetMovePriority(uint32_t hashId) const override;
    std::string GetMoveNameFromHash(uint32_t hashId) const override;
    void SetUpMoveChains() override;

    void Initialise() override;
    void ShutDown() override { DropAllMoves(); }
    void Tick() override;

private:
    void TellAnimator();
    void BlendLayers();
    void BlendLayer(int layer, bool on);
    void Fidget();

    Ref<ActorVisualIslandHopper> _actorOwnerVisHopper;
    float _layerWeights[4] = {1, 0, 0, 0};
    float _timerFidget;  // seconds
    bool _isDropping = false;
};
