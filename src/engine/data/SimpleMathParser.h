// Reads arithmetic expressions, token by token.
#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace TovakEngine {

class SimpleMathParser {
public:
    enum class EParseOptions {
        NONE = 0,
        IMPLICIT_MULTIPLICATION = 1,  // 2x is 2 * x
        SINGLE_LETTER_VARIABLES = 2,
        ALGEBRA = 3,  // both
        PROGRAM = 0,
    };
    static bool Has(EParseOptions options, EParseOptions option) { return int(options) & int(option); }

    struct Callbacks {
        std::function<void(const std::string& text, float value)> onNumber;
        std::function<void(const std::string& text, int arity)> onOperator;      // 0: between operands, -1: before one
        std::function<void(const std::string& functionName)> onOpenParenthesis;  // "" for a plain bracket
        std::function<void()> onCloseParenthesis;
        std::function<void(const std::string& name)> onVariable;
        std::function<void()> onSeparator;
        std::function<void(int endIndex)> onEnd;  // where reading stopped
    };
    // Whether the whole text could be read.
    static bool ParseExpression(const std::string& expr, const Callbacks& callbacks, EParseOptions parseOptions);

    static bool IsNumber(std::string_view str, size_t start, size_t& length, float& value);
    static bool IsOperator(std::string_view str, size_t start, bool isExpectingInfixOrPostfix, size_t& length,
                           int& arity);
    static bool IsName(std::string_view str, size_t start, size_t& length, std::string& name, bool& isFunction,
                       EParseOptions options);
};

}  // namespace TovakEngine
