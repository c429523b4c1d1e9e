#include "online/BasicEncryption.h"

#include <unicode/unistr.h>

#include <algorithm>
#include <charconv>

#include "online/OnlineSettings.h"
#include "runtime/core/Random.h"

using TovakEngine::OnlineSettings;

DESCRIBE(BasicEncryption, Component)

namespace {

constexpr std::string_view bases = "0123456789ABCDEF";
constexpr size_t DIGITS = 4;  // of a letter

std::string KeyOr(const std::string& key) { return key.empty() ? OnlineSettings::_pInstance()->_scramblerKey : key; }

// A letter hides behind its place: the sum starts again at 0 where four digits end.
uint16_t Shift(size_t place) { return uint16_t(place + size_t(OnlineSettings::_pInstance()->_scramblerOffset)); }

// Letter by letter, from the last one on. Before every third digit stands one by chance.
class Scrambler {
public:
    explicit Scrambler(const std::string& text) : _letters(icu::UnicodeString::fromUTF8(text)) {}

    bool IsDone() const { return _place == size_t(_letters.length()); }
    size_t Place() const { return _place; }
    void Step() {
        const uint16_t number = uint16_t(_letters[_letters.length() - 1 - int(_place)] + Shift(_place));
        for (size_t digit = 0; digit < DIGITS; ++digit) {
            if ((_place * DIGITS + digit) % 3 == 2) _digits += bases[size_t(LooksRandom::Int(0, 16))];
            _digits += bases[number >> (4 * (DIGITS - 1 - digit)) & 15];
        }
        ++_place;
    }
    // Empty, after an error, without a good key.
    std::string Result(const std::string& key) const {
        if (!BasicEncryption::IsEncryptionKeyValid(key)) {
            Log::Error("[BasicEncryption] The key is not made of 16 different letters from a to z");
            return "";
        }
        std::string result(_digits.rbegin(), _digits.rend());
        for (char& c : result) c = key[bases.find(c)];
        return result;
    }

private:
    icu::UnicodeString _letters;
    std::string _digits;
    size_t _place = 0;
};

class Unscrambler {
public:
    Unscrambler(const std::string& text, const std::string& key) {
        for (size_t i = 0; i < text.size(); ++i) {
            if (i % 4 == 2) continue;  // one by chance
            const size_t digit = key.find(text[text.size() - 1 - i]);
            _isBroken |= digit >= bases.size();
            _digits += _isBroken ? '0' : bases[digit];
        }
        _isBroken |= _digits.size() % DIGITS != 0;
    }
    bool IsDone() const { return _isBroken || _place * DIGITS == _digits.size(); }
    size_t Place() const { return _place; }
    void Step() {
        uint16_t number = 0;
        const char* const begin = _digits.data() + _place * DIGITS;
        std::from_chars(begin, begin + DIGITS, number, 16);
        _letters += char16_t(number - Shift(_place++));
    }
    std::string Result() const {
        if (_isBroken) Log::Error("[BasicEncryption] This is no scrambled text");
        const std::u16string letters(_letters.rbegin(), _letters.rend());
        std::string text;
        return icu::UnicodeString(letters.data(), int32_t(letters.size())).toUTF8String(text);
    }

private:
    std::string _digits;
    std::u16string _letters;
    size_t _place = 0;
    bool _isBroken = false;
};

}  // namespace

bool BasicEncryption::IsEncryptionKeyValid(std::string_view key) {
    std::string letters(key);
    std::ranges::sort(letters);
    return key.size() == bases.size() && std::ranges::adjacent_find(letters) == letters.end() &&
           letters.front() >= 'a' && letters.back() <= 'z';
}

std::string BasicEncryption::EncryptImmediateFast(const std::string& input, const std::string& keyOverride) {
    Scrambler scrambler(input);
    while (!scrambler.IsDone()) scrambler.Step();
    return scrambler.Result(KeyOr(keyOverride));
}

std::string BasicEncryption::DecryptImmediateFast(const std::string& input, const std::string& keyOverride) {
    Unscrambler unscrambler(input, KeyOr(keyOverride));
    while (!unscrambler.IsDone()) unscrambler.Step();
    return unscrambler.Result();
}

// ---- over several frames ----

bool BasicEncryption::Begin(const char* what) {
    if (!std::exchange(_isBusy, true)) return true;
    Log::Error(Format("[BasicEncryption] Can not {0} because busy!", what));
    return false;
}

void BasicEncryption::encrypt(const std::string& input, const ReturnFunction& callback) {
    if (Begin("encrypt")) Start(Encrypt(input, callback));
    else callback(input);
}
void BasicEncryption::decrypt(const std::string& input, const ReturnFunction& callback) {
    if (Begin("decrypt")) Start(Decrypt(input, callback));
    else callback(input);
}

Routine BasicEncryption::Encrypt(std::string input, ReturnFunction callback) {
    for (Scrambler scrambler(input);; scrambler.Step()) {
        if (scrambler.Place() % CHARACTER_THRESHOLD == 0) co_await NextFrame();
        if (!scrambler.IsDone()) continue;
        _isBusy = false;
        co_return callback(scrambler.Result(KeyOr("")));
    }
}

Routine BasicEncryption::Decrypt(std::string input, ReturnFunction callback) {
    for (Unscrambler unscrambler(input, KeyOr(""));; unscrambler.Step()) {
        if (unscrambler.Place() % CHARACTER_THRESHOLD == 0) co_await NextFrame();
        if (!unscrambler.IsDone()) continue;
        _isBusy = false;
        co_return callback(unscrambler.Result());
    }
}
