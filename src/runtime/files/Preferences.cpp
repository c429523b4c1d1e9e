/*
 * Keeps typed values in memory and writes all of them as one JSON file when some have changed. A
 * setter notes the time of the change; a check in the PREFERENCES phase, or an explicit call, then
 * turns the values into text and gives it to the worker thread. The result comes back through a
 * future that is collected later, and a failed writing marks the store as changed again. The first
 * access reads the file.
 */
#include "runtime/files/Preferences.h"

#include <future>
#include <map>
#include <variant>

#include "runtime/core/Application.h"
#include "runtime/core/Game.h"
#include "runtime/core/Json.h"
#include "runtime/core/JsonNode.h"
#include "runtime/core/Log.h"
#include "runtime/core/Text.h"
#include "runtime/core/Threads.h"
#include "runtime/core/Time.h"
#include "runtime/files/Files.h"

namespace {

using Stored = std::variant<int32_t, float, std::string>;

constexpr double LongestWait = 10;  // seconds from a change to its writing

// Every value with a letter for its type: {"volume": "f0.5"}.
class Store {
public:
    // Never destroyed: destructors of statics may still use it.
    static Store& Get() {
        static Store& store = *new Store();
        return store;
    }

    template <class T>
    T Read(const std::string& key, const T& otherwise) const {
        const auto found = _values.find(key);
        // The type has to match, as nothing is converted: after SetInt with 3, GetFloat gives the
        // default and not 3.0.
        const T* value = found == _values.end() ? nullptr : std::get_if<T>(&found->second);
        return value ? *value : otherwise;
    }
    void Write(const std::string& key, Stored value) {
        const auto found = _values.find(key);
        // Type and value both count, so int 1 over float 1 is a change, while setting the same int
        // again causes no writing.
        if (found != _values.end() && found->second == value) return;
        _values[key] = std::move(value);
        HasChanged();
    }
    bool Has(const std::string& key) const { return _values.contains(key); }
    void Delete(const std::string& key) {
        if (_values.erase(key)) HasChanged();
    }
    void DeleteAll() {
        if (!std::exchange(_values, {}).empty()) HasChanged();
    }

    void WriteWhenDue() {
        // The earlier writing is looked at first, since its failure sets _changedAt and so calls
        // for another one.
        if (_writing.valid() && _writing.wait_for(std::chrono::seconds(0)) == std::future_status::ready)
            FinishWriting();
        if (!_changedAt) return;
        if (Application::IsPaused()) Flush();
        else if (Time::RealNow() - *_changedAt >= LongestWait) StartWriting();
    }
    // The disk may take longer than a frame, so the worker thread waits for it.
    void StartWriting() {
        // Before the check and the loop, as a handler may set values, which then belong to this
        // writing.
        Preferences::BeforeNextWriting.Take()();
        if (!_changedAt) return;
        JsonWriter writer(true);
        writer.ObjectStart();
        for (const auto& [key, value] : _values) {
            writer.PropertyName(key);
            writer.Value(TextOf(value));
        }
        writer.ObjectEnd();
        // Cleared before the worker starts: a change made from now on counts as new and gets a
        // later writing.
        _changedAt.reset();
        // The task holds its own path and text, so the worker never touches _values. The shared
        // pointer makes the lambda copyable, which a packaged_task by itself is not.
        const auto write = std::make_shared<std::packaged_task<Error()>>(
            [file = File(), text = std::string(writer.Text())] { return Files::WriteText(file, text); });
        _writing = write->get_future();
        Threads::Run([write] { (*write)(); });
        if (!Game::IsStarted()) FinishWriting();  // the program may end before the worker
    }
    bool Flush() {
        StartWriting();
        if (_writing.valid()) FinishWriting();
        return !_changedAt;
    }

private:
    using Error = std::optional<std::string>;

    Store() {
        std::error_code error;
        // No file is the usual first start. A link that leads nowhere does not count as missing
        // here, so it goes on to the reading and its error.
        if (std::filesystem::symlink_status(File(), error).type() == std::filesystem::file_type::not_found) return;
        try {
            const auto text = Files::ReadText(File());
            if (!text) throw JsonError("No reading");
            const JsonNode::Ptr stored = JsonNode::Parse(*text);
            for (const auto& [key, value] : stored->Members()) _values[key] = Parse(value->Text());
        } catch (const JsonError& e) {
            // Values read before the bad one are dropped, too. Moving the file away then keeps the
            // next writing from replacing it.
            _values.clear();
            const Files::Path aside = File().string() + ".broken";
            std::filesystem::rename(File(), aside, error);
            Log::Error("The preferences could not be read and were put aside as " + aside.string() + ": " + e.what());
        }
    }
    static Files::Path File() { return Files::Persistent() / "preferences.json"; }

    static std::string TextOf(const Stored& value) {
        if (const auto* whole = std::get_if<int32_t>(&value)) return "i" + ToText(*whole);
        if (const auto* real = std::get_if<float>(&value)) return "f" + RoundTripText(*real);
        return "t" + std::get<std::string>(value);
    }
    static Stored Parse(const std::string& text) {
        // substr throws when it starts beyond the end, so an empty text is taken whole and ends in
        // the JsonError below.
        const std::string_view value = std::string_view(text).substr(text.empty() ? 0 : 1);
        if (text.starts_with('t')) return std::string(value);
        if (text.starts_with('i'))
            if (const auto whole = TryParse<int32_t>(value)) return *whole;
        if (text.starts_with('f'))
            if (const auto real = TryParse<float>(value)) return *real;
        throw JsonError("\"" + text + "\" is no value");
    }
    void FinishWriting() {
        // get() waits for the worker and leaves _writing invalid, so this needs a valid one and
        // can be called once for each writing.
        const Error error = _writing.get();
        if (!error) return;
        Log::Error("The preferences could not be written: " + *error);
        HasChanged();  // tried again later
    }
    void HasChanged() {
        // The first time is kept, so steady changes cannot put the writing off: with changes at
        // 100 and 108 seconds it is due at 110.
        if (!_changedAt) _changedAt = Time::RealNow();
    }

    std::map<std::string, Stored> _values;
    std::optional<double> _changedAt;  // the first change that nobody writes yet
    std::future<Error> _writing;       // the last that was begun; each writes all values
};

const int entered = (Game::InPhase(Phase::PREFERENCES, [] { Store::Get().WriteWhenDue(); }),
                     Game::InPhase(Phase::END, [] { Store::Get().Flush(); }), 0);

}  // namespace

int32_t Preferences::GetInt(const std::string& key, int32_t otherwise) { return Store::Get().Read(key, otherwise); }
float Preferences::GetFloat(const std::string& key, float otherwise) { return Store::Get().Read(key, otherwise); }
std::string Preferences::GetText(const std::string& key, const std::string& otherwise) {
    return Store::Get().Read(key, otherwise);
}
void Preferences::SetInt(const std::string& key, int32_t value) { Store::Get().Write(key, value); }
void Preferences::SetFloat(const std::string& key, float value) { Store::Get().Write(key, value); }
void Preferences::SetText(const std::string& key, const std::optional<std::string>& value) {
    Store::Get().Write(key, CleanUtf8(value.value_or("")));  // one broken letter, and no value could be read again
}
bool Preferences::Has(const std::string& key) { return Store::Get().Has(key); }
void Preferences::Delete(const std::string& key) { Store::Get().Delete(key); }
void Preferences::DeleteAll() { Store::Get().DeleteAll(); }
void Preferences::StartWriting() { Store::Get().StartWriting(); }
bool Preferences::Flush() { return Store::Get().Flush(); }
