// The latest messages in memory: as compact text in a ring, or as records.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/ObjectPool.h"
#include "runtime/core/Log.h"

// The oldest entries make room for new ones.
class LogBuffer {
public:
    // As powers of two.
    enum class EBufferSize {
        ZERO = 0,
        TEST = 5,
        _1K = 10,
        _2K,
        _4K,
        _8K,
        _16K,
        _32K,
        _64K,
        _128K,
        _256K,
        _512K,
        _1M,
        _2M,
        _4M,
        _8M,
        _16M,
        _32M,
        _64M,
        _128M,
        _256M,
        _512M
    };
    static int GetBufferSizeInChars(EBufferSize size) { return 1 << int(size); }

    static constexpr const char* LOG_TAG = "[LogBuffer] ";
    using OnEntry = std::function<void(const std::string&)>;

    LogBuffer(EBufferSize bufferSize, bool isShowTimeStamp);

    void Clear();
    void Log(std::string_view message) { Write(Type::MESSAGE, message); }
    void LogWarning(std::string_view message) { Write(Type::WARNING, message); }
    void LogError(std::string_view message) { Write(Type::ERROR, message); }
    void ForEachEntry(const OnEntry& onMessage, const OnEntry& onWarning,
                      const OnEntry& onError) const;  // oldest first
    std::string ToString() const;
    void DumpToEngineLog(const std::string& logPrefix, bool isClearLog);
    int _pDropCount() const { return _dropCount; }

private:
    enum class Type { MESSAGE, WARNING, ERROR };
    struct Header {
        uint32_t type : 2, length : 30;
    };
    static constexpr int HeaderLength = sizeof(Header);

    void Write(Type type, std::string_view message);
    void Put(std::string_view bytes);
    std::string Take(int64_t position, int length) const;
    Header HeaderAt(int64_t position) const;
    int64_t After(int64_t position) const { return position + HeaderLength + HeaderAt(position).length; }

    std::vector<char> _buffer;
    int64_t _idxModMask;  // positions only rise; this makes places of them
    bool _isShowTimeStamp;
    int64_t _firstEntryPos = 0, _nextEntryPos = 0;
    int _dropCount = 0;
};

class LogData {
public:
    struct Line : TovakEngine::IObjectPoolFFItem<std::shared_ptr<Line>> {
        std::string _pFullMessage, _pStackTrace, _pPartMessage;
        ::Log::Kind _pLogType = ::Log::Kind::INFORMATION;

        TovakEngine::ObjectPoolNode<std::shared_ptr<Line>>& _pObjectPoolListNode() override { return _listNode; }

    private:
        TovakEngine::ObjectPoolNode<std::shared_ptr<Line>> _listNode;
    };
    using DLineFilter =
        std::function<bool(const std::string& message, const std::string& stackTrace, ::Log::Kind logType)>;

    LogData(int poolSize, int partMessageLength);

    Event<const Line&> _pOnLineAdded, _pOnLineRemoved;

    bool _pIsLoggingPaused() const { return _isLoggingPaused; }
    void _pIsLoggingPaused(bool isPaused) { _isLoggingPaused = isPaused; }
    void _pLineFilter(DLineFilter filter) { _lineFilter = std::move(filter); }

    void OnLog(const std::string& message, const std::string& stackTrace, ::Log::Kind logType);
    void AddLine(const std::string& message, const std::string& stackTrace, ::Log::Kind logType);
    const auto& _pLines() const { return _lines.ActiveList(); }  // oldest first
    const Line* _pLastLine() const { return _lines.ActiveCount() ? _lines.ActiveList().back().get() : nullptr; }
    void Reset();

private:
    TovakEngine::ObjectPoolFF<std::shared_ptr<Line>> _lines;
    size_t _partMessageLength;
    bool _isLoggingPaused = false;
    DLineFilter _lineFilter;
};
