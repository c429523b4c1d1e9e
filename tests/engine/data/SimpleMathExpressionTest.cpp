/*
 * Checks an evaluator for arithmetic written as text, with both its results and its ways of
 * failing. Names that are not built in go to the resolver Known, which takes arguments from the
 * value stack and puts its result back. Failures come in two forms: an empty result, or an
 * exception whose message is compared.
 */
#include "engine/data/SimpleMathExpression.h"

#include <gtest/gtest.h>

namespace {

using TovakEngine::SimpleMathExpression;
using Options = SimpleMathExpression::EParseOptions;

// x is 3; f gives twice its value.
bool Known(const std::string& name, SimpleMathExpression::IValueStack& stack) {
    float value = 3;
    // A failed pop, as when f has no argument, falls through to the next branch and rejects the
    // name.
    if (name == "f" && stack.PopValues({&value, 1})) value *= 2;
    else if (name != "x") return false;
    stack.PushValues({&value, 1});
    return true;
}

TEST(SimpleMathExpressionTest, Results) {
    // Some rules differ from common usage: a leading minus binds tighter than the power, so -2 ^ 2
    // is 4, and a function call may lack its closing bracket. Powers group from the right, 2 ^ 9 =
    // 512. The divisor in the last case exceeds the largest float, becomes infinity and gives 0.
    const std::pair<const char*, float> cases[] = {
        {"1 + 2 * 3", 7},
        {"(1 + 2) * 3", 9},
        {"2 ^ 3 ^ 2", 512},
        {"8 / 4 / 2", 1},
        {"10 - 4 - 3", 3},
        {"-2 ^ 2", 4},
        {"-x ^ 2", 9},
        {"2 * -3", -6},
        {"2 - -3", 5},
        {"max(1, 2)", 2},
        {"atan2(1, 1)", 0.785398f},
        {"sign(0)", 1},
        {"int(-2.7)", -2},
        {"sqrt(4", 2},
        {"f(3) + 1", 7},
        {".5 + 5.", 5.5f},
        {"min(x, 2)*0.5", 1},
        {"1 / 9000000000000000000000000000000000000000", 0},
    };
    for (const auto& [text, result] : cases)
        EXPECT_FLOAT_EQ(SimpleMathExpression::Evaluate(text, Options::PROGRAM, Known), result) << text;
    // A number directly before x multiplies it: 2 * 4 + 3 * 2 = 14.
    EXPECT_EQ(SimpleMathExpression::EvaluateForX("2x^2 + 3x", 2), 14);
}

TEST(SimpleMathExpressionTest, Failures) {
    // Folds the three outcomes, a value, no value and an exception, into one text that can be
    // compared.
    const auto error = [](const std::string& text, Options options = Options::NONE) -> std::string {
        try {
            const auto result = SimpleMathExpression::TryEvaluate(text, options, Known);
            return result ? std::to_string(*result) : "none";
        } catch (const std::invalid_argument& e) {
            return e.what();
        }
    };
    // Two values remain at the end where one is needed, which gives no result but does not throw.
    EXPECT_EQ(error("1,2"), "none");
    EXPECT_EQ(error(""), "none");
    EXPECT_EQ(error("2 % 3"), "Failed to parse expression: 2 % 3");
    EXPECT_EQ(error("1)"), "Failed to parse expression: 1)");
    // A tab after the operator is accepted only when a space stands before the operator, as the
    // next case shows.
    EXPECT_EQ(error("1+\t2"), "Failed to parse expression: 1+\t2");
    EXPECT_EQ(error("1 +\t2"), "3.000000");
    EXPECT_EQ(error("SIN(x)"), "Unhandled token: SIN");
    // A plain bracket left open is an error, unlike the unclosed sqrt(4 above.
    EXPECT_EQ(error("(1+2"), "Unhandled token: (");
    EXPECT_THROW(SimpleMathExpression::EvaluateForX("xy", 1), std::invalid_argument);
}

}  // namespace
