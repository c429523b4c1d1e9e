// Which rooms a player wants to find.
#pragma once

#include <string_view>
#include <vector>

#include "runtime/rooms/RoomTable.h"

// Terms joined by AND: KEY = value, KEY >= number, KEY BETWEEN number AND number (both ends count). Values are decimal
// numbers, or text in single quotes with a quote in it doubled. Numbers compare as numbers, whatever their kind; a key
// that is missing or of another kind fails its term. Eight terms at most.
class RoomFilter {
public:
    // At most three filters, joined by ";", to be tried in order. A malformed one matches nothing.
    static std::vector<RoomFilter> ParseChain(std::string_view text);

    bool Matches(const RoomTable& properties) const;
    // Keys and the texts that they must have.
    std::vector<std::pair<std::string, std::string>> Texts() const;

private:
    struct Term {
        std::string key;
        bool isText = false;
        std::string text;
        double low = 0, high = 0;
    };
    class Parser;
    static bool Fits(const Term& term, const Value& value);

    bool _isMalformed = false;
    std::vector<Term> _terms;  // none: every room fits
};
