// The three cards of the home port.
#pragma once

#include "tutorial/ControllerModularFTUE.h"
#include "ui/frontend/HomeScreenCard.h"

enum class eLoadOutObject;

class HomeScreenCardHolder : public Component {
    DESCRIBED(HomeScreenCardHolder)
public:
    static constexpr float CARD_DROP_IN_STAGGER_TIME = 0.2f;  // seconds

    bool _pHasLoadoutChangedSinceLastAnimateIn() const { return _hasChanged; }
    void AnimateIn(float delay);  // seconds until the first one drops

    void OnCreation() override;
    void BeforeFirstFrame() override { PointToUpgrade(); }
    void OnDestruction() override;

private:
    void UpdateCards() const;
    void OnLoadoutChanged(eLoadOutObject);
    void OnProgressChanged(std::string, int) { PointToUpgrade(); }
    void OnGoldChanged(double) { PointToUpgrade(); }
    void OnLessonOver(ControllerModularFTUE::eModularFtueIds) { PointToUpgrade(); }
    void PointToUpgrade() const;  // one at a time

    Ref<HomeScreenCard> _card_Crew1, _card_Crew2, _card_Ship;  // authored
    bool _hasChanged = true;
};
