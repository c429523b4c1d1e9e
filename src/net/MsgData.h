// Messages of the game's own, as bytes: what a remote call can't say in a few arguments.
#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <vector>

#include "runtime/rooms/RoomWire.h"

// Little-endian numbers, a byte for a bool, x and y and z, and texts with their length in front.
class MessageWriter {
public:
    // bool, int32_t, float, Vec3, Quat; enumerations are cast to int32_t.
    template <class T>
    void Write(const T& value) {
        _writer.Write(value);
    }
    void Write(const std::string& text);

    std::vector<uint8_t> Take() { return *_writer.Take(); }

private:
    RoomWriter _writer;
};

// Reads what comes from other machines. What the message does is handed to Then, and runs only when all of it turned out
// whole: nothing too short, too long, or infinite. So a broken message changes nothing.
//
//     if (Includes(HEALTH)) reader.Then([this, health = reader.Read<float>()] { _actor->_pHealth(health); });
class MessageReader {
public:
    explicit MessageReader(std::span<const uint8_t> bytes) : _reader(bytes) {}

    // After a fault: 0, false, no text.
    template <class T>
    T Read() {
        T value{};
        _reader.Read(value);
        return value;
    }
    // How many things follow, each of at least so many bytes; 0 when the rest can't hold them.
    int ReadCount(size_t bytesEach);
    void Then(std::function<void()> effect) { _effects.push_back(std::move(effect)); }

    // Runs the effects in their order; false, and none of them, for a broken message.
    bool Finish();

private:
    RoomReader _reader;
    bool _isGood = true;
    std::vector<std::function<void()>> _effects;
};
template <>
std::string MessageReader::Read<std::string>();

class MsgData {
public:
    virtual ~MsgData() = default;

    virtual int _pHashId() const = 0;                                         // tells receivers what it is
    const std::vector<uint8_t>& _pBinaryData() const { return _binaryData; }  // empty: not serialised yet

    void SerialiseToByteArray();
    // False: it is broken, and has changed nothing.
    bool DeSerialiseFromByteArray(std::span<const uint8_t> bytes);

protected:
    virtual void OnSerialiseToByteArray(MessageWriter& writer) = 0;
    virtual void OnDeSerialiseFromByteArray(MessageReader& reader) = 0;

private:
    std::vector<uint8_t> _binaryData;
};
