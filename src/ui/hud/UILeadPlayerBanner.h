// Who leads, and with what.
#pragma once

#include "runtime/core/SceneObject.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"

// Shows a name, a score and an icon, handed over together through SetData; Show and Hide switch
// the whole object and leave that data alone.
class UILeadPlayerBanner : public Component {
    DESCRIBED(UILeadPlayerBanner)
public:
    void Show() { Object().SetActive(true); }
    void Hide() { Object().SetActive(false); }
    void SetData(const std::string& name, const std::string& score, const Ref<Sprite>& icon);

private:
    // Authored.
    Ref<Label> _txtScore, _txtPlayersName;
    Ref<Image> _imgIcon;
};
