// A data asset that holds one record.
#pragma once

#include "runtime/core/DataAsset.h"

namespace TovakEngine {

template <class T>
class SerializableWrapper : public DataAsset {
public:
    const T& _pData() const { return _data; }

protected:
    T _data;

private:
    DESCRIBE_TEMPLATE(SerializableWrapper, DataAsset, _data)
};

// Settings that are loaded once. AssetT is the deriving class itself. The name counts at the first successful load only.
template <class AssetT, class SettingsT>
class ResourceLoadedSettings : public SerializableWrapper<SettingsT> {
public:
    static AssetT* GetInstance(const std::string& resourceName) {
        if (!_instance) _instance = Resources::Load<AssetT>(resourceName);
        return _instance.Get();
    }
    static SettingsT GetSettings(const std::string& resourceName) {
        const AssetT* const instance = GetInstance(resourceName);
        return instance ? instance->_pData() : SettingsT();
    }
    static bool Exists(const std::string& resourceName) { return GetInstance(resourceName) != nullptr; }
    static std::string LOG_TAG() { return "[ResourceLoadedSettings:" + TypeOf<SettingsT>().FullName() + "] "; }

private:
    static inline Ref<AssetT> _instance;

    using Base = SerializableWrapper<SettingsT>;
    DESCRIBE_TEMPLATE(ResourceLoadedSettings, Base)
};

}  // namespace TovakEngine
