// What something costs, and the button that says so.
#pragma once

#include <map>
#include <span>

#include "runtime/core/Enum.h"

class Image;
class Label;
class Sprite;

namespace TovakEngine {

struct PurchaseCost {
    DESCRIBED(PurchaseCost)
    enum class EType { NULL_ = 0, SOFT_CURRENCY = 1, HARD_CURRENCY = 2, REAL_CURRENCY = 3, REWARD_VIDEO_AD = 4 };

    EType _pType = EType::NULL_;
    int _pHardSoftCurrencyAmount = 0;
    std::string _pRealCurrencyPurchaseId;  // in the shop
    std::string _pRewardAdPlacementId;

    std::string ToString() const;  // throws for an unknown type

    using Sprites = std::map<EType, std::vector<Ref<Sprite>>>;  // one for each image
    static void SetupPurchaseButtonHelper(std::span<const Ref<Image>> buttonImages, const Sprites& buttonSprites,
                                          Label& costText, const PurchaseCost& cost, const std::string& rvAdText);
};
DESCRIBE_ENUM(PurchaseCost::EType, NULL_, SOFT_CURRENCY, HARD_CURRENCY, REAL_CURRENCY, REWARD_VIDEO_AD)

}  // namespace TovakEngine
