/*
 * Turns messages into bytes and back. A message writes itself through MessageWriter; on arrival it
 * reads the same fields in the same order through MessageReader, putting off its effects until
 * Finish has judged the whole.
 */
#include "net/MsgData.h"

// ---- texts: the length in groups of 7 bits, the lowest first; the high bit tells that more follow ----

void MessageWriter::Write(const std::string& text) {
    size_t length = text.size();
    // 300 becomes 0xAC, 0x02: the low seven bits, 0x2C, with the high bit set, then 300 >> 7 = 2.
    for (; length > 0x7f; length >>= 7) _writer.Write(uint8_t(length | 0x80));
    _writer.Write(uint8_t(length));
    for (const char byte : text) _writer.Write(uint8_t(byte));
}

template <>
std::string MessageReader::Read<std::string>() {
    uint32_t length = 0;
    for (int shift = 0; shift < 35; shift += 7) {
        const auto group = Read<uint8_t>();
        length |= uint32_t(group & 0x7f) << shift;
        if (group < 0x80) break;
    }
    return _reader.ReadText(length);
}

int MessageReader::ReadCount(size_t bytesEach) {
    const auto count = Read<int32_t>();
    // Dividing can't overflow as a product could; bytesEach must not be 0. With 10 bytes left and
    // 4 each, at most 2 pass.
    if (count >= 0 && size_t(count) <= _reader.Left() / bytesEach) return count;
    _isGood = false;
    return 0;
}

bool MessageReader::Finish() {
    if (!_isGood || !_reader.IsComplete() || !_reader.IsFinite()) return false;
    // The list is emptied before the effects run, so a second Finish can't repeat them.
    for (const auto& effect : std::exchange(_effects, {})) effect();
    return true;
}

// ---- messages ----

void MsgData::SerialiseToByteArray() {
    MessageWriter writer;
    OnSerialiseToByteArray(writer);
    _binaryData = writer.Take();
}

bool MsgData::DeSerialiseFromByteArray(std::span<const uint8_t> bytes) {
    MessageReader reader(bytes);
    OnDeSerialiseFromByteArray(reader);
    return reader.Finish();
}
