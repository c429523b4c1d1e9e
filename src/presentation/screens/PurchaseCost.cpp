/*
 * Turns a cost into a short text and dresses a purchase button to match it. Both go by the type
 * alone, so the fields of the other types are ignored.
 */
#include "presentation/screens/PurchaseCost.h"

#include "runtime/core/Log.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"

namespace TovakEngine {

DESCRIBE(PurchaseCost, void, _pType, _pHardSoftCurrencyAmount, _pRealCurrencyPurchaseId, _pRewardAdPlacementId)

std::string PurchaseCost::ToString() const {
    // There is no default here: a value outside the enum falls through to the throw. SOFT_CURRENCY
    // with an amount of 50 gives "SOFT:50".
    switch (_pType) {
        case EType::NULL_: return "NULL";
        case EType::SOFT_CURRENCY: return "SOFT:" + ToText(_pHardSoftCurrencyAmount);
        case EType::HARD_CURRENCY: return "HARD:" + ToText(_pHardSoftCurrencyAmount);
        case EType::REAL_CURRENCY: return "REAL:" + _pRealCurrencyPurchaseId;
        case EType::REWARD_VIDEO_AD: return "RVAD:" + _pRewardAdPlacementId;
    }
    throw std::invalid_argument("Unhandled type: " + ToText(_pType));
}

void PurchaseCost::SetupPurchaseButtonHelper(std::span<const Ref<Image>> buttonImages, const Sprites& buttonSprites,
                                             Label& costText, const PurchaseCost& cost, const std::string& rvAdText) {
    const auto sprites = buttonSprites.find(cost._pType);
    for (size_t i = 0; i < buttonImages.size(); ++i) {
        // A type without an entry, or with too few sprites, leaves images without one, and these
        // are disabled: with three images and two sprites, the third goes. Images from an earlier,
        // longer set are cleared in this way.
        const bool hasSprite = sprites != buttonSprites.end() && i < sprites->second.size();
        const Ref<Sprite> sprite = hasSprite ? sprites->second[i] : nullptr;
        buttonImages[i]->SetSprite(sprite);
        buttonImages[i]->SetEnabled(bool(sprite));
    }
    switch (cost._pType) {
        case EType::SOFT_CURRENCY:
        case EType::HARD_CURRENCY: return costText.SetText(ToText(cost._pHardSoftCurrencyAmount));
        case EType::REAL_CURRENCY: return costText.SetText("$2.99");
        case EType::REWARD_VIDEO_AD: return costText.SetText(rvAdText);
        default: break;
    }
    // NULL_ and unknown types end here. Unlike ToString, this logs and empties the text instead of
    // throwing.
    Log::Error("[PurchaseCost] SetupPurchaseButtonHelper: Unexpected cost type: " + ToText(cost._pType));
    costText.SetText("");
}

}  // namespace TovakEngine
