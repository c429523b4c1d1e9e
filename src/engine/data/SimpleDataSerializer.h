// Flat text of keys and values, such as a=1&b=2, if wanted in records. Nothing is escaped: callers do that themselves.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class SimpleDataSerializer {
public:
    using Text = std::optional<std::string>;
    using Separator = std::string_view;  // one character

    static constexpr const char* LOG_TAG = "[SimpleDataSerializer] ";
    static constexpr Separator DEFAULT_RECORD_SEPARATOR = "#";
    static constexpr Separator DEFAULT_PAIR_SEPARATOR = ";";
    static constexpr Separator DEFAULT_KEY_VALUE_SEPARATOR = "=";
    static constexpr Separator DEFAULT_LIST_SEPARATOR = "\u00AC";
    static constexpr Separator INVALID_SEPARATOR{"\0", 1};

    struct SerializableProperty {
        std::string _key;
        std::function<Text()> _serialize;
        std::function<void(const Text&)> _deserialize;
    };
    using Properties = std::vector<SerializableProperty>;
    struct ISerializable {
        virtual ~ISerializable() = default;
        virtual Properties GetKeySerializableProperties() = 0;  // always in the same order
    };

    using KeyOrValue = std::function<Text(int pair)>;
    using RecordKeyOrValue = std::function<Text(int record, int pair)>;
    using OnCount = std::function<void(int count)>;
    using OnPair = std::function<void(int pair, const std::string& key, const Text& value)>;

    // A null value is written as the null token, and read back from it; without a token its pair is left out.
    explicit SimpleDataSerializer(Text nullValue = std::nullopt)
        : SimpleDataSerializer(DEFAULT_RECORD_SEPARATOR, DEFAULT_PAIR_SEPARATOR, DEFAULT_KEY_VALUE_SEPARATOR,
                               std::move(nullValue)) {}
    SimpleDataSerializer(Separator pairSeparator, Separator keyValueSeparator, Text nullValue)
        : SimpleDataSerializer(INVALID_SEPARATOR, pairSeparator, keyValueSeparator, std::move(nullValue)) {}
    SimpleDataSerializer(Separator recordSeparator, Separator pairSeparator, Separator keyValueSeparator,
                         Text nullValue)
        : _recordSeparator(recordSeparator),
          _pairSeparator(pairSeparator),
          _keyValueSeparator(keyValueSeparator),
          _nullValue(std::move(nullValue)) {}

    // A pair with a null key is left out.
    std::string SerializePairs(int pairCount, const KeyOrValue& key, const KeyOrValue& value) const;
    // The number of pieces comes first; empty pieces count and are skipped.
    void DeserializePairs(std::string_view text, const OnCount& onPairCount, const OnPair& onPair) const;

    std::string SerializeRecords(int recordCount, const std::function<int(int record)>& pairCount,
                                 const RecordKeyOrValue& key, const RecordKeyOrValue& value) const;
    void DeserializeRecords(
        std::string_view text, const OnCount& onRecordCount,
        const std::function<void(int record, int count)>& onPairCount,
        const std::function<void(int record, int pair, const std::string& key, const Text& value)>& onPair) const;

    // Properties are read by their place, whatever key the text has.
    std::string SerializeProperties(const Properties& properties) const;
    void DeserializeProperties(const Properties& properties, std::string_view text) const;

    static std::string Serialize(ISerializable& object) {
        return SimpleDataSerializer().SerializeProperties(object.GetKeySerializableProperties());
    }
    template <class T>
    static T Deserialize(std::string_view text) {
        T object;
        SimpleDataSerializer().DeserializeProperties(object.GetKeySerializableProperties(), text);
        return object;
    }
    static std::string SerializeList(const std::vector<ISerializable*>& list,
                                     Separator pairSeparator = DEFAULT_PAIR_SEPARATOR,
                                     Separator keyValueSeparator = DEFAULT_KEY_VALUE_SEPARATOR,
                                     Separator listSeparator = DEFAULT_LIST_SEPARATOR);
    template <class T>
    static std::vector<T> DeserializeList(std::string_view text, Separator pairSeparator = DEFAULT_PAIR_SEPARATOR,
                                          Separator keyValueSeparator = DEFAULT_KEY_VALUE_SEPARATOR,
                                          Separator listSeparator = DEFAULT_LIST_SEPARATOR) {
        std::vector<T> list;
        const SimpleDataSerializer serializer(pairSeparator, keyValueSeparator, std::nullopt);
        for (const std::string_view piece : Pieces(text, listSeparator))
            serializer.DeserializeProperties(list.emplace_back().GetKeySerializableProperties(), piece);
        return list;
    }

private:
    // None for an empty text; empty pieces are kept.
    static std::vector<std::string_view> Pieces(std::string_view text, Separator separator);

    std::string _recordSeparator, _pairSeparator, _keyValueSeparator;
    Text _nullValue;
};
