// Warns the player of another ship's trick that strikes all around it: a red ring on the water, as wide as it reaches. Where
// there are several, only the one that he has to mind first is strong.
#pragma once

#include <optional>

#include "progression/eAbility.h"
#include "runtime/core/Event.h"
#include "runtime/interface/CanvasGroup.h"

class ActorLogicBoat;

class Menace : public Component {
    DESCRIBED(Menace)
public:
    static constexpr float TIME_SHOWN = 0.7f;  // seconds at least, of what goes on
    static constexpr float MARGIN = 2;         // metres: who is as near to the ring has to see it, too
    static constexpr float FADES = 5;          // a second
    static constexpr float QUIET = 0.22f;      // of the alpha

    // In each frame in which the player's ship is in such a ring: which trick, and the seconds until it strikes.
    static inline Event<eAbility, float> _OnPlayerInRing;

    void EachFrame() override;
    void AfterEachFrame() override;
    void OnDeactivation() override { _danger = 0; }

private:
    struct Threat {
        eAbility trick;
        float radius;     // metres
        float time = 0;   // seconds until it strikes
        float share = 1;  // of the warning's time that has passed
    };
    std::optional<Threat> FindThreat() const;  // to the player's ship
    float LeastDistanceToPlayer(float time) const;
    float Warn(const Threat& threat);  // answers how great the danger is
    bool IsWorst(float danger);

    static inline Ref<Menace> _worst;

    // Authored.
    Ref<ActorLogicBoat> _ship;
    Ref<CanvasGroup> _ring;  // a metre wide
    Ref<Transform> _growth;  // fills the ring when it strikes

    float _left = 0;    // seconds until the ring fades
    float _danger = 0;  // 0: none; from 1 on the player is in the ring
};
