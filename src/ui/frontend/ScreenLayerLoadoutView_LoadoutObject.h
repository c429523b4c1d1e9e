// The ship or a member of the crew that somebody else sails with.
#pragma once

#include "net/UserData.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"
#include "ui/frontend/UIPortraits.h"

enum class eLoadOutObject;

class ScreenLayerLoadoutView_LoadoutObject : public Component {
    DESCRIBED(ScreenLayerLoadoutView_LoadoutObject)
public:
    void Configure(const UserData& userData, eLoadOutObject slot);

private:
    // Authored.
    Ref<UIPortraits> _portraits;
    Ref<Image> _imgPortraitFrame, _imgAbility;
    Ref<Label> _txtLevel;
    Ref<Image> _imgLevelBadge;
};
