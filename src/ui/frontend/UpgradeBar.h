// What the next level of a ship or sailor still takes: shards first, then gold. When all is there, its price.
#pragma once

#include <string>

#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/Slider.h"

class UpgradeBar : public Component {
    DESCRIBED(UpgradeBar)
public:
    void Show(const std::string& internalId);

private:
    void ShowWay(double reached, double wanted, bool isGold) const;

    // Authored.
    Ref<Slider> _bar;
    Ref<Image> _imgFilled, _imgShard, _imgCoin;
    Ref<Label> _txtAmount;
    Colour _colourShards, _colourGold, _colourReady;
};
