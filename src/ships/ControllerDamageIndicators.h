// Numbers that rise from a ship that is hit, one after the other.
#pragma once

#include <queue>

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class Label;

class ControllerDamageIndicators {
public:
    static constexpr float TIME_BETWEEN_INDICATOR_SHOW = 0.5f;  // seconds

    // At which place they appear; without one there are none.
    explicit ControllerDamageIndicators(const Ref<Transform>& transSpawn) : _transSpawnTally(transSpawn) {}
    void Initialise();

    void TallyDamage(float amount, int type) { _damages.push({type, amount}); }
    void Update();
    void SpawnDamageTally(int amount, int type) const;  // at once
    void OnOwnerDeath();                                // what is left, as one number

private:
    struct DamageToDisplay {
        int _type;
        float _amount;
    };

    float _timerDamageTally = 0;
    Ref<Transform> _transSpawnTally;
    std::queue<DamageToDisplay> _damages;
};

// One of them: it rises, and goes back to its pool.
class DamageIndicator : public Component {
    DESCRIBED(DamageIndicator)
public:
    static constexpr float RISE_RATE = 3.5f, TIME_LIFE = 1;  // metres a second; seconds

    void _pText(const std::string& text);
    void _pDamageType(int type);

    void EachFrame() override;

private:
    Label* Text();

    Colour _colourDefault, _colourFire;  // authored
    float _timerLife = 0;                // seconds since its text was set
    Ref<Label> _textMesh;
};
