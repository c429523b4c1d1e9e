// Arithmetic written as text, read once and evaluated any number of times: 2x^2 - 3x + 1.
#pragma once

#include <functional>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/data/SimpleMathParser.h"

namespace TovakEngine {

// Knows + - * / ^, min max atan2, abs sign int sqrt sin cos tan asin acos atan; a handler knows all other names.
class SimpleMathExpression {
public:
    using EParseOptions = SimpleMathParser::EParseOptions;

    class IValueStack {
    public:
        virtual ~IValueStack() = default;
        virtual void PushValues(std::span<const float> values) = 0;
        // The deepest value comes first; false, and nothing taken, when there are fewer.
        virtual bool PopValues(std::span<float> values) = 0;
    };
    // Takes what it needs from the stack and pushes its result; false for a name that it does not know.
    using DNamedTokenHandler = std::function<bool(const std::string& name, IValueStack& valueStack)>;

    // Throws std::invalid_argument for a text that cannot be read.
    SimpleMathExpression(std::string expr, EParseOptions parseOptions);

    // None for too few or too many values. Names that nobody knows are thrown as std::invalid_argument.
    std::optional<float> TryEvaluate(const DNamedTokenHandler& namedTokenHandler) const;
    // Throws where TryEvaluate gives none.
    float Evaluate(const DNamedTokenHandler& namedTokenHandler) const;
    float EvaluateForX(float x) const;

    static std::optional<float> TryEvaluate(const std::string& expr, EParseOptions parseOptions,
                                            const DNamedTokenHandler& namedTokenHandler) {
        return SimpleMathExpression(expr, parseOptions).TryEvaluate(namedTokenHandler);
    }
    static float Evaluate(const std::string& expr, EParseOptions parseOptions,
                          const DNamedTokenHandler& namedTokenHandler) {
        return SimpleMathExpression(expr, parseOptions).Evaluate(namedTokenHandler);
    }
    static float EvaluateForX(const std::string& expr, float x) {
        return SimpleMathExpression(expr, EParseOptions::ALGEBRA).EvaluateForX(x);
    }

private:
    struct RpnToken {
        std::string _str;
        std::optional<float> _value;  // of a number
    };

    void Parse(EParseOptions parseOptions);

    std::string _expr;
    std::vector<RpnToken> _rpnTokens;  // operands before their operator
};

}  // namespace TovakEngine
