/*
 * Finds, converts, merges and writes nodes held by shared pointers. A lookup first finds a member
 * or path and then drops a node of another kind; the typed getters and the searches by member
 * build on that. Number conversions pass the range checks of AsWhole or AsReal and end in Take,
 * which sets the output on failure too. MergeJsonObjects builds new nodes, while
 * MergeJsonObjectChildren, AddChildren and TryRemove change the node they are given. Writing
 * shares one writer: after BeginJson has opened it, EndJson must follow before the next BeginJson,
 * and SafeToJson uses the same pair.
 */
#include "engine/data/ExtensionsJson.h"

#include <cmath>
#include <limits>

#include "engine/data/JsonMapperLite.h"
#include "runtime/core/Log.h"

namespace Extensions {

using Kind = JsonNode::Kind;

namespace {

const std::string LOG_TAG = "[JsonExtensions] ";

bool IsKind(const Json& node, Kind kind) { return node && node->GetKind() == kind; }

}  // namespace

std::string KindName(Kind kind) {
    // Indexed by the number of the kind, so the order here must be that of JsonNode::Kind.
    static constexpr const char* names[] = {"None", "Object", "Array", "String", "Int", "Long", "Double", "Boolean"};
    return names[int(kind)];
}

Json LoadJson(std::string_view text) {
    if (text.empty()) return nullptr;
    try {
        JsonReader reader(text);
        return JsonMapperLite::ToObject(reader);
    } catch (const JsonError& e) {
        Log::Error(LOG_TAG + "LoadJson: Exception:\n" + e.what());
        return nullptr;
    }
}

Json TryParseJson(std::string_view text) {
    try {
        return JsonNode::Parse(text);
    } catch (const JsonError&) {
        return nullptr;
    }
}

std::string PrettyPrint(const Json& node) {
    JsonWriter writer(true, true);
    if (node) node->Write(writer);
    return writer.Text();
}

std::string ToDebug(const Json& node, const std::string& title) {
    std::string text = title.empty() ? "" : title + ":\n";
    if (!node) return text;
    const std::string name = KindName(node->GetKind());
    // Right-aligns the name to 14 columns: "Int" gets 11 spaces, "Boolean" 7. A name longer than
    // 14 would make the unsigned difference wrap around.
    text += std::string(14 - name.size(), ' ') + name + "\n";
    // Children are added depth first, without their keys and without further indentation; an
    // absent child adds nothing, as its title is empty.
    for (const auto& [key, member] : node->Members()) text += ToDebug(member);
    for (const Json& element : node->Elements()) text += ToDebug(element);
    return text;
}

// ---- looking up ----

Json TryGet(const Json& node, const std::string& key) {
    return IsKind(node, Kind::Object) ? node->Member(key) : nullptr;
}

namespace {

Json OfKind(const Json& node, Kind kind) { return IsKind(node, kind) ? node : nullptr; }

}  // namespace

Json TryGet(const Json& node, const std::string& key, Kind kind) { return OfKind(TryGet(node, key), kind); }
Json TryGet(const Json& node, const DataPath& dataPath, Kind kind) { return OfKind(TryGet(node, dataPath), kind); }

Json TryGet(const Json& node, const DataPath& dataPath) {
    Json current = node;
    for (const DataPath::Element& element : dataPath._pElements()) {
        // A step that was not found ends the lookup quietly; a node of the wrong kind is logged
        // below, since there the path does not suit the document.
        if (!current) return nullptr;
        // Tests whether the step has an index, not its value, so index 0 asks for an array too.
        const Kind wanted = element.index ? Kind::Array : Kind::Object;
        if (!IsKind(current, wanted)) {
            Log::Error(LOG_TAG + "TryGet: Current data is not " + (element.index ? "array: " : "object: ") +
                       KindName(current->GetKind()));
            return nullptr;
        }
        // An index that is negative or past the end gives none without an error, like a missing
        // name.
        if (!element.index) current = current->Member(element.text);
        else
            current = *element.index >= 0 && size_t(*element.index) < current->Count()
                          ? current->Element(size_t(*element.index))
                          : nullptr;
    }
    return current;
}

Json JsonAtPath(const Json& root, std::string_view path) {
    std::string slashed(path);
    // Both separators become one, so "a.b/c" is looked up as a, b, c. A name that itself contains
    // a dot or slash cannot be reached this way.
    std::replace(slashed.begin(), slashed.end(), '.', '/');
    return JsonAtPath(root, Split(slashed, '/'), 0);
}
Json JsonAtPath(const Json& root, const std::vector<std::string>& segments, size_t startIndex) {
    Json node = root;
    // Every segment is taken as a member name, so "0" does not step into an array. A startIndex at
    // or past the end returns the root itself.
    for (size_t i = startIndex; node && i < segments.size(); ++i) node = TryGet(node, segments[i]);
    return node;
}

int32_t TryGetInt(const Json& node, const std::string& key, int32_t defaultValue) {
    const Json found = TryGet(node, key, Kind::Int);
    return found ? found->Int() : defaultValue;
}
double TryGetDouble(const Json& node, const std::string& key, double defaultValue) {
    // A node of kind Int yields the default here; TryGetDoubleValue is the one that converts.
    const Json found = TryGet(node, key, Kind::Double);
    return found ? found->Double() : defaultValue;
}
bool TryGetBool(const Json& node, const std::string& key, bool defaultValue) {
    const Json found = TryGet(node, key, Kind::Boolean);
    return found ? found->Boolean() : defaultValue;
}
std::string TryGetString(const Json& node, const std::string& key, const std::string& defaultValue) {
    const Json found = TryGet(node, key, Kind::String);
    return found ? found->Text() : defaultValue;
}

// ---- converting ----

namespace {

template <class T>
bool Take(const std::optional<T>& value, T& out) {
    // Written in either case, so a caller's variable holds 0, false or an empty value after a
    // failure, not what it had before.
    out = value.value_or(T());
    return value.has_value();
}

// Converts to a whole type and gives none, without clamping, for what does not fit. The flags open
// the kinds that are not whole numbers; Int and Long are tried regardless of them.
template <class T>
std::optional<T> AsWhole(const JsonNode& node, bool allowDouble, bool allowString, bool allowBool) {
    switch (node.GetKind()) {
        case Kind::String: return allowString ? TryParse<T>(node.Text()) : std::nullopt;
        case Kind::Int:
        // The check goes by value across signs and sizes: 3000000000 is refused for int32_t, and
        // -1 for uint64_t.
        case Kind::Long: return std::in_range<T>(node.Whole()) ? std::optional(T(node.Whole())) : std::nullopt;
        case Kind::Boolean: return allowBool ? std::optional(T(node.Boolean())) : std::nullopt;
        case Kind::Double: {
            // The power of two above the greatest value is exact; the greatest value itself may not be.
            const double end = std::ldexp(1.0, std::numeric_limits<T>::digits), number = node.Double();
            const double begin = double(std::numeric_limits<T>::min());
            // For 32 bits end is 2147483648, and end - 1 is exact in a double, so the greatest
            // value is included and 2147483647.5 is refused. For 64 bits end - 1 would round back
            // to end, hence the strict comparison. NaN fails either way, which matters because
            // casting a number outside the range is undefined.
            const bool isInside =
                sizeof(T) < 8 ? number >= begin && number <= end - 1 : number >= begin && number < end;
            // The cast cuts towards zero: 2.9 becomes 2, and for a signed type -2.9 becomes -2.
            return allowDouble && isInside ? std::optional(T(number)) : std::nullopt;
        }
        default: return std::nullopt;
    }
}

template <class T>
std::optional<T> AsReal(const JsonNode& node, bool allowString) {
    if (node.GetKind() == Kind::String) return allowString ? TryParse<T>(node.Text()) : std::nullopt;
    if (!node.IsNumber()) return std::nullopt;
    const double number = node.Number();
    // Written as a negated <= so that NaN is refused for float as well as infinity and numbers
    // such as 1e39. For double the test does not apply, and such numbers pass through.
    if (std::is_same_v<T, float> && !(std::abs(number) <= double(std::numeric_limits<float>::max())))
        return std::nullopt;
    return T(number);
}

}  // namespace

bool TryGetBoolValue(const JsonNode& node, bool& out, bool allowString, bool allowInt) {
    std::optional<bool> value;
    if (node.GetKind() == Kind::Boolean) value = node.Boolean();
    else if (node.IsWhole() && allowInt) value = node.Whole() != 0;
    else if (node.GetKind() == Kind::String && allowString) {
        value = TryParse<bool>(node.Text());
        // A text that does not read as a bool is tried as a whole number, but just when allowInt
        // is set along with allowString; then 0 is false and any other number true.
        const auto number = allowInt && !value ? TryParse<int64_t>(node.Text()) : std::nullopt;
        if (number) value = *number != 0;
    }
    return Take(value, out);
}
bool TryGetIntValue(const JsonNode& node, int32_t& out, bool allowDouble, bool allowString, bool allowBool) {
    return Take(AsWhole<int32_t>(node, allowDouble, allowString, allowBool), out);
}
bool TryGetLongValue(const JsonNode& node, int64_t& out, bool allowDouble, bool allowString, bool allowBool) {
    return Take(AsWhole<int64_t>(node, allowDouble, allowString, allowBool), out);
}
bool TryGetULongValue(const JsonNode& node, uint64_t& out, bool allowDouble, bool allowString, bool allowBool) {
    return Take(AsWhole<uint64_t>(node, allowDouble, allowString, allowBool), out);
}
bool TryGetFloatValue(const JsonNode& node, float& out, bool allowString) {
    return Take(AsReal<float>(node, allowString), out);
}
bool TryGetDoubleValue(const JsonNode& node, double& out, bool allowString) {
    return Take(AsReal<double>(node, allowString), out);
}
bool TryGetStringValue(const JsonNode& node, std::string& out, bool allowNonString) {
    const bool fits = allowNonString || node.GetKind() == Kind::String;
    out = fits ? node.AsText() : "";
    return fits;
}

namespace {

// Reads a member with one of the readers above.
template <class T, class Reader, class... Flags>
bool TryGetChild(const JsonNode& parent, const std::string& key, T& out, Reader read, Flags... flags) {
    const Json& child = parent.Member(key);
    // Cleared before the reader runs, because an absent child skips the reader and would leave the
    // old value in place.
    out = T();
    return child && read(*child, out, flags...);
}

}  // namespace

bool TryGetBoolChildValue(const JsonNode& parent, const std::string& key, bool& out, bool allowString, bool allowInt) {
    return TryGetChild(parent, key, out, TryGetBoolValue, allowString, allowInt);
}
bool TryGetIntChildValue(const JsonNode& parent, const std::string& key, int32_t& out, bool allowDouble,
                         bool allowString, bool allowBool) {
    return TryGetChild(parent, key, out, TryGetIntValue, allowDouble, allowString, allowBool);
}
bool TryGetLongChildValue(const JsonNode& parent, const std::string& key, int64_t& out, bool allowDouble,
                          bool allowString, bool allowBool) {
    return TryGetChild(parent, key, out, TryGetLongValue, allowDouble, allowString, allowBool);
}
bool TryGetULongChildValue(const JsonNode& parent, const std::string& key, uint64_t& out, bool allowDouble,
                           bool allowString, bool allowBool) {
    return TryGetChild(parent, key, out, TryGetULongValue, allowDouble, allowString, allowBool);
}
bool TryGetFloatChildValue(const JsonNode& parent, const std::string& key, float& out, bool allowString) {
    return TryGetChild(parent, key, out, TryGetFloatValue, allowString);
}
bool TryGetDoubleChildValue(const JsonNode& parent, const std::string& key, double& out, bool allowString) {
    return TryGetChild(parent, key, out, TryGetDoubleValue, allowString);
}
bool TryGetStringChildValue(const JsonNode& parent, const std::string& key, std::string& out, bool allowNonString) {
    return TryGetChild(parent, key, out, TryGetStringValue, allowNonString);
}

// ---- searching ----

Json FindArrayElement(const Json& array, const JsonPredicate& predicate) {
    // Calling an empty std::function throws, so a missing predicate counts as nothing found. The
    // predicate is given the elements as they are and has to cope with an absent one.
    if (!IsKind(array, Kind::Array) || !predicate) return nullptr;
    const auto found = std::find_if(array->Elements().begin(), array->Elements().end(), predicate);
    return found == array->Elements().end() ? nullptr : *found;
}
Json FindObjectArrayElement(const Json& array, const std::string& idKey, const JsonPredicate& predicate) {
    // Tested here as well, since the lambda passed on below is never empty and would get past the
    // test in FindArrayElement.
    if (!predicate) return nullptr;
    return FindArrayElement(array, [&](const Json& element) {
        // TryGet gives none for an element that is no object or lacks the key, so a mixed array is
        // searched without errors and the predicate receives existing nodes only.
        const Json id = TryGet(element, idKey);
        return id && predicate(id);
    });
}
Json FindObjectArrayElement(const Json& array, const std::string& idKey, const std::string& id) {
    // Compares strings only: the id "7" does not find a member holding the number 7.
    return FindObjectArrayElement(array, idKey,
                                  [&](const Json& node) { return IsKind(node, Kind::String) && node->Text() == id; });
}
Json FindObjectArrayElement(const Json& array, const std::string& idKey, int id) {
    return FindObjectArrayElement(array, idKey, [&](const Json& node) {
        int32_t number;
        // Doubles and texts are allowed, so id 7 finds 7, 7.0 and "7". The conversion comes first
        // because it sets number; doubles are cut before they are compared, so 7.9 matches 7 too.
        return TryGetIntValue(*node, number, true, true) && number == id;
    });
}

// ---- changing ----

Json DeepCopyJson(const Json& node) {
    if (!node) return nullptr;
    // Other kinds have no children, so copying the node itself is enough.
    if (node->GetKind() != Kind::Object && node->GetKind() != Kind::Array) return std::make_shared<JsonNode>(*node);
    auto copy = std::make_shared<JsonNode>();
    // The kind is set before any child is added, so an empty object or array keeps its kind in the
    // copy.
    if (node->GetKind() == Kind::Object) copy->MakeObject();
    else copy->MakeArray();
    for (const auto& [key, member] : node->Members()) copy->SetMember(key, DeepCopyJson(member));
    for (const Json& element : node->Elements()) copy->Add(DeepCopyJson(element));
    return copy;
}

// Leaves both inputs as they are and returns an object whatever they hold: where just one is an
// object the result is its copy, and where neither is, an empty object. For example {x:1, y:{p:1}}
// merged with {x:3, y:{q:2}} gives {x:3, y:{p:1, q:2}}.
Json MergeJsonObjects(const Json& a, const Json& b) {
    if (IsKind(a, Kind::Object)) {
        const Json merged = DeepCopyJson(a);
        MergeJsonObjectChildren(merged, b);
        return merged;
    }
    if (IsKind(b, Kind::Object)) return DeepCopyJson(b);
    auto empty = std::make_shared<JsonNode>();
    empty->MakeObject();
    return empty;
}

bool MergeJsonObjectChildren(const Json& a, const Json& b) {
    if (!IsKind(a, Kind::Object) || !IsKind(b, Kind::Object)) return false;
    // The recursive call answers false unless both sides are objects, and that decides between
    // merging and replacing. Arrays are therefore replaced whole, not joined. The value is copied
    // so that later changes to a do not reach b.
    for (const auto& [key, value] : b->Members())
        if (!MergeJsonObjectChildren(a->Member(key), value)) a->SetMember(key, DeepCopyJson(value));
    return true;
}

void AddChildren(const Json& target, const Json& source) {
    if (!target || !source) return;
    // Runs over a copy of the member list, so that source and target may be the same node. Members
    // of the same name are replaced.
    for (const auto& [key, value] : std::vector(source->Members())) target->SetMember(key, value);
}

void Enumerate(const Json& node, const std::function<void(const std::string&, const Json&)>& action) {
    if (!node || !action) return;
    // The copy lets the action add or remove members of this node. Those added are not visited,
    // and those removed meanwhile are still passed on.
    for (const auto& [key, value] : std::vector(node->Members())) action(key, value);
}

void TryRemove(const Json& node, const std::string& key) {
    // The lookup also covers an absent node and one that is no object, so RemoveMember is called
    // just where a member was found.
    if (TryGet(node, key)) node->RemoveMember(key);
}
void TryRemove(const Json& node, const Json& child) {
    if (!node) return;
    // Compares pointers, not contents, and stops at the first match, since removing invalidates
    // the loop. The key is copied because the reference points into the entry about to be removed.
    for (const auto& [key, value] : node->Members())
        if (value == child) return node->RemoveMember(std::string(key));
    for (size_t i = 0; i < node->Elements().size(); ++i)
        if (node->Elements()[i] == child) return node->RemoveElement(i);
}

// ---- writing ----

namespace {

// Holds a writer exactly while one is open; this is the state that BeginJson and EndJson test.
std::optional<JsonWriter> sharedWriter;
// Remembered from BeginJson, so that EndJson ends the object just when BeginJson started it.
bool isObjectBegun = false;

}  // namespace

JsonWriter* BeginJson(bool isBeginObject, bool isWantValidate) {
    if (sharedWriter) {
        Log::Error("BeginJson: need to EndJson() first!");
        return nullptr;
    }
    sharedWriter.emplace(false, isWantValidate);
    isObjectBegun = isBeginObject;
    if (isBeginObject) sharedWriter->ObjectStart();
    // Points into sharedWriter and is valid until EndJson, which moves the writer out and resets
    // it.
    return &*sharedWriter;
}

std::optional<std::string> EndJson() {
    if (!sharedWriter) {
        Log::Error("EndJson: need to BeginJson() first!");
        return std::nullopt;
    }
    // Closed in any case: an unfinished text must not block all later ones.
    JsonWriter writer = std::move(*sharedWriter);
    sharedWriter.reset();
    // Comes after the reset, so the shared writer is free again even if ending the object throws.
    if (isObjectBegun) writer.ObjectEnd();
    return writer.Text();
}

void WriteValue(JsonWriter& writer, const std::string& propertyName, const Value& value) {
    writer.PropertyName(propertyName);
    if (const auto* boolean = value.Find<bool>()) writer.Value(*boolean);
    else if (const auto* number = value.Find<int32_t>()) writer.Value(*number);
    else if (const auto* large = value.Find<int64_t>()) writer.Value(*large);
    else if (const auto* unsignedLarge = value.Find<uint64_t>()) writer.Value(*unsignedLarge);
    else if (const auto* real = value.Find<double>()) writer.Value(*real);
    else writer.Value(value.Text());
}

bool WriteJsonData(JsonWriter& writer, const Json& node, const JsonErrorHandler& errorHandler) {
    // Without a handler the answer is false, which each level of the recursion returns at once.
    const auto fail = [&](const char* message) { return errorHandler && errorHandler(node, message); };
    if (!node) return fail("Null JsonData");
    switch (node->GetKind()) {
        case Kind::None: return fail("Invalid JsonData");
        case Kind::Object:
            writer.ObjectStart();
            for (const auto& [key, value] : node->Members()) {
                // Tested before the name is written, so an absent member does not leave a name
                // without a value.
                if (!value) return fail("Null or invalid object value");
                writer.PropertyName(key);
                // False leaves the objects and arrays begun so far without an end, so the text
                // must not be used; SafeToJson drops it.
                if (!WriteJsonData(writer, value, errorHandler)) return false;
            }
            writer.ObjectEnd();
            return true;
        case Kind::Array:
            writer.ArrayStart();
            for (const Json& element : node->Elements()) {
                if (!element) return fail("Null array element");
                if (!WriteJsonData(writer, element, errorHandler)) return false;
            }
            writer.ArrayEnd();
            return true;
        default: node->Write(writer); return true;
    }
}

std::string SafeToJson(const Json& node, const std::function<void(const std::string&)>& errorHandler) {
    // Answers false each time, so writing stops at the first node that cannot be written.
    const auto tell = [&](const std::string& message) {
        if (errorHandler) errorHandler(message);
        return false;
    };
    if (!node) return "";
    // No object is begun here, as the node writes its own start and end, and it may be an array or
    // a plain value. This takes the shared writer, so it fails between another caller's BeginJson
    // and EndJson.
    JsonWriter* const writer = BeginJson(false, false);
    if (!writer) return tell("Cannot write json"), "";
    const bool isWritten =
        WriteJsonData(*writer, node, [&](const Json&, const std::string& message) { return tell(message); });
    // Called before the result is looked at, so the shared writer is closed after a failure too.
    const auto text = EndJson();
    // The handler hears of a failure twice: first the cause, such as "Null array element", then
    // this message.
    if (!isWritten) return tell("Failed to write json"), "";
    return text.value_or("");
}

}  // namespace Extensions
