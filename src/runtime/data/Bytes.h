// Numbers and texts as bytes, for messages and files of the game. All numbers are little-endian.
#pragma once

#include <cstdint>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

// Thrown by reading what is not there. Whoever hands messages out drops the message.
class ByteError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

class ByteWriter {
public:
    void Byte(uint8_t value) { _bytes.push_back(value); }
    void Bool(bool value) { Byte(value); }
    void Int32(int32_t value) { Number(uint32_t(value), 4); }
    void UInt32(uint32_t value) { Number(value, 4); }
    void Int64(int64_t value) { Number(uint64_t(value), 8); }
    void Float(float value);
    void Double(double value);
    void Text(std::string_view text);  // its length in groups of 7 bits, the low ones first, then UTF-8
    void Raw(std::span<const uint8_t> bytes) { _bytes.insert(_bytes.end(), bytes.begin(), bytes.end()); }

    const std::vector<uint8_t>& Bytes() const { return _bytes; }

private:
    void Number(uint64_t value, int size);
    std::vector<uint8_t> _bytes;
};

class ByteReader {
public:
    explicit ByteReader(std::span<const uint8_t> bytes) : _rest(bytes) {}

    uint8_t Byte() { return uint8_t(Number(1)); }
    bool Bool() { return Byte() != 0; }
    int32_t Int32() { return int32_t(Number(4)); }
    uint32_t UInt32() { return uint32_t(Number(4)); }
    int64_t Int64() { return int64_t(Number(8)); }
    float Float();
    double Double();
    std::string Text();  // bad UTF-8 becomes U+FFFD
    std::span<const uint8_t> Raw(size_t count);
    size_t Remaining() const { return _rest.size(); }

private:
    uint64_t Number(int size);
    std::span<const uint8_t> _rest;
};

std::string ToBase64(std::string_view bytes);
std::string FromBase64(std::string_view text);  // "" when it is malformed
std::string Md5(std::string_view bytes);        // in lower-case hexadecimal
