// Data assets that are packaged with a scene instead of by name.
#pragma once

#include "engine/core/TovakComponentSingleton.h"
#include "runtime/core/DataAsset.h"

class TovakAssetReference : public TovakComponentSingleton<TovakAssetReference> {
    DESCRIBED(TovakAssetReference)
public:
    // The first asset of the class, in the order of the list, or none.
    template <class T>
    static T* GetAsset() {
        if (!_assetsCache) _assetsCache = GetAllAssets();
        for (const auto& asset : *_assetsCache)
            if (T* found = dynamic_cast<T*>(asset.Get())) return found;
        return nullptr;
    }
    // Hands the list over: the component keeps nothing.
    static Array<Ref<DataAsset>> GetAllAssets();

    void OnDestruction() override;

private:
    Array<Ref<DataAsset>> _assets;

    static inline std::optional<Array<Ref<DataAsset>>> _assetsCache;  // an empty list counts as well
};
