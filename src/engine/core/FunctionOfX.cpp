/*
 * Computes the sum of the segments for a given x and writes the same segments out as readable
 * text.
 */
#include "engine/core/FunctionOfX.h"

#include <algorithm>
#include <cmath>

DESCRIBE(FunctionOfX::FunctionSegment, void, _multiplier, _powerInt, _doUsePowerFloat, _powerFloat)
DESCRIBE(FunctionOfX, void, _segments)

float FunctionOfX::Run(float forX) const {
    float sum = 0;
    // A whole exponent of 0 makes pow answer 1 even for x = 0, so such a segment is a constant
    // term.
    for (const FunctionSegment& segment : _segments)
        sum += segment._multiplier *
               std::pow(forX, segment._doUsePowerFloat ? segment._powerFloat : float(std::max(0, segment._powerInt)));
    return sum;
}

std::string FunctionOfX::MakeFunctionDescriptionString(std::vector<FunctionSegment> segments) {
    if (segments.empty()) return "0";
    std::stable_sort(segments.begin(), segments.end(),
                     [](const FunctionSegment& a, const FunctionSegment& b) { return a._pPower() > b._pPower(); });
    std::string text;
    for (const FunctionSegment& segment : segments) {
        const float power = segment._pPower();
        // A negative multiplier brings its own minus sign, so 1x^2 and -3x give "x^2 -3x".
        if (!text.empty()) text += segment._multiplier >= 0 ? " + " : " ";
        // A multiplier of 1 is left out except in a constant term, which would otherwise print
        // nothing.
        if (segment._multiplier != 1 || power == 0) text += ToText(segment._multiplier);
        if (power != 0) text += power == 1 ? "x" : "x^" + ToText(power);
    }
    return text;
}
