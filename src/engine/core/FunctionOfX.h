// An authored sum of terms: 3x^2 + 2x + 1.
#pragma once

#include <string>
#include <vector>

#include "runtime/core/Describe.h"

// Holds a function of x as a list of segments, each a multiplier times x raised to a power. A flag
// in the segment picks the whole or the float exponent. Without segments the value is 0 and the
// text "0".
class FunctionOfX {
    DESCRIBED(FunctionOfX)
public:
    struct FunctionSegment {
        DESCRIBED(FunctionSegment)
        float _multiplier = 0;
        int _powerInt = 0;  // 0 for negative ones
        bool _doUsePowerFloat = false;
        float _powerFloat = 0;

        float _pPower() const { return _doUsePowerFloat ? _powerFloat : float(_powerInt); }
    };

    FunctionOfX() = default;
    explicit FunctionOfX(std::vector<FunctionSegment> segments) : _segments(std::move(segments)) {}

    float Run(float forX) const;
    static std::string MakeFunctionDescriptionString(std::vector<FunctionSegment> segments);

private:
    std::vector<FunctionSegment> _segments;
};
