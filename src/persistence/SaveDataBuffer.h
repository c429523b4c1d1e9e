// Save data in memory, which turns into one text and back. The text is the format of the players' cloud saves.
#pragma once

#include <map>

#include "engine/data/SimpleDataSerializer.h"
#include "persistence/ISaveDataBackend.h"
#include "runtime/core/Enum.h"

namespace TovakEngine {

//     SaveDataBuffer:SIMPLE:coins=INT~250&name=STRING~Black+Bess
//
// Keys hold neither "&" nor "=". A text "null" reads back as none.
class SaveDataBuffer : public ISaveDataBackend {
public:
    enum class EValueTypeID { NULL_, BOOL, INT, LONG, ULONG, FLOAT, DOUBLE, STRING };
    enum class ESerializeType { NULL_, SIMPLE, JSON };

    class ILoadSaveHandler {
    public:
        virtual ~ILoadSaveHandler() = default;
        virtual void Load(SaveDataBuffer& buffer, const DOnLoadSaveResult& onResult) = 0;
        virtual void Save(SaveDataBuffer& buffer, const DOnLoadSaveResult& onResult) = 0;
    };

    explicit SaveDataBuffer(std::string bufferId, ILoadSaveHandler* loadSaveHandler = nullptr)
        : _pBufferId(std::move(bufferId)), _loadSaveHandler(loadSaveHandler) {}

    std::string _pBufferId;

    void Clear() { _keyValuePairs.clear(); }
    std::string Serialize() const;
    // False, and the buffer as it was, when the text has no readable header. Broken entries are left out.
    bool Deserialize(const std::string& text);
    // Takes from an older one what the last text has lost: entries that were broken, or are missing though its list of
    // keys names them, texts with zeros, and documents that can be read no more.
    void MendFrom(const SaveDataBuffer& older);

    std::string _pSaveDataBackendId() const override { return "SaveDataBuffer:" + _pBufferId; }
    bool _pIsAccessible() const override { return true; }
    Event<>& _pOnAccessibleStateChanged() override;
    bool HasKey(const std::string& key) override { return _keyValuePairs.contains(key); }
    void DeleteKey(const std::string& key) override { _keyValuePairs.erase(key); }
    void Load(const DOnLoadSaveResult& onResult) override;
    void Save(const DOnLoadSaveResult& onResult) override;

protected:
    SaveValue Read(const std::string& key, const SaveValue& defaultValue) override;
    void Write(const std::string& key, const SaveValue& value) override { _keyValuePairs[key] = value; }

private:
    std::map<std::string, SaveValue> _keyValuePairs;
    bool _isWhole = true;  // no entry of the last text was broken
    ILoadSaveHandler* _loadSaveHandler;
};
DESCRIBE_ENUM(SaveDataBuffer::EValueTypeID, NULL_, BOOL, INT, LONG, ULONG, FLOAT, DOUBLE, STRING)
DESCRIBE_ENUM(SaveDataBuffer::ESerializeType, NULL_, SIMPLE, JSON)

}  // namespace TovakEngine
