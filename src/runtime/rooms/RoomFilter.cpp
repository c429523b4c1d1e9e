/*
 * Turns filter text into terms and tests property tables against them. ParseChain cuts the text at
 * semicolons outside quotes, lets a Parser eat each piece from the front, and sorts the terms.
 * Matches then puts them to Fits one by one, while Texts hands out the text terms, by which a
 * caller can narrow its search beforehand. Number terms are ranges from low to high, equality
 * being a range of one number. A piece that cannot be parsed stays in the chain as a filter that
 * matches nothing.
 */
#include "runtime/rooms/RoomFilter.h"

#include <charconv>

namespace {

constexpr size_t LongestChain = 3, MostTerms = 8;
constexpr double Infinite = std::numeric_limits<double>::infinity();

// Where the next filter begins: the first ";" outside of quotes, or the end.
size_t EndOfFilter(std::string_view text) {
    bool isQuoted = false;
    for (size_t i = 0; i < text.size(); ++i) {
        // A doubled quote flips this twice, so in 'a''b;c' the semicolon still counts as quoted.
        if (text[i] == '\'') isQuoted = !isQuoted;
        if (text[i] == ';' && !isQuoted) return i;
    }
    return text.size();
}

}  // namespace

class RoomFilter::Parser {
public:
    explicit Parser(std::string_view text) : _rest(text) {}

    // None when malformed.
    std::optional<std::vector<Term>> Terms() {
        std::vector<Term> terms;
        // Blank text is well formed: without terms the filter fits every room.
        if (IsAtEnd()) return terms;
        do {
            // The count is checked before a term is added, so a ninth makes the whole filter
            // malformed.
            if (terms.size() == MostTerms || !ReadTerm(terms.emplace_back())) return std::nullopt;
        } while (Accept("AND"));
        return IsAtEnd() ? std::optional(std::move(terms)) : std::nullopt;
    }

private:
    bool ReadTerm(Term& term) {
        term.key = Word();
        if (term.key.empty()) return false;
        if (Accept("=")) {
            term.isText = ReadText(term.text);
            return term.isText || (ReadNumber(term.low) && (term.high = term.low, true));
        }
        // For >= this stays the upper end; BETWEEN overwrites it. Ends in the wrong order, such as
        // 5 AND 3, fit no number.
        term.high = Infinite;
        if (Accept(">=")) return ReadNumber(term.low);
        // The AND between the two numbers is consumed here, so Terms sees only those that join
        // terms.
        return Accept("BETWEEN") && ReadNumber(term.low) && Accept("AND") && ReadNumber(term.high);
    }

    static bool IsWordLetter(char c) { return std::isalnum(uint8_t(c)) || c == '_'; }
    // When only blanks are left the search gives npos, which the minimum turns into the whole
    // rest.
    void SkipBlanks() { _rest.remove_prefix(std::min(_rest.find_first_not_of(" \t"), _rest.size())); }
    bool IsAtEnd() {
        SkipBlanks();
        return _rest.empty();
    }

    std::string Word() {
        SkipBlanks();
        const auto end = std::find_if_not(_rest.begin(), _rest.end(), IsWordLetter);
        const std::string word(_rest.begin(), end);
        _rest.remove_prefix(word.size());
        return word;
    }

    bool Accept(std::string_view token) {
        SkipBlanks();
        if (!_rest.starts_with(token)) return false;
        // A word must end where the token does: AND is not accepted at the start of ANDY, while =
        // may be followed directly by a digit. A refused token is not consumed, so another can be
        // tried.
        const bool goesOn = _rest.size() > token.size() && IsWordLetter(_rest[token.size()]);
        if (IsWordLetter(token.back()) && goesOn) return false;
        _rest.remove_prefix(token.size());
        return true;
    }

    bool ReadText(std::string& text) {
        SkipBlanks();
        if (!_rest.starts_with('\'')) return false;
        _rest.remove_prefix(1);
        for (size_t quote; (quote = _rest.find('\'')) != _rest.npos;) {
            text += _rest.substr(0, quote);
            _rest.remove_prefix(quote + 1);
            if (!_rest.starts_with('\'')) return true;
            // A quote right after the closing one stands for a quote in the text: 'it''s' is read
            // as it's.
            text += '\'';
            _rest.remove_prefix(1);
        }
        return false;
    }

    bool ReadNumber(double& number) {
        SkipBlanks();
        const auto [end, error] = std::from_chars(_rest.data(), _rest.data() + _rest.size(), number);
        // from_chars also reads "inf" and "nan", which are refused here.
        if (error != std::errc() || !std::isfinite(number)) return false;
        _rest.remove_prefix(size_t(end - _rest.data()));
        // A number that runs into letters, such as 5x, is malformed.
        return _rest.empty() || !IsWordLetter(_rest.front());
    }

    std::string_view _rest;
};

std::vector<RoomFilter> RoomFilter::ParseChain(std::string_view text) {
    std::vector<RoomFilter> chain;
    // Whatever follows the third filter is ignored. A semicolon at the end adds an empty filter:
    // "A = 1;" tries A = 1 first, then any room.
    while (chain.size() < LongestChain) {
        const size_t end = EndOfFilter(text);
        RoomFilter& filter = chain.emplace_back();
        auto terms = Parser(text.substr(0, end)).Terms();
        filter._isMalformed = !terms;
        if (terms) filter._terms = std::move(*terms);
        // What most rooms fail comes first: bands of skill, then other numbers, then texts.
        std::stable_sort(filter._terms.begin(), filter._terms.end(), [](const Term& a, const Term& b) {
            // False sorts before true, which gives ranges, then single numbers, then texts.
            return std::pair(a.isText, a.low == a.high) < std::pair(b.isText, b.low == b.high);
        });
        if (end == text.size()) break;
        text.remove_prefix(end + 1);
    }
    return chain;
}

bool RoomFilter::Matches(const RoomTable& properties) const {
    // The flag has to be asked first: a malformed filter has no terms, and all_of is true for
    // none.
    return !_isMalformed && std::all_of(_terms.begin(), _terms.end(), [&](const Term& term) {
        const Value* value = properties.Find(term.key);
        return value && Fits(term, *value);
    });
}

std::vector<std::pair<std::string, std::string>> RoomFilter::Texts() const {
    std::vector<std::pair<std::string, std::string>> texts;
    for (const Term& term : _terms)
        if (term.isText) texts.emplace_back(term.key, term.text);
    return texts;
}

bool RoomFilter::Fits(const Term& term, const Value& value) {
    if (term.isText) {
        const auto* text = value.Find<std::string>();
        return text && *text == term.text;
    }
    // A float is compared as one: 0.1 finds the 0.1 that was stored with fewer digits.
    if (const auto* number = value.Find<float>()) return *number >= float(term.low) && *number <= float(term.high);
    // A double holds each int32_t and uint8_t exactly, so whole numbers are compared without
    // rounding.
    double number = 0;
    if (const auto* whole = value.Find<int32_t>()) number = *whole;
    else if (const auto* byte = value.Find<uint8_t>()) number = *byte;
    else return false;
    return number >= term.low && number <= term.high;
}
