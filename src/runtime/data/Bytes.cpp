/*
 * Turns numbers and texts into bytes and back, and wraps OpenSSL for Base64 and MD5. Writer and
 * reader mirror each other, so values must be read in the order and widths in which they were
 * written. What the reader takes passes through Raw, the one place where the length is checked.
 */
#include "runtime/data/Bytes.h"

#include <openssl/evp.h>

#include <bit>

#include "runtime/core/Text.h"

void ByteWriter::Number(uint64_t value, int size) {
    for (int i = 0; i < size; ++i) Byte(uint8_t(value >> 8 * i));
}
void ByteWriter::Float(float value) { UInt32(std::bit_cast<uint32_t>(value)); }
void ByteWriter::Double(double value) { Number(std::bit_cast<uint64_t>(value), 8); }
// A byte with its top bit set has another group behind it: a length of 300 is written as 172, 2.
void ByteWriter::Text(std::string_view text) {
    size_t length = text.size();
    for (; length > 127; length >>= 7) Byte(uint8_t(length | 128));
    Byte(uint8_t(length));
    _bytes.insert(_bytes.end(), text.begin(), text.end());
}

// Checks before it takes, so a failed call leaves the position unchanged. The result points into
// the reader's own bytes and lives only as long as they do.
std::span<const uint8_t> ByteReader::Raw(size_t count) {
    if (count > _rest.size()) throw ByteError("The bytes end too early");
    const auto taken = _rest.first(count);
    _rest = _rest.subspan(count);
    return taken;
}
uint64_t ByteReader::Number(int size) {
    uint64_t value = 0;
    int shift = 0;
    for (const uint8_t byte : Raw(size_t(size))) value |= uint64_t(byte) << std::exchange(shift, shift + 8);
    return value;
}
float ByteReader::Float() { return std::bit_cast<float>(UInt32()); }
double ByteReader::Double() { return std::bit_cast<double>(Number(8)); }

std::string ByteReader::Text() {
    uint64_t length = 0;
    for (int group = 0;; ++group) {
        // Five groups carry 35 bits; the limit also keeps the shift below 64.
        if (group == 5) throw ByteError("A text's length has too many groups");
        const uint8_t byte = Byte();
        length |= uint64_t(byte & 127) << 7 * group;
        if (byte < 128) break;
    }
    const auto bytes = Raw(size_t(length));
    return CleanUtf8({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

std::string ToBase64(std::string_view bytes) {
    // EVP_EncodeBlock puts a zero byte behind its output: 5 bytes need 8 + 1 characters here, and
    // resize cuts the last one off.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
    text.resize(size_t(EVP_EncodeBlock(reinterpret_cast<uint8_t*>(text.data()),
                                       reinterpret_cast<const uint8_t*>(bytes.data()), int(bytes.size()))));
    return text;
}
std::string FromBase64(std::string_view text) {
    std::string bytes(text.size(), '\0');
    const int length = text.size() % 4
                           ? -1
                           : EVP_DecodeBlock(reinterpret_cast<uint8_t*>(bytes.data()),
                                             reinterpret_cast<const uint8_t*>(text.data()), int(text.size()));
    if (length < 0) return "";
    // EVP_DecodeBlock counts padding as decoded bytes: for QUI= it returns 3, of which 2 are kept.
    const size_t padding = text.ends_with("==") ? 2 : text.ends_with('=');
    bytes.resize(size_t(length) - padding);
    return bytes;
}

std::string Md5(std::string_view bytes) {
    uint8_t digest[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    EVP_Digest(bytes.data(), bytes.size(), digest, &length, EVP_md5(), nullptr);
    std::string text;
    for (unsigned i = 0; i < length; ++i) {
        text += "0123456789abcdef"[digest[i] >> 4];
        text += "0123456789abcdef"[digest[i] & 15];
    }
    return text;
}
