/*
 * Evaluates a keyed curve and moves it to and from JSON. At first folds a time past the last key
 * back into the keyed range, then blends the two keys around it. That search needs keys in
 * ascending time, an order Read sets up by sorting; keys filled in by other code must already have
 * it.
 */
#include "runtime/core/Curve.h"

#include <algorithm>

#include "runtime/core/Json.h"
#include "runtime/core/Maths.h"
#include "runtime/core/Text.h"
#include "runtime/core/ValueFiles.h"

float Curve::At(float time) const {
    if (keys.empty()) return 0;
    const float length = EndTime() - StartTime();
    // Only times past the end are folded; earlier ones hold the first value. A length of 0, as
    // with a single key, is kept out because there is no range to repeat.
    if (time > EndTime() && after != After::Stop && length > 0) {
        const float past = time - StartTime();
        time = StartTime() + (after == After::Loop ? Repeat(past, length) : PingPong(past, length));
    }
    // Finds the first key strictly later than the time, so a.time <= time < b.time below and span
    // is never 0, even between keys of equal time.
    const auto next =
        std::upper_bound(keys.begin(), keys.end(), time, [](float t, const Key& key) { return t < key.time; });
    if (next == keys.begin()) return keys.front().value;
    if (next == keys.end()) return keys.back().value;
    const Key &a = next[-1], &b = *next;
    const float span = b.time - a.time, t = (time - a.time) / span;
    const float slow = t * t * (3 - 2 * t);
    // Cubic Hermite blend. From (0, 0) to (2, 4) with a.out 2 and b.in 0, time 1 gives t 0.5: 4 *
    // 0.5 + 2 * 0.25 * 1 = 2.5.
    return a.value + (b.value - a.value) * slow + span * t * (1 - t) * ((1 - t) * a.out - t * b.in);
}

namespace {

// { "keys": [[time, value, in, out]], "after": "Loop" }
bool Read(void* to, const JsonNode& node, ReadContext& context) {
    // Filled apart from the target, which stays untouched when any part fails to read.
    Curve curve;
    const auto keys = node.Member("keys"), after = node.Member("after");
    if (!keys || keys->GetKind() != JsonNode::Kind::Array) return false;
    for (const auto& entry : keys->Elements()) {
        Vec4 key;
        if (!ReadValue(TypeOf<Vec4>(), &key, *entry, context)) return false;
        curve.keys.push_back({key.x, key.y, key.z, key.w});
    }
    if (after && !ReadValue(TypeOf<Curve::After>(), &curve.after, *after, context)) return false;
    // Stable, so of keys with equal time the last one in the file sets the value from that time
    // on.
    std::stable_sort(curve.keys.begin(), curve.keys.end(),
                     [](const auto& a, const auto& b) { return a.time < b.time; });
    *static_cast<Curve*>(to) = std::move(curve);
    return true;
}

void Write(const void* from, JsonWriter& writer, WriteContext& context) {
    const Curve& curve = *static_cast<const Curve*>(from);
    writer.ObjectStart();
    writer.PropertyName("keys");
    writer.ArrayStart();
    for (const auto& key : curve.keys) {
        const Vec4 numbers{key.time, key.value, key.in, key.out};
        WriteValue(TypeOf<Vec4>(), &numbers, writer, context);
    }
    writer.ArrayEnd();
    writer.PropertyName("after");
    writer.Value(ToText(curve.after));
    writer.ObjectEnd();
}

}  // namespace

const Type& DescribedTypeOf(TypeTag<Curve>) {
    static const Type& type = []() -> const Type& {
        TypeBuilder<Curve> builder;
        builder.Values().read = Read;
        builder.Values().write = Write;
        return builder.Build();
    }();
    return type;
}
