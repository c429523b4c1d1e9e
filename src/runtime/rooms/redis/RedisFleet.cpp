/*
 * One thread owns the line to Redis, while callers hand over news through the lists _toTell and
 * _heard, guarded by _mutex. A pass of the thread takes what was told, appends it to the stream,
 * reads what came after _readUntil and leaves it in _heard for Hear. Connect must come before
 * Exchange, as it sets the clock and the place to read from. An answer that fails closes the line,
 * so that the next pass connects anew.
 */
#include "runtime/rooms/redis/RedisFleet.h"

#include <hiredis/hiredis.h>
#include <signal.h>

#include "runtime/core/Log.h"
#include "runtime/core/Text.h"
#include "runtime/rooms/SteadyTime.h"

namespace {

constexpr timeval LongestWait{1, 0};
constexpr std::chrono::milliseconds ReadsApart{50}, TriesApart{1000};  // with a line to Redis, without
constexpr int64_t Memory = 5000;      // milliseconds after which news mean nothing any more
constexpr int64_t LongestWay = 3000;  // for news to reach Redis; after a break of the line old ones may still come
constexpr double LongestSilence = 2;  // seconds; each server tells something every second
constexpr const char* MostAtOnce = "1000";

std::string_view TextOf(const redisReply& reply) {
    const bool isText = reply.type == REDIS_REPLY_STRING || reply.type == REDIS_REPLY_ERROR;
    return isText ? std::string_view(reply.str, reply.len) : "";
}
std::span<redisReply* const> PartsOf(const redisReply& reply) {
    if (reply.type != REDIS_REPLY_ARRAY) return {};
    return {reply.element, reply.elements};
}

// News are numbered "milliseconds-count".
int64_t TimeOf(std::string_view number) { return TryParse<int64_t>(number.substr(0, number.find('-'))).value_or(0); }

}  // namespace

std::optional<RedisFleet::Login> RedisFleet::Login::FromEnvironment() {
    const char *user = std::getenv("ROOM_FLEET_USER"), *password = std::getenv("ROOM_FLEET_PASSWORD");
    if (!password || !*password) return std::nullopt;
    return Login{user ? user : "default", password};
}

// _thread is the last member, so Work starts when the others are ready; a member declared after it
// could be used before it exists.
RedisFleet::RedisFleet(RoomAddress redis, Login login, uint32_t connectNumber)
    : _redis(std::move(redis)),
      _login(std::move(login)),
      _stream("rooms:" + ToText(connectNumber)),
      _thread([this] { Work(); }) {}

RedisFleet::~RedisFleet() {
    {
        // Set under the mutex, or Work could check the flag, miss the notification and sleep on
        // for its full pause.
        std::lock_guard lock(_mutex);
        _isEnding = true;
    }
    _ending.notify_one();
    _thread.join();
}

void RedisFleet::Free::operator()(redisContext* line) const { redisFree(line); }
void RedisFleet::Free::operator()(redisReply* reply) const { freeReplyObject(reply); }

std::optional<std::string> RedisFleet::FindFault(const std::string& address) {
    // Older news may be from an earlier run of this server. They come first, and look new if Redis's date was set back.
    bool haveOldCome = false;
    for (const double end = SteadyNow() + LongestSilence; SteadyNow() < end; std::this_thread::sleep_for(ReadsApart)) {
        const std::vector<Heard> heard = Hear();
        // Take raises _redisTime to the time of a newer entry, which thus gets age 0. With
        // _redisTime at 20000, an entry numbered 20300 is 0 s old and counts, while one numbered
        // 19000 is 1 s old and was there before.
        for (const auto& [news, age] : heard)
            if (haveOldCome && news.server == address && age <= 0)
                return "another server of the fleet has the address " + address;
        haveOldCome = haveOldCome || !heard.empty();
    }
    // A Redis that cannot be reached is no fault here: the flag is set by an error reply alone.
    if (_isRefused) return "Redis at " + _redis.Text() + " refuses user or password";
    return std::nullopt;
}

void RedisFleet::Tell(FleetNews news) {
    std::lock_guard lock(_mutex);
    _toTell.push_back(std::move(news));
}

std::vector<Fleet::Heard> RedisFleet::Hear() {
    std::lock_guard lock(_mutex);
    return std::exchange(_heard, {});
}

// ---- the thread ----

void RedisFleet::Work() {
    // The library writes to lines that the other side has closed.
    sigset_t signals;
    sigemptyset(&signals);
    sigaddset(&signals, SIGPIPE);
    // A write to a closed line then fails with an error instead of ending the process.
    pthread_sigmask(SIG_BLOCK, &signals, nullptr);
    std::unique_lock lock(_mutex);
    do {
        // Taken out for good: if no line can be made, these news are not told later.
        const std::vector<FleetNews> news = std::exchange(_toTell, {});
        // Tell and Hear must not wait while the network is slow.
        lock.unlock();
        if (_line || Connect()) Exchange(news);
        lock.lock();
    } while (!_ending.wait_for(lock, _line ? ReadsApart : TriesApart, [this] { return _isEnding; }));
}

bool RedisFleet::Connect() {
    _line.reset(redisConnectWithTimeout(_redis.host.c_str(), _redis.port, LongestWait));
    if (!_line || _line->err) {
        NoteState(_line ? _line->errstr : "no memory");
        return false;
    }
    redisSetTimeout(_line.get(), LongestWait);
    Append({"AUTH", _login.user, _login.password});
    if (!Answer()) return false;
    Append({"TIME"});
    const Reply time = Answer();
    if (!time || PartsOf(*time).size() != 2) return false;
    const auto part = [&](int i) { return TryParse<int64_t>(TextOf(*time->element[i])).value_or(0); };
    // TIME gives seconds and microseconds: 1700 and 250000 make 1700250. Times are compared by
    // this clock, so the servers' own need not agree.
    _redisTime = part(0) * 1000 + part(1) / 1000;
    // Starts five seconds back, in that example at "1695250-0". After a break, news heard before
    // it may thus be heard again.
    _readUntil = ToText(_redisTime - Memory) + "-0";
    return true;
}

void RedisFleet::Exchange(const std::vector<FleetNews>& news) {
    // Commands are buffered here and sent together by the first Answer. Replies come in the order
    // of the commands, so each Append needs its Answer in the same order, or a reply is taken for
    // that of another command.
    for (const FleetNews& told : news) {
        const RoomPacket packet = Pack(told);
        // "at" is the latest Redis time known here, while "*" lets Redis number the entry by its
        // clock. Take compares the two to see how long the news were on their way.
        Append({"XADD",
                _stream,
                "MINID",
                "~",
                ToText(_redisTime - Memory),
                "*",
                "at",
                ToText(_redisTime),
                "news",
                {packet->begin(), packet->end()}});
    }
    if (!news.empty()) Append({"PEXPIRE", _stream, ToText(Memory)});
    Append({"XREAD", "COUNT", MostAtOnce, "STREAMS", _stream, _readUntil});
    for (size_t i = 0; i < news.size(); ++i) {
        const Reply number = Answer();
        if (!number) return;
        _redisTime = TimeOf(TextOf(*number));
    }
    if (!news.empty() && !Answer()) return;
    const Reply read = Answer();
    if (!read) return;
    // When there is nothing new the reply is nil, which has no parts: that is no failure, and the
    // loops do nothing.
    for (const redisReply* stream : PartsOf(*read))
        if (PartsOf(*stream).size() == 2)
            for (const redisReply* entry : PartsOf(*stream->element[1])) Take(*entry);
    NoteState("");
}

// A number and four texts: "at", the time at which it was sent, "news", the news.
void RedisFleet::Take(const redisReply& entry) {
    const auto parts = PartsOf(entry);
    if (parts.size() != 2) return;
    // Moves on before the entry is checked, or one that cannot be read would come again with the
    // next pass.
    _readUntil = TextOf(*parts[0]);
    const auto fields = PartsOf(*parts[1]);
    if (fields.size() != 4) return;
    const int64_t time = TimeOf(_readUntil);
    _redisTime = std::max(_redisTime, time);
    const int64_t sentAt = TryParse<int64_t>(TextOf(*fields[1])).value_or(0);
    const std::string_view bytes = TextOf(*fields[3]);
    auto news = Unpack<FleetNews>({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
    // Sent at 10000 and numbered 13500 means 3500 ms on the way, so it is dropped.
    if (!news || time - sentAt > LongestWay) return;
    std::lock_guard lock(_mutex);
    _heard.push_back({std::move(*news), double(_redisTime - time) / 1000});
}

// Lengths go along because packed news may hold zero bytes. The library copies the texts into its
// buffer, so they may go when this returns.
void RedisFleet::Append(const std::vector<std::string>& command) const {
    std::vector<const char*> texts;
    std::vector<size_t> lengths;
    for (const std::string& text : command) {
        texts.push_back(text.data());
        lengths.push_back(text.size());
    }
    redisAppendCommandArgv(_line.get(), int(command.size()), texts.data(), lengths.data());
}

// None when the line has failed, which is closed then.
RedisFleet::Reply RedisFleet::Answer() {
    void* answer = nullptr;
    const bool hasCome = redisGetReply(_line.get(), &answer) == REDIS_OK && answer;
    Reply reply(static_cast<redisReply*>(answer));
    _isRefused = hasCome && reply->type == REDIS_REPLY_ERROR;
    if (hasCome && !_isRefused) return reply;
    const bool isSilent = !hasCome && _line->err == REDIS_ERR_IO && errno == EAGAIN;
    // Redis may repeat the command behind the first word of an error, and with it the password.
    const std::string_view error = hasCome ? TextOf(*reply).substr(0, TextOf(*reply).find(' ')) : _line->errstr;
    NoteState(isSilent ? "it does not answer" : std::string(error));
    // Comes last, as the error text may lie in the line itself.
    _line.reset();
    return nullptr;
}

void RedisFleet::NoteState(const std::string& fault) {
    // A fault that lasts is logged once, not with each try. _toldFault begins as none, so the
    // first good exchange is logged too.
    if (_toldFault == fault) return;
    _toldFault = fault;
    if (fault.empty()) Log::Info("The fleet is found through Redis at " + _redis.Text());
    else Log::Warning("Redis at " + _redis.Text() + " cannot be used, rooms are matched alone: " + fault);
}
