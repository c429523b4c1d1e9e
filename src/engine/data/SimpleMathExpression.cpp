/*
 * Turns an expression into tokens in reverse Polish order and evaluates them with a stack of
 * floats. Parse runs in the constructor and hands the parser callbacks that send operands straight
 * to the token list, while operators and brackets wait until their operands are complete.
 * Evaluation only reads that list and uses a fresh stack, so one expression can be evaluated
 * repeatedly with different handlers.
 */
#include "engine/data/SimpleMathExpression.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <stdexcept>

namespace TovakEngine {

namespace {

// An entry of the waiting stack in Parse, where open brackets and function names are kept as well.
struct Operator {
    std::string _str;
    int _prec;
    bool _left;  // groups from the left
};

constexpr int OPERATOR_PRECEDENCE_OPEN_BRACKET = 10;
// Tells negation from subtraction once the tokens have lost their places in the text. It must be
// defined before the map below, which uses it as a key.
const std::string UnaryMinus = "~";

// A miss is not checked: the text must be in the table, which holds for the five operators that
// the parser reports. Negation binds tighter than ^, so -x^2 is 9 for x = 3.
const Operator& FindOperator(const std::string& text) {
    static const Operator operators[] = {{"+", 1, true}, {"-", 1, true},  {"*", 2, true},
                                         {"/", 2, true}, {"^", 3, false}, {UnaryMinus, 4, false}};
    return *std::find_if(std::begin(operators), std::end(operators), [&](const Operator& o) { return o._str == text; });
}

using OneOperand = float (*)(float);
using TwoOperands = float (*)(float, float);

// Here sign gives 1 for zero, and int cuts towards zero: -2.7 becomes -2.
const std::map<std::string, OneOperand> functionsOfOne = {
    {UnaryMinus, [](float a) { return -a; }},
    {"abs", [](float a) { return std::abs(a); }},
    {"sign", [](float a) { return a >= 0 ? 1.f : -1.f; }},
    {"int", [](float a) { return std::trunc(a); }},
    {"sqrt", [](float a) { return std::sqrt(a); }},
    {"sin", [](float a) { return std::sin(a); }},
    {"cos", [](float a) { return std::cos(a); }},
    {"tan", [](float a) { return std::tan(a); }},
    {"asin", [](float a) { return std::asin(a); }},
    {"acos", [](float a) { return std::acos(a); }},
    {"atan", [](float a) { return std::atan(a); }},
};
const std::map<std::string, TwoOperands> functionsOfTwo = {
    {"+", [](float a, float b) { return a + b; }},
    {"-", [](float a, float b) { return a - b; }},
    {"*", [](float a, float b) { return a * b; }},
    {"/", [](float a, float b) { return a / b; }},
    {"^", [](float a, float b) { return std::pow(a, b); }},
    {"min", [](float a, float b) { return std::min(a, b); }},
    {"max", [](float a, float b) { return std::max(a, b); }},
    {"atan2", [](float a, float b) { return std::atan2(a, b); }},
};

class ValueStack : public SimpleMathExpression::IValueStack {
public:
    void PushValues(std::span<const float> values) override {
        _values.insert(_values.end(), values.begin(), values.end());
    }
    // Copying from the deeper end keeps the order of pushing: after 5 and then 3, two operands
    // come out as 5, 3, so that 5 - 3 is not turned round.
    bool PopValues(std::span<float> values) override {
        if (values.size() > _values.size()) return false;
        std::copy(_values.end() - ptrdiff_t(values.size()), _values.end(), values.begin());
        _values.resize(_values.size() - values.size());
        return true;
    }
    void Push(float value) { PushValues({&value, 1}); }
    size_t Count() const { return _values.size(); }

private:
    std::vector<float> _values;
};

}  // namespace

SimpleMathExpression::SimpleMathExpression(std::string expr, EParseOptions parseOptions) : _expr(std::move(expr)) {
    Parse(parseOptions);
}

void SimpleMathExpression::Parse(EParseOptions parseOptions) {
    const auto fail = [this] { throw std::invalid_argument("Failed to parse expression: " + _expr); };
    std::vector<Operator> waiting;
    const auto isBracket = [&] { return waiting.back()._prec == OPERATOR_PRECEDENCE_OPEN_BRACKET; };
    const auto release = [&] {
        _rpnTokens.push_back({waiting.back()._str, std::nullopt});
        waiting.pop_back();
    };
    const auto releaseToBracket = [&] {
        while (!waiting.empty() && !isBracket()) release();
    };

    SimpleMathParser::Callbacks callbacks;
    callbacks.onNumber = [&](const std::string& text, float value) { _rpnTokens.push_back({text, value}); };
    callbacks.onVariable = [&](const std::string& name) { _rpnTokens.push_back({name, std::nullopt}); };
    callbacks.onOperator = [&](const std::string& text, int arity) {
        const Operator& incoming = FindOperator(arity < 0 ? UnaryMinus : text);
        // Releases what binds tighter, or equally when grouping from the left: 2-3-4 becomes 2 3 -
        // 4 - and gives -5, while 2^3^2 stays 2 3 2 ^ ^ and gives 512. Negation releases nothing,
        // since the operator before it still lacks its right operand.
        while (arity == 0 && !waiting.empty() && !isBracket() &&
               (waiting.back()._prec > incoming._prec || (waiting.back()._prec == incoming._prec && incoming._left)))
            release();
        waiting.push_back(incoming);
    };
    callbacks.onOpenParenthesis = [&](const std::string& functionName) {
        // A function's name stands in for its bracket, so the closing bracket finds both in one
        // entry.
        waiting.push_back({functionName.empty() ? "(" : functionName, OPERATOR_PRECEDENCE_OPEN_BRACKET, false});
    };
    callbacks.onCloseParenthesis = [&] {
        releaseToBracket();
        // A closing bracket with no partner ends up here.
        if (waiting.empty()) fail();
        // A plain bracket vanishes, but a function name becomes a token behind its arguments:
        // max(1,2) gives 1 2 max.
        if (waiting.back()._str == "(") waiting.pop_back();
        else release();
    };
    // Completes the argument before the comma and leaves the bracket waiting for the next one.
    callbacks.onSeparator = releaseToBracket;
    callbacks.onEnd = [](int) {};
    if (!SimpleMathParser::ParseExpression(_expr, callbacks, parseOptions)) fail();
    while (!waiting.empty()) release();
}

std::optional<float> SimpleMathExpression::TryEvaluate(const DNamedTokenHandler& namedTokenHandler) const {
    ValueStack stack;
    for (const RpnToken& token : _rpnTokens) {
        float operands[2];
        // Built-in names are looked up before the handler is asked, so a handler cannot replace
        // them.
        if (token._value) stack.Push(*token._value);
        else if (const auto two = functionsOfTwo.find(token._str); two != functionsOfTwo.end()) {
            if (!stack.PopValues(operands)) return std::nullopt;
            stack.Push(two->second(operands[0], operands[1]));
        } else if (const auto one = functionsOfOne.find(token._str); one != functionsOfOne.end()) {
            if (!stack.PopValues({operands, 1})) throw std::invalid_argument("No value for: " + token._str);
            stack.Push(one->second(operands[0]));
        } else if (!namedTokenHandler || !namedTokenHandler(token._str, stack))
            throw std::invalid_argument("Unhandled token: " + token._str);
    }
    float result = 0;
    // Exactly one value must be left. An empty expression leaves none and "1,2" leaves two, and
    // neither has a result.
    return stack.Count() == 1 && stack.PopValues({&result, 1}) ? std::optional(result) : std::nullopt;
}

float SimpleMathExpression::Evaluate(const DNamedTokenHandler& namedTokenHandler) const {
    if (const auto result = TryEvaluate(namedTokenHandler)) return *result;
    throw std::invalid_argument("Failed to evaluate expression: " + _expr);
}

float SimpleMathExpression::EvaluateForX(float x) const {
    return Evaluate([x](const std::string& name, IValueStack& stack) {
        if (name != "x" && name != "X") throw std::invalid_argument("Unexpected variable: " + name);
        stack.PushValues({&x, 1});
        return true;
    });
}

}  // namespace TovakEngine
