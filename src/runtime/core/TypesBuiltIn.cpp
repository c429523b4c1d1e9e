// Descriptions of numbers, texts, vectors and the like, and how the latter stand in files.
#include <initializer_list>

#include "runtime/core/Curve.h"
#include "runtime/core/DateTime.h"
#include "runtime/core/Json.h"
#include "runtime/core/Log.h"
#include "runtime/core/Maths.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Text.h"
#include "runtime/core/ValueFiles.h"

// Each expansion keeps the built description in a function-local static, so it is made once, on
// the first call, and later calls return the same object. Checks such as Value::Is compare
// addresses of descriptions and rely on this.
#define PRIMITIVE(T)                                                                      \
    const Type& DescribedTypeOf(TypeTag<T>) {                                             \
        static const Type& type = TypeBuilder<T>().OfKind(Type::Kind::PRIMITIVE).Build(); \
        return type;                                                                      \
    }
PRIMITIVE(bool)
PRIMITIVE(char)
PRIMITIVE(int8_t)
PRIMITIVE(uint8_t)
PRIMITIVE(int16_t)
PRIMITIVE(uint16_t)
PRIMITIVE(int32_t)
PRIMITIVE(uint32_t)
PRIMITIVE(int64_t)
PRIMITIVE(uint64_t)
PRIMITIVE(float)
PRIMITIVE(double)

const Type& DescribedTypeOf(TypeTag<std::string>) {
    static const Type& type = TypeBuilder<std::string>().OfKind(Type::Kind::TEXT).Build();
    return type;
}
// Optional texts share the description of std::string. That there is no text is told by a None
// Value instead: Value's constructor makes one from an empty optional, and ReadMember passes one
// to Set for a JSON null.
const Type& DescribedTypeOf(TypeTag<std::optional<std::string>>) { return TypeOf<std::string>(); }

const Type& DescribedTypeOf(TypeTag<Referable>) {
    static const Type& type = TypeBuilder<Referable>().Build();
    return type;
}

namespace {

// Types made of floats stand in files as lists of them.
template <class T>
bool ReadFloats(void* to, const JsonNode& node, ReadContext&) {
    // The count comes from the size alone, so a T of 12 bytes takes exactly 3 numbers. T must hold
    // nothing but floats, because its bytes are copied as a whole below.
    constexpr int count = sizeof(T) / sizeof(float);
    if (node.GetKind() != JsonNode::Kind::Array || node.Count() != count) return false;
    // Numbers gather here first, so a list that goes wrong halfway, such as [1, "a"], leaves the
    // target untouched. ReadRotation and ReadColour rely on that when they try one form after
    // another.
    float numbers[count];
    for (int i = 0; i < count; ++i) {
        if (!node.Element(i)->IsNumber()) return false;
        numbers[i] = float(node.Element(i)->Number());
    }
    std::memcpy(to, numbers, sizeof(T));
    return true;
}

template <class T>
void WriteFloats(const void* from, JsonWriter& writer, WriteContext&) {
    writer.ArrayStart();
    for (size_t i = 0; i < sizeof(T) / sizeof(float); ++i) writer.Value(static_cast<const float*>(from)[i]);
    writer.ArrayEnd();
}

// Sets both file functions, which ValueFiles asks for before it looks at the kind. The types
// therefore stand as flat lists although their members are described as well.
template <class T>
TypeBuilder<T> FloatsBuilder() {
    TypeBuilder<T> builder;
    builder.Values().read = ReadFloats<T>;
    builder.Values().write = WriteFloats<T>;
    return builder;
}

// Also three Euler degrees.
bool ReadRotation(void* to, const JsonNode& node, ReadContext& context) {
    Vec3 degrees;
    // The length decides: [0, 0, 0, 1] is taken as the quaternion itself, while [0, 90, 0] fails
    // the count of 4 and is read as Euler degrees.
    if (ReadFloats<Quat>(to, node, context)) return true;
    if (!ReadFloats<Vec3>(&degrees, node, context)) return false;
    *static_cast<Quat*>(to) = Quat::FromEuler(degrees);
    return true;
}

// Also "#RRGGBB", "#RRGGBBAA", and three numbers.
bool ReadColour(void* to, const JsonNode& node, ReadContext& context) {
    Colour& colour = *static_cast<Colour*>(to);
    Vec3 opaque;
    // Three numbers mean a fully opaque colour: [1, 0.5, 0] becomes {1, 0.5, 0, 1}.
    if (ReadFloats<Vec3>(&opaque, node, context)) {
        colour = {opaque.x, opaque.y, opaque.z, 1};
        return true;
    }
    // Whatever is neither three numbers nor a text has to be a list of all four channels. A text
    // that does not parse leaves the colour as it was.
    if (node.GetKind() != JsonNode::Kind::String) return ReadFloats<Colour>(to, node, context);
    const auto parsed = TryParse<Colour>(node.Text());
    if (parsed) colour = *parsed;
    return parsed.has_value();
}

}  // namespace

// The lambda runs only while the static is initialised, so the members are added once, before
// Build().
#define FLOATS(T, ...)                                   \
    const Type& DescribedTypeOf(TypeTag<T>) {            \
        using Self = T;                                  \
        static const Type& type = []() -> const Type& {  \
            TypeBuilder<T> builder = FloatsBuilder<T>(); \
            DESCRIBE_EACH(DESCRIBE_PLAIN, __VA_ARGS__)   \
            return builder.Build();                      \
        }();                                             \
        return type;                                     \
    }
FLOATS(Vec2, x, y)
FLOATS(Vec3, x, y, z)
FLOATS(Vec4, x, y, z, w)
FLOATS(Rect, x, y, width, height)
FLOATS(Box, centre, halfSizes)

const Type& DescribedTypeOf(TypeTag<Quat>) {
    using Self = Quat;
    static const Type& type = []() -> const Type& {
        TypeBuilder<Quat> builder = FloatsBuilder<Quat>();
        // Only the read function is replaced below. Writing stays with WriteFloats, so a rotation
        // given as three degrees is written back as four numbers.
        DESCRIBE_EACH(DESCRIBE_PLAIN, x, y, z, w)
        builder.Values().read = ReadRotation;
        return builder.Build();
    }();
    return type;
}
const Type& DescribedTypeOf(TypeTag<Colour>) {
    using Self = Colour;
    static const Type& type = []() -> const Type& {
        TypeBuilder<Colour> builder = FloatsBuilder<Colour>();
        // As with rotations, only reading accepts more forms: a colour read from a "#RRGGBB" text
        // is written as a list of four numbers.
        DESCRIBE_EACH(DESCRIBE_PLAIN, r, g, b, a)
        builder.Values().read = ReadColour;
        return builder.Build();
    }();
    return type;
}

// ---- values of any type: what stands in the file decides ----

namespace {

// Replaces the value only after the whole list was read, so a failed attempt leaves it as it was
// for the next one.
template <class T>
bool ReadAs(Value& value, const JsonNode& node, ReadContext& context) {
    T read{};
    if (!ReadFloats<T>(&read, node, context)) return false;
    value = read;
    return true;
}

// No type is known beforehand and none is stored, so the node alone picks it. A Colour or Quat
// held in a Value is written as four numbers and therefore comes back as a Vec4.
bool ReadAnyValue(void* to, const JsonNode& node, ReadContext& context) {
    Value& value = *static_cast<Value*>(to);
    switch (node.GetKind()) {
        case JsonNode::Kind::None: value = Value(); return true;
        case JsonNode::Kind::Boolean: value = node.Boolean(); return true;
        case JsonNode::Kind::Int: value = node.Int(); return true;
        case JsonNode::Kind::Long: value = node.Long(); return true;
        // Fractions are held as float, so digits beyond its precision are lost here.
        case JsonNode::Kind::Double: value = float(node.Double()); return true;
        case JsonNode::Kind::String: value = node.Text(); return true;
        default:
            // At most one attempt can fit, since each wants its own length: 2, 3 or 4. Objects end
            // up here too and fail, as they are no arrays.
            return ReadAs<Vec2>(value, node, context) || ReadAs<Vec3>(value, node, context) ||
                   ReadAs<Vec4>(value, node, context);
    }
}

void WriteAnyValue(const void* from, JsonWriter& writer, WriteContext& context) {
    const Value& value = *static_cast<const Value*>(from);
    if (value.IsNone()) writer.Null();
    else WriteValue(*value.Type(), value.Address(), writer, context);
}

}  // namespace

const Type& DescribedTypeOf(TypeTag<Value>) {
    static const Type& type = []() -> const Type& {
        TypeBuilder<Value> builder;
        builder.Values().read = ReadAnyValue;
        builder.Values().write = WriteAnyValue;
        // What a Value holds is known only at run time, so the references inside are found through
        // the held type and changed in place. None has no type to ask and is skipped.
        builder.Values().moveReferences = [](void* any, const Counterparts& counterparts) {
            Value& value = *static_cast<Value*>(any);
            if (!value.IsNone()) MoveReferences(*value.Type(), value.Place().address, counterparts);
        };
        return builder.Build();
    }();
    return type;
}
