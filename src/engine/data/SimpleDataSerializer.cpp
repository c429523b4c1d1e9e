/*
 * Writes keys and values as flat text and reads them back by cutting at one separator per level:
 * records, then pairs, then key and value. Pieces does the cutting, and the two pair methods carry
 * the records, properties and lists built on them. Writer and reader must use the same separators.
 */
#include "engine/data/SimpleDataSerializer.h"

#include "runtime/core/Log.h"

// The pieces are views into the text, which must outlive them. "a;;b" gives "a", "" and "b", and a
// separator at the end gives a last empty piece.
std::vector<std::string_view> SimpleDataSerializer::Pieces(std::string_view text, Separator separator) {
    std::vector<std::string_view> pieces;
    if (text.empty()) return pieces;
    // An empty separator would be found at 0 for ever, so it must have at least one character. Its
    // full size is cut, as one character can take several bytes in UTF-8.
    for (size_t at; (at = text.find(separator)) != text.npos; text.remove_prefix(at + separator.size()))
        pieces.push_back(text.substr(0, at));
    pieces.push_back(text);
    return pieces;
}

std::string SimpleDataSerializer::SerializePairs(int pairCount, const KeyOrValue& key, const KeyOrValue& value) const {
    std::string text;
    if (!key || !value) return text;
    bool isFirst = true;
    for (int i = 0; i < pairCount; ++i) {
        const Text pairKey = key(i);
        if (!pairKey) continue;
        Text pairValue = value(i);
        if (!pairValue) pairValue = _nullValue;
        if (!pairValue) continue;
        // Asks whether a pair has been written yet, not whether i is 0: if pair 0 is left out, the
        // text must not begin with a separator.
        if (!std::exchange(isFirst, false)) text += _pairSeparator;
        text += *pairKey + _keyValueSeparator + *pairValue;
    }
    return text;
}

void SimpleDataSerializer::DeserializePairs(std::string_view text, const OnCount& onPairCount,
                                            const OnPair& onPair) const {
    const auto pieces = Pieces(text, _pairSeparator);
    if (onPairCount) onPairCount(int(pieces.size()));
    for (size_t i = 0; i < pieces.size(); ++i) {
        // The index still moves on, so "a=1;;b=2" reports a count of 3 and the pairs 0 and 2.
        if (pieces[i].empty()) continue;
        const auto parts = Pieces(pieces[i], _keyValueSeparator);
        // "a" gives one part and "a=1=2" three, and both are logged and skipped. "a=" gives two,
        // with an empty value that is not null.
        if (parts.size() != 2) {
            Log::Error(std::string(LOG_TAG) + "DeserializeKeyValue: Failed to split key-value: " +
                       std::string(pieces[i]) + ", sep=" + _keyValueSeparator);
            continue;
        }
        // Without a null token the comparison is false for any text, so values then arrive as they
        // stand.
        onPair(int(i), std::string(parts[0]), parts[1] == _nullValue ? std::nullopt : Text(parts[1]));
    }
}

std::string SimpleDataSerializer::SerializeRecords(int recordCount, const std::function<int(int record)>& pairCount,
                                                   const RecordKeyOrValue& key, const RecordKeyOrValue& value) const {
    std::string text;
    if (!pairCount || !key || !value) return text;
    for (int record = 0; record < recordCount; ++record) {
        // Written even after a record without pairs, so that later records keep their numbers.
        if (record) text += _recordSeparator;
        text += SerializePairs(
            pairCount(record), [&](int pair) { return key(record, pair); },
            [&](int pair) { return value(record, pair); });
    }
    return text;
}

void SimpleDataSerializer::DeserializeRecords(
    std::string_view text, const OnCount& onRecordCount, const std::function<void(int record, int count)>& onPairCount,
    const std::function<void(int record, int pair, const std::string& key, const Text& value)>& onPair) const {
    const auto records = Pieces(text, _recordSeparator);
    if (onRecordCount) onRecordCount(int(records.size()));
    for (size_t i = 0; i < records.size(); ++i) {
        const int record = int(i);
        // An empty record reports a count of 0 and no pairs.
        DeserializePairs(
            records[i],
            [&](int count) {
                if (onPairCount) onPairCount(record, count);
            },
            [&](int pair, const std::string& key, const Text& value) { onPair(record, pair, key, value); });
    }
}

std::string SimpleDataSerializer::SerializeProperties(const Properties& properties) const {
    return SerializePairs(
        int(properties.size()), [&](int i) { return properties[size_t(i)]._key; },
        [&](int i) { return properties[size_t(i)]._serialize(); });
}

void SimpleDataSerializer::DeserializeProperties(const Properties& properties, std::string_view text) const {
    DeserializePairs(text, nullptr, [&](int pair, const std::string&, const Text& value) {
        // Surplus pairs are ignored, and a property without a pair in the text is not touched.
        if (size_t(pair) >= properties.size()) return;
        const SerializableProperty& property = properties[size_t(pair)];
        // One value that cannot be read is logged, and the pairs after it are still read.
        try {
            property._deserialize(value);
        } catch (const std::exception& e) {
            Log::Error(std::string(LOG_TAG) +
                       " An exception was thrown in SerializableProperty._deserialize(): key = \"" + property._key +
                       "\", serialized value = \"" + value.value_or("") + "\". The exception was:");
            Log::Error(std::string(LOG_TAG) + " " + e.what());
        }
    });
}

std::string SimpleDataSerializer::SerializeList(const std::vector<ISerializable*>& list, Separator pairSeparator,
                                                Separator keyValueSeparator, Separator listSeparator) {
    // No null token here, so a property whose value is null is left out of the text.
    const SimpleDataSerializer serializer(pairSeparator, keyValueSeparator, std::nullopt);
    std::string text;
    for (size_t i = 0; i < list.size(); ++i) {
        if (i > 0) text += listSeparator;
        text += serializer.SerializeProperties(list[i]->GetKeySerializableProperties());
    }
    return text;
}
