// Who leads, and with what.
#pragma once

#include "progression/eGameTypes.h"
#include "runtime/core/SceneObject.h"
#include "runtime/interface/Label.h"

class UILeadPlayerBanner : public Component {
    DESCRIBED(UILeadPlayerBanner)
public:
    void Show() { Object().SetActive(true); }
    void Hide() { Object().SetActive(false); }
    void SetData(const std::string& name, const std::string& score, eGameTypes gameType);
    void ResetIcon() { ShowIcon(eGameTypes::NONE); }

private:
    void ShowIcon(eGameTypes gameType) const;

    // Authored.
    Ref<Label> _txtScore, _txtPlayersName;
    Ref<SceneObject> _goDeathMatchIcon, _goDDIcon, _goHuntIcon;

    eGameTypes _currentGametype = eGameTypes::NONE;
};
