/*
 * Values, tables and records become bytes in a RoomWriter and come back through a RoomReader,
 * which cuts them off the front of its span. AnyTraveller walks one list of types for both
 * directions, so a type's place there is its number on the wire. Reading reports no failure by
 * itself: faults gather in _isGood and _isFinite, and the caller asks IsComplete and IsFinite at
 * the end.
 */
#include "runtime/rooms/RoomWire.h"

#include <unicode/utf8.h>

#include <bit>

namespace {

// What can travel. A value is sent as the place of its type in this list, from 1, and its content; none is 0.
using Travellers =
    std::tuple<bool, uint8_t, int32_t, float, std::string, std::vector<uint8_t>, Vec3, Quat, std::map<int32_t, float>>;
// Indexed by the number on the wire: int32_t is third in Travellers, so Letters[3] is 'i'. Both
// lists have to change together.
constexpr std::string_view Letters = "-byiftavrm";

// Calls the function with the place and a default value of each type, until it answers true.
template <class F>
bool AnyTraveller(F&& function) {
    return [&]<size_t... I>(std::index_sequence<I...>) {
        return (function(uint8_t(I + 1), std::tuple_element_t<I, Travellers>()) || ...);
    }
    (std::make_index_sequence<std::tuple_size_v<Travellers>>());
}

bool IsUtf8(std::span<const uint8_t> text) {
    for (int32_t i = 0; i < int32_t(text.size());) {
        UChar32 letter;
        // Moves i past the letter and gives a negative one for malformed bytes.
        U8_NEXT(text.data(), i, int32_t(text.size()), letter);
        if (letter < 0) return false;
    }
    return true;
}

}  // namespace

// ---- writing ----

void RoomWriter::Number(uint32_t value, int size) {
    for (int i = 0; i < size; ++i) _bytes.push_back(uint8_t(value >> 8 * i));
}

void RoomWriter::Write(float value) { Number(std::bit_cast<uint32_t>(value), 4); }

void RoomWriter::Bytes(std::span<const uint8_t> bytes) {
    // The length takes two bytes, so at most 65535 bytes follow it.
    const auto length = uint16_t(std::min<size_t>(bytes.size(), std::numeric_limits<uint16_t>::max()));
    Write(length);
    _bytes.insert(_bytes.end(), bytes.begin(), bytes.begin() + length);
}

void RoomWriter::Write(const std::map<int32_t, float>& map) {
    // The count is one byte: of 300 entries, the 255 with the lowest keys go.
    Write(uint8_t(std::min<size_t>(map.size(), 255)));
    size_t written = 0;
    for (const auto& [key, value] : map)
        if (written++ < 255) Each(key, value);
}

void RoomWriter::Write(const Value& value) {
    const bool isWritten = AnyTraveller([&](uint8_t kind, auto type) {
        const auto* content = value.Find<decltype(type)>();
        if (content) Each(kind, *content);
        return content != nullptr;
    });
    if (!isWritten) Write(uint8_t(0));
}

void RoomWriter::Write(const RoomTable& table) {
    Write(uint8_t(std::min<size_t>(table.Count(), 255)));
    size_t written = 0;
    for (const auto& [key, value] : table)
        if (written++ < 255) Each(key, value);
}

// ---- reading ----

std::span<const uint8_t> RoomReader::Take(size_t count) {
    if (count > _rest.size()) {
        _isGood = false;
        // With the rest dropped, each later Take of one or more bytes fails too, and Number gives
        // 0.
        _rest = {};
        return {};
    }
    const auto taken = _rest.first(count);
    _rest = _rest.subspan(count);
    return taken;
}

uint32_t RoomReader::Number(int size) {
    uint32_t value = 0;
    int shift = 0;
    for (const uint8_t byte : Take(size_t(size))) value |= uint32_t(byte) << 8 * shift++;
    return value;
}

void RoomReader::Read(bool& value) {
    const uint32_t byte = Number(1);
    value = byte != 0;
    _isGood = _isGood && byte <= 1;
}

void RoomReader::Read(float& value) {
    constexpr float Most = 1e12f;  // what is beyond becomes infinite after a few steps
    value = std::bit_cast<float>(Number(4));
    // A comparison with NaN is false, so NaN clears the flag just as infinity does. Reading goes
    // on all the same.
    _isFinite = _isFinite && std::abs(value) <= Most;
}

void RoomReader::Read(std::vector<uint8_t>& bytes) {
    const auto taken = Take(Number(2));
    bytes.assign(taken.begin(), taken.end());
}

std::string RoomReader::ReadText(size_t length) {
    const auto taken = Take(length);
    _isGood = _isGood && IsUtf8(taken);
    return {taken.begin(), taken.end()};
}

void RoomReader::Read(std::map<int32_t, float>& map) {
    // The test of _isGood ends the loop at the first fault, whatever count was sent.
    for (uint32_t count = Number(1); count > 0 && _isGood; --count) {
        int32_t key = 0;
        float value = 0;
        Each(key, value);
        map[key] = value;
    }
}

void RoomReader::Read(Value& value) {
    const auto sent = uint8_t(Number(1));
    // The default value of the matching type is the target of the read. A 0 leaves the value as it
    // came in, and a number past the list, such as 10, is a fault.
    const bool isRead = AnyTraveller([&](uint8_t kind, auto content) {
        if (kind != sent) return false;
        Read(content);
        value = Value(std::move(content));
        return true;
    });
    _isGood = _isGood && (isRead || sent == 0);
}

void RoomReader::Read(RoomTable& table) {
    for (uint32_t count = Number(1); count > 0 && _isGood; --count) {
        std::string key;
        Value value;
        Each(key, value);
        table.Set(std::move(key), std::move(value));
    }
}

// ---- values ----

char KindLetter(const Value& value) {
    char letter = value.IsNone() ? Letters[0] : '?';
    AnyTraveller([&](uint8_t kind, auto type) {
        const bool isIt = value.Is<decltype(type)>();
        if (isIt) letter = Letters[kind];
        return isIt;
    });
    return letter;
}

// Sends the value there and back. A text over 65535 bytes or a map over 255 entries comes back
// shorter and so differs; a float beyond 1e12 fails IsFinite.
bool CanTravel(const Value& value) {
    if (KindLetter(value) == '?') return false;
    RoomWriter writer;
    writer.Write(value);
    const RoomPacket packet = writer.Take();
    RoomReader reader(*packet);
    Value back;
    reader.Read(back);
    return reader.IsComplete() && reader.IsFinite() && back == value;
}

size_t WireSize(const RoomTable& table) {
    RoomWriter writer;
    writer.Write(table);
    return writer.Size();
}
