/*
 * Walks JSON tokens and a described type side by side, without building a tree in between.
 * ReadInto and WriteFrom call themselves for records and lists; Convert and the writer's branches
 * handle the plain values at the ends. The reader is shared by all steps, so each of them must
 * leave it on the last token of its value, or the loops above would take the rest of that value
 * for their own.
 */
#include "runtime/data/JsonRecord.h"

#include "runtime/core/Json.h"
#include "runtime/core/Value.h"

namespace {

// Holds for each single list, not for the whole text.
constexpr size_t MostElements = 1'000'000;

// Moves from the first token of a value to its last. A plain value has depth 0 and ends the loop
// without another Read; an object or array is followed until its own end brings the depth back to
// 0.
void Skip(JsonReader& reader) {
    int depth = 0;
    do {
        const JsonToken token = reader.Token();
        depth += (token == JsonToken::ObjectStart || token == JsonToken::ArrayStart) -
                 (token == JsonToken::ObjectEnd || token == JsonToken::ArrayEnd);
    } while (depth > 0 && reader.Read());
}

bool IsNumber(JsonToken token) {
    return token == JsonToken::Int || token == JsonToken::Long || token == JsonToken::Double;
}

// The value of a token in the wanted type; none when the kinds differ.
Value Convert(const JsonReader& reader, const Type& type) {
    const JsonToken token = reader.Token();
    // Types are compared by address, which relies on TypeOf giving the same object for a type each
    // time.
    if (&type == &TypeOf<std::string>() && token == JsonToken::String) return Value(reader.Text());
    if (&type == &TypeOf<bool>() && token == JsonToken::Boolean) return Value(reader.Boolean());
    if (!IsNumber(token)) return {};
    // Whole numbers are accepted for float and double, so 3 can fill a float member.
    const double real = token == JsonToken::Double ? reader.Double() : double(reader.Long());
    if (&type == &TypeOf<float>()) return Value(float(real));
    if (&type == &TypeOf<double>()) return Value(real);
    // The reverse is refused: a number read as Double, such as 2.5, does not fill an integer.
    if (token == JsonToken::Double) return {};
    const int64_t whole = reader.Long();
    if (&type == &TypeOf<int64_t>()) return Value(whole);
    if (&type == &TypeOf<uint64_t>() && whole >= 0) return Value(uint64_t(whole));
    // Ranges are checked before the cast, so that nothing wraps: 300 for a uint8_t gives none and
    // the member keeps its default, instead of becoming 44.
    if (&type == &TypeOf<uint32_t>() && whole >= 0 && whole <= 0xffffffff) return Value(uint32_t(whole));
    if (&type == &TypeOf<int32_t>() && token == JsonToken::Int) return Value(reader.Int());
    if (&type == &TypeOf<uint8_t>() && whole >= 0 && whole <= 255) return Value(uint8_t(whole));
    return {};
}

// The reader stands on the value's first token, and then on its last.
void ReadInto(JsonReader& reader, Place place) {
    switch (place.type->GetKind()) {
        case Type::Kind::RECORD:
            // Null ends up here too, so the record stays as it is.
            if (reader.Token() != JsonToken::ObjectStart) return Skip(reader);
            while (reader.Read() && reader.Token() != JsonToken::ObjectEnd) {
                const Member* member = place.type->FindMember(reader.Text());
                // Goes from the name to the first token of its value, where Skip, Convert and
                // ReadInto expect the reader.
                reader.Read();
                if (!member) Skip(reader);
                else if (const Place inside = member->In(place)) ReadInto(reader, inside);
                else {
                    // A member without a place in memory is read as a value and handed to Set.
                    // Convert comes before Skip because it looks at the current token, and Skip
                    // moves on when that token opens an object or array.
                    Value value = Convert(reader, member->Type());
                    Skip(reader);
                    if (!value.IsNone()) member->Set(place, value);
                }
            }
            return;
        case Type::Kind::ARRAY:
        case Type::Kind::LIST: {
            if (reader.Token() != JsonToken::ArrayStart) return Skip(reader);
            size_t count = 0;
            // Emptied only once an array has begun, so null keeps the old entries while [] removes
            // them.
            place.type->List().resize(place.address, 0);
            while (reader.Read() && reader.Token() != JsonToken::ArrayEnd) {
                if (count >= MostElements) throw JsonError("The list is too long");
                // Grows by one before each entry is read. The address is fetched again each time,
                // since growing may move the entries.
                place.type->List().resize(place.address, ++count);
                ReadInto(reader, {place.type->Element(), place.type->List().at(place.address, count - 1)});
            }
            return;
        }
        case Type::Kind::ENUMERATION:
            // Other tokens, names of constants among them, leave the old number.
            if (reader.Token() == JsonToken::Int) SetEnumNumber(place, reader.Int());
            return Skip(reader);
        default: {
            const Value value = Convert(reader, *place.type);
            Skip(reader);
            if (!value.IsNone()) place.type->Values().assign(place.address, value.Address());
        }
    }
}

void WriteFrom(JsonWriter& writer, Place place) {
    // Writes the value and returns true only if the place has type T, so the calls below can be
    // chained until one fits.
    const auto plain = [&]<class T>(TypeTag<T>) {
        const T* value = place.As<T>();
        if (value) writer.Value(*value);
        return value != nullptr;
    };
    switch (place.type->GetKind()) {
        case Type::Kind::RECORD:
            writer.ObjectStart();
            place.type->ForEachMember([&](const Member& member) {
                // A member without a place is fetched by Get. The fetched value must stay in this
                // variable until WriteFrom returns, because the place points into it.
                Value kept = member.In(place) ? Value() : member.Get(place);
                const Place inside = member.In(place) ? member.In(place) : kept.Place();
                writer.PropertyName(member.Name());
                if (inside) WriteFrom(writer, inside);
                else writer.Value("");  // no text
            });
            writer.ObjectEnd();
            return;
        case Type::Kind::ARRAY:
        case Type::Kind::LIST:
            writer.ArrayStart();
            for (size_t i = 0; i < place.type->List().count(place.address); ++i)
                WriteFrom(writer, {place.type->Element(), place.type->List().at(place.address, i)});
            writer.ArrayEnd();
            return;
        case Type::Kind::ENUMERATION: return writer.Value(int32_t(EnumNumber(place)));
        default:
            if (const auto* number = place.As<float>()) writer.Value(double(*number));
            else if (const auto* byte = place.As<uint8_t>()) writer.Value(int32_t(*byte));
            else if (const auto* whole = place.As<uint32_t>()) writer.Value(int64_t(*whole));
            else if (const auto* large = place.As<uint64_t>()) writer.Value(int64_t(*large));
            else if (!plain(TypeTag<bool>()) && !plain(TypeTag<int32_t>()) && !plain(TypeTag<int64_t>()) &&
                     !plain(TypeTag<double>()))
                writer.Value(TextOf(place));
    }
}

}  // namespace

// Text without a token changes nothing. Values are stored as they are read, so after an exception
// the record may be partly filled.
void JsonRecord::ReadPlace(std::string_view text, Place place) {
    JsonReader reader(text);
    if (reader.Read()) ReadInto(reader, place);
}
// Must only read from the place: Write has cast away the const of its record.
std::string JsonRecord::WritePlace(Place place) {
    JsonWriter writer;
    WriteFrom(writer, place);
    return writer.Text();
}
