// Where save data is kept: a flat store of typed values, loaded and saved as a whole.
#pragma once

#include "persistence/TypedValues.h"
#include "runtime/core/Event.h"

namespace TovakEngine {

// Told of the result, within the call or later.
using DOnLoadSaveResult = Callback<void(bool success)>;

class ISaveDataBackend : public Referable, public TypedStore<ISaveDataBackend> {
public:
    virtual std::string _pSaveDataBackendId() const = 0;
    virtual bool _pIsAccessible() const = 0;  // whether it can load and save now
    // Throws where the store is always accessible: ask only one that is not.
    virtual Event<>& _pOnAccessibleStateChanged() = 0;

    virtual bool HasKey(const std::string& key) = 0;
    virtual void DeleteKey(const std::string& key) = 0;
    // Makes the stored state current.
    virtual void Load(const DOnLoadSaveResult& onResult) = 0;
    // Makes the current state last.
    virtual void Save(const DOnLoadSaveResult& onResult) = 0;

    // Times are kept as texts, to the second.
    template <class T>
    T Get(const std::string& key, const T& defaultValue) {
        if constexpr (std::is_same_v<T, DateTime>) {
            return ParseSavedDateTime(Get(key, SaveText())).value_or(defaultValue);
        } else {
            const SaveValue value = Read(key, defaultValue);
            const T* found = std::get_if<T>(&value);
            return found ? *found : defaultValue;
        }
    }
    template <class T>
    void Set(const std::string& key, const T& value) {
        if constexpr (std::is_same_v<T, DateTime>) Write(key, SaveText(ToText(value)));
        else Write(key, value);
    }
    void SetDate(const std::string& key, DateTime value) { Write(key, SaveText(ToText(value, "MM/dd/yyyy"))); }

protected:
    // The type that is wanted is that of the default, which answers for what is missing.
    virtual SaveValue Read(const std::string& key, const SaveValue& defaultValue) = 0;
    virtual void Write(const std::string& key, const SaveValue& value) = 0;
};

}  // namespace TovakEngine
