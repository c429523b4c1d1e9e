// Messages between clients and the room service as bytes. All numbers are little-endian.
#pragma once

#include <cstdint>
#include <limits>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <tuple>
#include <vector>

#include "runtime/core/Maths.h"
#include "runtime/rooms/RoomTable.h"

// One message, shared by all lines that carry it.
using RoomPacket = std::shared_ptr<const std::vector<uint8_t>>;

// The order in which a message reaches a client: the one of all reliable ones, or that of one player's unreliable ones.
struct RoomOrder {
    int sender = 0;

    bool IsReliable() const { return sender == 0; }
};
constexpr RoomOrder Reliable;

struct RoomPose {
    Vec3 position;
    Quat rotation;
};

// A message, or a part of one, that lists its fields.
template <class T>
concept WireRecord = requires(T& record) {
    record.Fields();
};
#define WIRE_FIELDS(...)                            \
    auto Fields() { return std::tie(__VA_ARGS__); } \
    auto Fields() const { return std::tie(__VA_ARGS__); }

// The number that stands before a list.
template <class T>
struct WireCount {
    using Type = uint8_t;
};

// Longer texts, bytes and lists are cut where their length no longer fits.
class RoomWriter {
public:
    void Write(bool value) { Write(uint8_t(value)); }
    void Write(uint8_t value) { _bytes.push_back(value); }
    void Write(uint16_t value) { Number(value, 2); }
    void Write(int32_t value) { Number(uint32_t(value), 4); }
    void Write(float value);
    void Write(const std::string& text) { Bytes({reinterpret_cast<const uint8_t*>(text.data()), text.size()}); }
    void Write(const std::vector<uint8_t>& bytes) { Bytes(bytes); }
    void Write(const Vec3& value) { Each(value.x, value.y, value.z); }
    void Write(const Quat& value) { Each(value.x, value.y, value.z, value.w); }
    void Write(const RoomPose& value) { Each(value.position, value.rotation); }
    void Write(const std::map<int32_t, float>& map);
    void Write(const Value& value);
    void Write(const RoomTable& table);
    template <class T>
    void Write(const std::vector<T>& list) {
        using Count = typename WireCount<T>::Type;
        const auto count = Count(std::min<size_t>(list.size(), std::numeric_limits<Count>::max()));
        Write(count);
        for (size_t i = 0; i < count; ++i) Write(list[i]);
    }
    template <WireRecord T>
    void Write(const T& record) {
        std::apply([&](const auto&... fields) { Each(fields...); }, record.Fields());
    }

    size_t Size() const { return _bytes.size(); }
    RoomPacket Take() { return std::make_shared<const std::vector<uint8_t>>(std::move(_bytes)); }

private:
    void Each(const auto&... fields) { (Write(fields), ...); }
    void Number(uint32_t value, int size);
    void Bytes(std::span<const uint8_t> bytes);

    std::vector<uint8_t> _bytes;
};

// Reads bytes of unknown origin. After the first fault nothing more is read.
class RoomReader {
public:
    explicit RoomReader(std::span<const uint8_t> bytes) : _rest(bytes) {}

    void Read(bool& value);
    void Read(uint8_t& value) { value = uint8_t(Number(1)); }
    void Read(uint16_t& value) { value = uint16_t(Number(2)); }
    void Read(int32_t& value) { value = int32_t(Number(4)); }
    void Read(float& value);
    void Read(std::string& text) { text = ReadText(Number(2)); }
    void Read(std::vector<uint8_t>& bytes);
    void Read(Vec3& value) { Each(value.x, value.y, value.z); }
    void Read(Quat& value) { Each(value.x, value.y, value.z, value.w); }
    void Read(RoomPose& value) { Each(value.position, value.rotation); }
    void Read(std::map<int32_t, float>& map);
    void Read(Value& value);
    void Read(RoomTable& table);
    template <class T>
    void Read(std::vector<T>& list) {
        typename WireCount<T>::Type count = 0;
        Read(count);
        for (size_t i = 0; i < count && _isGood; ++i) Read(list.emplace_back());
    }
    template <WireRecord T>
    void Read(T& record) {
        std::apply([&](auto&... fields) { Each(fields...); }, record.Fields());
    }

    // For texts whose length is written in another way.
    std::string ReadText(size_t length);

    size_t Left() const { return _rest.size(); }  // bytes
    // Everything was well formed, and nothing is left.
    bool IsComplete() const { return _isGood && _rest.empty(); }
    // No number that was read is infinite or no number at all.
    bool IsFinite() const { return _isFinite; }

private:
    void Each(auto&... fields) { (Read(fields), ...); }
    uint32_t Number(int size);
    std::span<const uint8_t> Take(size_t count);

    std::span<const uint8_t> _rest;
    bool _isGood = true, _isFinite = true;
};

// Of a type that can travel, and without numbers that are not finite.
bool CanTravel(const Value& value);
// The letter of a value's type: b bool, y byte, i int32, f float, t text, a bytes, v vector, r rotation, m map, - none.
char KindLetter(const Value& value);
size_t WireSize(const RoomTable& table);

// The whole message, its type in front.
template <class Message>
RoomPacket Pack(const Message& message) {
    RoomWriter writer;
    writer.Write(uint8_t(Message::Type));
    writer.Write(message);
    return writer.Take();
}

// None when the bytes are not exactly such a message.
template <class Message>
std::optional<Message> Unpack(std::span<const uint8_t> bytes) {
    if (bytes.empty() || bytes[0] != uint8_t(Message::Type)) return std::nullopt;
    RoomReader reader(bytes.subspan(1));
    Message message;
    reader.Read(message);
    return reader.IsComplete() ? std::optional(std::move(message)) : std::nullopt;
}
