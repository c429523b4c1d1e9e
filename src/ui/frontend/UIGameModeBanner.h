// Names what is fought for, and where.
#pragma once

#include "match/ControllerGameRules.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"

class UIGameModeBanner : public Component {
    DESCRIBED(UIGameModeBanner)
public:
    void SetBanner(const ControllerGameRules::GameRuleData& gameRuleData);
    void OnBtnEventInfo() {}

private:
    Ref<Image> _imgGameIcon;             // authored
    Ref<Label> _txtTitle, _txtSubtitle;  // authored
};
