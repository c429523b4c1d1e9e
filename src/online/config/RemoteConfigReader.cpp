/*
 * Carries values from JSON sections into the marked members of game objects, found through their
 * type descriptions. Objects and arrays are walked by ExposeJson, lists of keys and values by
 * ExposeUI with KeyValueArrayReader; single values on both paths end in SetFieldValue, which
 * converts them with ReadValue, checks limits and writes only what differs. A member whose data is
 * missing or unfit keeps the value it had. The helpers at the end are for code that reads a
 * section by hand, and report whether anything changed.
 */
#include "online/config/RemoteConfigReader.h"

#include "engine/data/ExtensionsJson.h"
#include "engine/data/ExtensionsReflection.h"
#include "runtime/core/Enum.h"
#include "runtime/core/Log.h"

namespace TovakEngine::BaaS::RemoteConfigReader {

namespace {

// None when the node is of a type that the member does not take.
template <class T>
std::optional<Value> Read(const JsonNode& node, bool (*read)(const JsonNode&, T&)) {
    // T has to be named at each call, as it can't be deduced from the generic lambdas passed in.
    T value{};
    return read(node, value) ? std::optional<Value>(value) : std::nullopt;
}

struct Conversion {
    const Type& type;
    std::optional<Value> (*read)(const JsonNode& node);
};

// Null for a type that is not in the table; enumerations are not in it either and are dealt with
// before in ReadValue.
const Conversion* FindConversion(const Type& type) {
    using namespace Extensions;
    // Built once, at the first call, and then shared by all later ones.
    static const Conversion conversions[] = {
        {TypeOf<bool>(),
         [](const JsonNode& n) { return Read<bool>(n, [](auto& n, auto& v) { return TryGetBoolValue(n, v); }); }},
        {TypeOf<int32_t>(),
         [](const JsonNode& n) {
             return Read<int32_t>(n, [](auto& n, auto& v) { return TryGetIntValue(n, v, true); });
         }},
        {TypeOf<int64_t>(),
         [](const JsonNode& n) {
             return Read<int64_t>(n, [](auto& n, auto& v) { return TryGetLongValue(n, v, true); });
         }},
        {TypeOf<uint64_t>(),
         [](const JsonNode& n) {
             return Read<uint64_t>(n, [](auto& n, auto& v) { return TryGetULongValue(n, v, true); });
         }},
        {TypeOf<float>(),
         [](const JsonNode& n) { return Read<float>(n, [](auto& n, auto& v) { return TryGetFloatValue(n, v); }); }},
        {TypeOf<double>(),
         [](const JsonNode& n) { return Read<double>(n, [](auto& n, auto& v) { return TryGetDoubleValue(n, v); }); }},
        {TypeOf<std::string>(), [](const JsonNode& n) {
             return Read<std::string>(n, [](auto& n, auto& v) { return TryGetStringValue(n, v); });
         }}};
    // Types are compared by address, which relies on one description object for each type.
    const auto found = std::ranges::find_if(conversions, [&](const Conversion& c) { return &c.type == &type; });
    return found == std::end(conversions) ? nullptr : found;
}

// By name only, in any letter case.
std::optional<Value> ReadEnumeration(const JsonNode& node, const Type& type) {
    // A name that fits no entry gives none, and the member then keeps its value without a message.
    const std::string& text = node.Text();
    for (const EnumEntry& entry : type.Entries()) {
        if (!SameIgnoringCase(EnumEntryName(entry.name), text)) continue;
        Value value;
        // The value must first be made as one of this type, so that there is a place to write the
        // number to.
        SetEnumNumber({&type, value.Make(type)}, entry.value);
        return value;
    }
    return std::nullopt;
}

// Gives the members with keys what stands under them; what is a list or an object is filled as a whole.
class KeyValueArrayReader : public ExposeUI::IBuilderEventHandler {
public:
    explicit KeyValueArrayReader(const JsonNode::Ptr& keyValueArray) : _keyValueArray(keyValueArray) {}

    void OnValueField(const std::string& name, const ExposeUI::ObjectData& data) override {
        if (const auto value = ValueFor(data)) SetFieldValue(name, data, *value);
    }
    void OnArrayField(const std::string& name, const ExposeUI::ObjectData& data, bool& wantsMore) override {
        Fill(name, data, wantsMore, &ConfigureArray);
    }
    void OnObjectField(const std::string& name, const ExposeUI::ObjectData& data, bool& wantsMore) override {
        Fill(name, data, wantsMore, &ConfigureObject);
    }
    // Nothing is left to close here: Fill has dealt with the whole list or object in one go.
    void OnArrayElementsEnd(const std::string&, const ExposeUI::ObjectData&) override {}
    void OnObjectFieldsEnd(const std::string&, const ExposeUI::ObjectData&) override {}

private:
    JsonNode::Ptr ValueFor(const ExposeUI::ObjectData& data) const {
        // The key is the path of display names, not of data names, so changing a display name also
        // changes which key in the data is looked for.
        return GetKeyValueArrayValue(_keyValueArray, data._pDisplayName()._pFullPath());
    }
    void Fill(const std::string& name, const ExposeUI::ObjectData& data, bool& wantsMore,
              void (*configure)(const std::string&, Place, const JsonNode::Ptr&)) const {
        // Comes before the check for content, so that the builder does not go into the parts on
        // its own even when the data has nothing for them.
        wantsMore = false;
        const auto content = ValueFor(data);
        if (!content) return;
        // The value is taken out, filled in place and handed back through the last line, which is
        // what passes the result on to the owner. A list under "Prices" in "Shop" is called
        // "Shop.Prices" on the way.
        Value value = data._pValue();
        configure(name + "." + data._pDataPath()._pFullPath(), value.Place(), content);
        data._pValue(value);
    }

    JsonNode::Ptr _keyValueArray;
};

}  // namespace

// Enumerations go first, as the table of conversions would report them as unsupported. Only an
// unsupported type is logged here; a node that does not fit its type just gives none.
std::optional<Value> ReadValue(const JsonNode& data, const Type& type) {
    if (type.GetKind() == Type::Kind::ENUMERATION) return ReadEnumeration(data, type);
    const Conversion* const conversion = FindConversion(type);
    if (!conversion) Log::Error("[RemoteConfigReader] SetFieldValue: Unsupported field type: " + type.Name());
    return conversion ? conversion->read(data) : std::nullopt;
}

void SetFieldValue(const std::string& rootObjectName, const ExposeUI::ObjectData& fieldData,
                   const JsonNode& valueData) {
    // The present value decides what type the data is read as, so a member that holds none can't
    // be filled and is left alone.
    const Value current = fieldData._pValue();
    if (current.IsNone()) return;
    const std::optional<Value> value = ReadValue(valueData, *current.Type());
    // An equal value is not written again, so the member's setter runs only for real changes.
    if (!value || *value == current) return;
    // Null when the member's marker carries no limits; the value is then written unchecked.
    const auto* const limits = dynamic_cast<const ConfigurableAttribute*>(fieldData._pMarker());
    double number = 0;
    // The number as it stands in the data is tested, not the converted value, and data that does
    // not read as a number skips the test. A number outside is refused, not clamped: with limits
    // of 1 and 10, a 12 leaves the member as it was.
    if (!limits || !Extensions::TryGetDoubleValue(valueData, number) ||
        IsWithinLimits(rootObjectName + "." + fieldData._pDataPath()._pFullPath(), number, limits->_least,
                       limits->_most))
        fieldData._pValue(*value);
}

// A missing section is no error; the object stays as it is.
void ConfigureObject(const std::string& targetId, Place targetObj, const JsonNode::Ptr& objectData) {
    if (objectData)
        ExposeJson::ReadJsonObject<ConfigurableFieldAttribute>(targetId, targetObj, objectData, &SetFieldValue);
}
void ConfigureArray(const std::string& targetId, Place targetArray, const JsonNode::Ptr& arrayData) {
    if (arrayData)
        ExposeJson::ReadJsonArray<ConfigurableFieldAttribute>(targetId, targetArray, arrayData, &SetFieldValue);
}

// Pairs targets and data by `matcher`, not by position: for targets a, b and data b, a, target 0
// gets the second element. Targets without a match stay unchanged, elements without a target are
// ignored, and one element may serve several targets.
void ConfigureObjectArray(const std::string& targetId, std::span<const Place> targetArray,
                          const JsonNode::Ptr& arrayData, const DObjectArrayElementMatcher& matcher) {
    for (int i = 0; i < int(targetArray.size()); ++i) {
        const auto element = Extensions::FindArrayElement(
            arrayData, [&](const JsonNode::Ptr& candidate) { return matcher(i, candidate); });
        if (element) ConfigureObject(Format("{0}.[{1}]", targetId, i), targetArray[size_t(i)], element);
    }
}

// With { "Key": "Speed", "Value": 3 } in the list, the marked member displayed as "Speed" gets 3.
void ConfigureObjectFromKeyValueArray(const std::string& targetId, Place targetObj,
                                      const JsonNode::Ptr& keyValueArray) {
    KeyValueArrayReader reader(keyValueArray);
    ExposeUI::BuildObjectUI<ConfigurableKeyValueAttribute>(targetId, targetObj, reader);
}

JsonNode::Ptr GetKeyValueArrayValue(const JsonNode::Ptr& keyValueArray, const std::string& key) {
    const auto pair = Extensions::FindObjectArrayElement(keyValueArray, "Key", key);
    return pair ? pair->Member("Value") : nullptr;
}

// ---- for whoever reads a section on his own ----

JsonNode::Ptr FindValue(const JsonNode::Ptr& data, const std::string& valueKey) {
    // An empty key means the data itself, so the helpers can also read a node that is already the
    // value. Missing data passes through without a message, whereas a key asked of anything but an
    // object is logged.
    if (!data || valueKey.empty()) return data;
    if (data->GetKind() == JsonNode::Kind::Object) return data->Member(valueKey);
    Log::Error(Format("[RemoteConfigFacade] Expected JsonData type 'Object'; got '{0}'",
                      Extensions::KindName(data->GetKind())));
    return nullptr;
}

bool SetStringHelper(std::string& variable, const JsonNode::Ptr& data, const std::string& valueKey,
                     bool allowNonString) {
    const JsonNode::Ptr node = FindValue(data, valueKey);
    std::string value;
    // True only if a text was read and differs from the old one. std::exchange stores the new text
    // and returns the old: "a" replaced by "b" gives true, and the same call again gives false.
    return node && Extensions::TryGetStringValue(*node, value, allowNonString) &&
           std::exchange(variable, value) != value;
}

bool ProcessArrayHelper(const JsonNode::Ptr& arrayData,
                        const std::function<bool(int index, const JsonNode::Ptr& element)>& onElement) {
    bool isAnyTrue = false;
    if (!arrayData || !onElement) return false;
    // `|=` does not cut short, so `onElement` runs for every element even after one has answered
    // true.
    for (int i = 0; const JsonNode::Ptr& element : arrayData->Elements()) isAnyTrue |= onElement(i++, element);
    return isAnyTrue;
}

bool ProcessArrayHelper(const JsonNode::Ptr& arrayData, const std::string& elementIdKey,
                        const std::string& elementDataKey,
                        const std::function<bool(const std::string& id, const JsonNode::Ptr& data)>& onElement) {
    // Returns false so that a faulty element counts as no change, while the loop goes on with the
    // next.
    const auto complain = [](const std::string& problem) {
        Log::Error("[RemoteConfigFacade] [IterateArrayHelper] " + problem);
        return false;
    };
    if (elementIdKey.empty() || !onElement) return false;
    return ProcessArrayHelper(arrayData, [&](int, const JsonNode::Ptr& element) {
        // Elements that are not objects are passed over without a message, unlike those lacking an
        // id or their data.
        if (element->GetKind() != JsonNode::Kind::Object) return false;
        const std::string id = Extensions::TryGetString(element, elementIdKey);
        if (id.empty()) return complain("Null or empty elementId");
        // Without a data key the whole element is handed over, for lists whose entries hold their
        // values beside the id.
        const JsonNode::Ptr data = elementDataKey.empty() ? element : element->Member(elementDataKey);
        return data ? onElement(id, data) : complain("Failed to find elementDataKey: " + elementDataKey);
    });
}

}  // namespace TovakEngine::BaaS::RemoteConfigReader
