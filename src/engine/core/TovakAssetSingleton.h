// Base of data assets of which one exists.
#pragma once

#include "engine/core/TovakAssetReference.h"

template <class T>
class TovakAssetSingleton : public DataAsset {
public:
    // The packaged asset named like the class, else the one in TovakAssetReference, else, with a warning, a default one.
    // Never none.
    static Ref<T> _pInstance() {
        if (_instance) return _instance;
        _instance = Resources::Load<T>(TypeOf<T>().Name());
        if (!_instance) _instance = TovakAssetReference::GetAsset<T>();
        if (!_instance) {
            Log::Warning(
                "[" + TypeOf<T>().FullName() +
                "] not found: does the asset exist, is it among the packaged resources, or has it been added to "
                "the TovakAssetReference?");
            _instance = DataAsset::Make<T>();
        }
        _instance->Initialise();
        return _instance;
    }
    static bool _pExists() { return bool(_instance); }  // without loading

    virtual void Initialise() {}  // after each lookup

private:
    static inline Ref<T> _instance;

    DESCRIBE_TEMPLATE(TovakAssetSingleton<T>, DataAsset)
};
