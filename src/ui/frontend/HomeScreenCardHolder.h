// The three cards of the home port.
#pragma once

#include "ui/frontend/HomeScreenCard.h"

enum class eLoadOutObject;

class HomeScreenCardHolder : public Component {
    DESCRIBED(HomeScreenCardHolder)
public:
    static constexpr float CARD_DROP_IN_STAGGER_TIME = 0.2f;  // seconds

    bool _pHasLoadoutChangedSinceLastAnimateIn() const { return _hasChanged; }
    void AnimateIn(float delay);  // seconds until the first one drops

    void OnCreation() override;
    void OnDestruction() override;

private:
    void UpdateCards() const;
    void OnLoadoutChanged(eLoadOutObject);

    Ref<HomeScreenCard> _card_Crew1, _card_Crew2, _card_Ship;  // authored
    bool _hasChanged = true;
};
