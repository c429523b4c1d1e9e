// What an ability does.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"
#include "progression/Ability.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"

class ScreenLayerAbilityInfo : public ScreenBaseProject<ScreenLayerAbilityInfo> {
    DESCRIBED(ScreenLayerAbilityInfo)
public:
    // Writes straight into the widgets and keeps no copy of the ability, so it has to be called
    // again for another one.
    void SetAbility(eAbility ability);

protected:
    bool _pShowLayerFrontEndCommon() const override { return true; }
    void ConfigureLayerFrontEndCommon() override;

private:
    // Expects a range other than NA, which SetAbility sorts out beforehand.
    void ShowRange(Ability::eRange range);

    // Authored.
    Ref<Image> _imgAbilityIcon;
    Ref<Label> _txtTitle, _txtDescription;
    Ref<Image> _imgInUse;
    Ref<Label> _txtRange, _txtDescShort;
    // Order matters: the pip at index i is lit for ranges of value i and above.
    std::vector<Ref<Image>> _rangeBarPips;  // as many as there are ranges
    Colour _rangeColorShort, _rangeColorMedium, _rangeColorLong;
    Ref<Transform> _transContent;
    Ref<SceneObject> _goRangePanel;
};
