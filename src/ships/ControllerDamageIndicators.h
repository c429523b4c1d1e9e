// Numbers that rise from a ship that is hit, one after the other. What the player deals to a ship, what his own takes and
// what it gets back is one number each, which grows as long as it is there.
#pragma once

#include <queue>
#include <vector>

#include "progression/eHarm.h"
#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class Camera;
class DamageIndicator;
class Image;
class Label;
class Sprite;

// What a hit means to the player at this machine.
enum class eHit { OF_OTHERS, DEALT, TAKEN, HEALED };

class ControllerDamageIndicators {
public:
    static constexpr float TIME_BETWEEN_INDICATOR_SHOW = 0.12f;  // seconds

    // At which place they appear; without one there are none.
    explicit ControllerDamageIndicators(const Ref<Transform>& transSpawn) : _transSpawnTally(transSpawn) {}
    void Initialise();

    void TallyDamage(float amount, int type, eHit hit = eHit::OF_OTHERS, eHarm harm = eHarm::NONE) {
        _damages.push({type, amount, hit, harm});
    }
    void TallyHealing(float amount);  // what comes in short order is one number
    void Update();
    void SpawnDamageTally(int amount, int type, eHit hit = eHit::OF_OTHERS, eHarm harm = eHarm::NONE);  // at once
    void OnOwnerDeath();                                   // what is left, as one number
    void _pBarHeight(float value) { _barHeight = value; }  // of the player's ship, over its place on the water: units

private:
    struct DamageToDisplay {
        int _type;
        float _amount;
        eHit _hit;
        eHarm _harm;
    };

    // One that is there, and concerns the player.
    struct Sum {
        eHit _hit;
        eHarm _harm;  // the last one
        int _amount;
        float _left = 0;  // seconds
        Ref<DamageIndicator> _number;
    };

    void KeepUpWithShip();
    void Add(int amount, int type, eHit hit, eHarm harm);
    DamageIndicator* Spawn() const;  // none, when it wouldn't be seen
    Vec2 BesideBar(eHit hit) const;
    void ShowSum(Sum& sum, int type);
    void UpdateHealing();

    float _timerDamageTally = 0;
    float _healed = 0, _untilHealingShows = 0;  // health; seconds
    size_t _shown = 0;                          // so far
    float _barHeight = -84;
    Ref<Transform> _transSpawnTally;
    std::queue<DamageToDisplay> _damages;
    std::vector<Sum> _sums;
    Vec3 _place;  // of the ship, in the last frame
};

// One of them: it pops up, rises, and goes back to its pool.
class DamageIndicator : public Component {
    DESCRIBED(DamageIndicator)
public:
    static constexpr float RISE_RATE = 3.5f, TIME_LIFE = 1;  // metres a second; seconds

    void _pText(const std::string& text);
    void _pDamageType(int type, eHit hit = eHit::OF_OTHERS);
    void _pSize(float size);   // at rest
    void _pPlace(Vec2 place);  // on the screen, beside where it stands; metres
    void StandBeside(Vec2 end,
                     const Ref<Sprite>& cause);  // to the right of that place, after a picture of what it is from
    void _pBurst(float size) { _burst = size; }  // at first, in its size at rest
    static void Say(const std::string& word, Vec3 place);             // on the sea
    static void ShowPicture(const Ref<Sprite>& picture, Vec3 place);  // of what has kept a ball off

    void EachFrame() override;

private:
    static DamageIndicator* Take(const std::string& text, Vec3 place);
    Label* Text();
    float Swell() const;

    Colour _colourDefault, _colourFire, _colourDealt, _colourTaken, _colourHealed;  // authored
    Ref<SceneObject> _picture;                                                      // authored; of what it comes from
    Ref<Image> _icon;                                                               // authored, in it
    float _timerLife = 0;                                                           // seconds since its text was set
    float _size = 1, _burst = 1;
    Ref<Label> _textMesh;
};
