#include "debug/log/LogBuffer.h"

#include <cstring>

#include "runtime/core/Text.h"
#include "runtime/core/Time.h"

// ---- the ring ----

LogBuffer::LogBuffer(EBufferSize bufferSize, bool isShowTimeStamp)
    : _buffer(size_t(GetBufferSizeInChars(bufferSize))),
      _idxModMask(int64_t(_buffer.size()) - 1),
      _isShowTimeStamp(isShowTimeStamp) {}

void LogBuffer::Clear() { _firstEntryPos = _nextEntryPos = _dropCount = 0; }

void LogBuffer::Put(std::string_view bytes) {
    for (const char byte : bytes) _buffer[size_t(_nextEntryPos++ & _idxModMask)] = byte;
}
std::string LogBuffer::Take(int64_t position, int length) const {
    std::string bytes(size_t(length), ' ');
    for (char& byte : bytes) byte = _buffer[size_t(position++ & _idxModMask)];
    return bytes;
}
LogBuffer::Header LogBuffer::HeaderAt(int64_t position) const {
    Header header;
    std::memcpy(&header, Take(position, HeaderLength).data(), HeaderLength);
    return header;
}

void LogBuffer::Write(Type type, std::string_view message) {
    const std::string stamp = _isShowTimeStamp ? "@" + ToText(float(Time::RealNow())) + ": " : "";
    const int length = int(stamp.size() + message.size());
    if (length + HeaderLength > int(_buffer.size())) return ::Log::Error(LOG_TAG + std::string("message too long"));
    for (; _nextEntryPos + length + HeaderLength - _firstEntryPos > int64_t(_buffer.size()); ++_dropCount)
        _firstEntryPos = After(_firstEntryPos);
    const Header header{uint32_t(type), uint32_t(length)};
    Put({reinterpret_cast<const char*>(&header), HeaderLength});
    Put(stamp);
    Put(message);
}

void LogBuffer::ForEachEntry(const OnEntry& onMessage, const OnEntry& onWarning, const OnEntry& onError) const {
    const OnEntry* const calls[] = {&onMessage, &onWarning, &onError};  // by Type
    for (int64_t at = _firstEntryPos; at < _nextEntryPos; at = After(at)) {
        const Header header = HeaderAt(at);
        if (const OnEntry& call = *calls[header.type]) call(Take(at + HeaderLength, int(header.length)));
    }
}

std::string LogBuffer::ToString() const {
    std::string all;
    const auto add = [&](const char* prefix) {
        return [&all, prefix](const std::string& text) { all += prefix + text + "\n"; };
    };
    ForEachEntry(add(""), add("WARN: "), add("ERROR: "));
    return all;
}

void LogBuffer::DumpToEngineLog(const std::string& logPrefix, bool isClearLog) {
    ForEachEntry([&](const std::string& text) { ::Log::Info(logPrefix + text); },
                 [&](const std::string& text) { ::Log::Warning(logPrefix + text); },
                 [&](const std::string& text) { ::Log::Error(logPrefix + text); });
    if (isClearLog) Clear();
}

// ---- records ----

LogData::LogData(int poolSize, int partMessageLength)
    : _lines(poolSize, [] { return std::make_shared<Line>(); }), _partMessageLength(size_t(partMessageLength)) {}

void LogData::OnLog(const std::string& message, const std::string& stackTrace, ::Log::Kind logType) {
    if (!_isLoggingPaused && (!_lineFilter || _lineFilter(message, stackTrace, logType)))
        AddLine(message, stackTrace, logType);
}

void LogData::AddLine(const std::string& message, const std::string& stackTrace, ::Log::Kind logType) {
    if (_lines.Size() == 0) return;
    const bool isFull = _lines.FreeCount() == 0;
    if (isFull) _lines.FreeOldest();
    Line& line = *_lines.Allocate();
    if (isFull) _pOnLineRemoved(line);  // with its old text; whoever hears it may add a line
    line._pFullMessage = message;
    line._pStackTrace = stackTrace;
    line._pLogType = logType;
    line._pPartMessage = CleanUtf8(message.substr(0, _partMessageLength));
    _pOnLineAdded(line);
}

void LogData::Reset() {
    for (const auto& line : std::list(_lines.ActiveList())) _pOnLineRemoved(*line);
    _lines.FreeAll();
}
