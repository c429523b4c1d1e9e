// What the next level of a ship or sailor still takes: shards first, then gold. When all is there, its price.
#pragma once

#include <string>

#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/Slider.h"

class UpgradeBar : public Component {
    DESCRIBED(UpgradeBar)
public:
    // One that doesn't call stays calm when all is there.
    void Show(const std::string& internalId, bool calls = true);

private:
    void ShowWay(double reached, double wanted, bool isGold, bool calls = false) const;

    // Authored.
    Ref<Slider> _bar;
    Ref<Image> _imgFilled, _imgShard, _imgCoin;
    Ref<Label> _txtAmount;
    Colour _colourShards, _colourGold, _colourReady;
};
