#include "engine/core/TovakAssetReference.h"

DESCRIBE(TovakAssetReference, TovakComponentSingleton<TovakAssetReference>, _assets)

Array<Ref<DataAsset>> TovakAssetReference::GetAllAssets() {
    const auto instance = _pInstance();
    return instance ? std::exchange(instance->_assets, {}) : Array<Ref<DataAsset>>();
}

void TovakAssetReference::OnDestruction() { _assetsCache.reset(); }
