/*
 * Walks through the text with one bit of state, whether an operand or an operator must come next,
 * and reports tokens to the callbacks in reading order. The three Is methods test and measure a
 * token at a given place without moving on, and ParseExpression advances by the length they
 * return. Reading stops at the first character that does not fit the state.
 */
#include "engine/data/SimpleMathParser.h"

#include <algorithm>

#include "runtime/core/Text.h"

namespace TovakEngine {

namespace {

bool IsDigit(char c) { return c >= '0' && c <= '9'; }
bool IsLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }
bool IsBlank(char c) { return c == ' ' || (c >= '\t' && c <= '\r'); }
// Past the end it gives a zero character, which is no digit, letter or sign, so callers can look
// ahead without checking bounds.
char At(std::string_view text, size_t index) { return index < text.size() ? text[index] : '\0'; }

}  // namespace

bool SimpleMathParser::IsNumber(std::string_view str, size_t start, size_t& length, float& value) {
    size_t end = start + (At(str, start) == '-');
    const size_t digits = end;
    while (IsDigit(At(str, end)) || At(str, end) == '.') ++end;
    const std::string_view number = str.substr(digits, end - digits);
    // Turns down "1.2.3", a lone "-" and a lone ".", leaving length and value as they were.
    if (std::count(number.begin(), number.end(), '.') > 1 || std::none_of(number.begin(), number.end(), IsDigit))
        return false;
    length = end - start;
    std::string whole(str.substr(start, length));
    // Fills in the digit missing beside the point before the text is parsed: "5." becomes "5.0",
    // and "-.5" becomes "-0.5", with the zero put behind the sign.
    if (whole.ends_with('.')) whole += '0';
    if (number.starts_with('.')) whole.insert(digits - start, "0");
    value = float(TryParse<double>(whole).value_or(0));  // infinite when too large for a float
    return true;
}

bool SimpleMathParser::IsOperator(std::string_view str, size_t start, bool isExpectingInfixOrPostfix, size_t& length,
                                  int& arity) {
    const char c = At(str, start);
    // Where an operand is due, only a minus can stand, and it is reported as a negation.
    const std::string_view known = isExpectingInfixOrPostfix ? "+-*/^" : "-";
    if (!c || known.find(c) == known.npos) return false;
    length = 1;
    arity = isExpectingInfixOrPostfix ? 0 : -1;
    return true;
}

bool SimpleMathParser::IsName(std::string_view str, size_t start, size_t& length, std::string& name, bool& isFunction,
                              EParseOptions options) {
    const bool isOneLetter = Has(options, EParseOptions::SINGLE_LETTER_VARIABLES);
    const char first = At(str, start);
    if (!IsLetter(first) && (first != '_' || isOneLetter)) return false;
    length = 1;
    while (IsLetter(At(str, start + length)) || IsDigit(At(str, start + length)) || At(str, start + length) == '_')
        ++length;
    isFunction = At(str, start + length) == '(';
    // With single letters, xy is read as x and then y, but a longer name before a bracket stays
    // whole, as in sin(x). If multiplication may be implied too, x(2) means x * (2) and not a
    // call.
    if (isOneLetter) {
        if (!isFunction) length = 1;
        else if (length == 1 && Has(options, EParseOptions::IMPLICIT_MULTIPLICATION)) isFunction = false;
    }
    name = str.substr(start, length);
    return true;
}

bool SimpleMathParser::ParseExpression(const std::string& expr, const Callbacks& callbacks,
                                       EParseOptions parseOptions) {
    std::string text = expr;
    // The index given to onEnd counts in this shortened text, not in the caller's.
    if (text.find(' ') != text.npos) std::erase_if(text, IsBlank);
    bool isExpectingOperator = false;
    size_t index = 0;
    while (index < text.size()) {
        size_t length = 1;
        float value = 0;
        int arity = 0;
        std::string name;
        bool isFunction = false;
        const char c = text[index];
        if (isExpectingOperator) {
            // Tested before the implied multiplication, so that x-3 subtracts instead of
            // multiplying x by -3.
            if (IsOperator(text, index, true, length, arity)) {
                callbacks.onOperator(text.substr(index, length), arity);
                isExpectingOperator = false;
            } else if (c == ')') callbacks.onCloseParenthesis();
            else if (c == ',') {
                callbacks.onSeparator();
                isExpectingOperator = false;
            } else if (Has(parseOptions, EParseOptions::IMPLICIT_MULTIPLICATION) &&
                       (c == '(' || IsNumber(text, index, length, value) ||
                        IsName(text, index, length, name, isFunction, parseOptions))) {
                callbacks.onOperator("*", 0);
                isExpectingOperator = false;
                // The tests above may have set a length. In 2x, the * is reported at x without
                // moving, and the next turn reads x as an operand.
                length = 0;  // what stands here is read next
            } else break;
        } else if (IsNumber(text, index, length, value)) {
            callbacks.onNumber(text.substr(index, length), value);
            isExpectingOperator = true;
        } else if (IsName(text, index, length, name, isFunction, parseOptions)) {
            if (isFunction) {
                callbacks.onOpenParenthesis(name);
                // Takes the bracket along with the name. An operand must follow, so reading stops
                // at the closing bracket of f().
                ++length;
            } else {
                callbacks.onVariable(name);
                isExpectingOperator = true;
            }
        } else if (c == '(') callbacks.onOpenParenthesis("");
        else if (IsOperator(text, index, false, length, arity)) callbacks.onOperator(text.substr(index, length), arity);
        else break;
        index += length;
    }
    callbacks.onEnd(int(index));
    // True says only that every character was taken; matching brackets and counting operands is
    // left to the callbacks.
    return index == text.size();
}

}  // namespace TovakEngine
