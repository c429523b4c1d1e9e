// Around the player's ship: from where it was hit just now. Who lies beside it needs no arc, which would only cover him.
#pragma once

#include <vector>

#include "runtime/interface/CanvasGroup.h"

class HUDHitFrom : public Component {
    DESCRIBED(HUDHitFrom)
public:
    static constexpr float TIME_SHOWN = 0.9f;  // seconds
    static constexpr float BESIDE = 14;        // metres

    void OnActivation() override;
    void OnDeactivation() override;
    void AfterEachFrame() override;

private:
    void OnDamage(float amount, int actor, int damager);

    std::vector<Ref<CanvasGroup>> _arcs;  // authored: above the middle of their places, which turn
    struct Hit {
        int damager = -1;
        float left = 0;  // seconds
    };
    std::vector<Hit> _hits;  // one for each arc
};
