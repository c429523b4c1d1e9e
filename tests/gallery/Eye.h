// Where the eye is, as numbers on the command line.
#pragma once

#include "runtime/core/Text.h"
#include "runtime/core/Transform.h"

namespace Eye {

inline std::vector<float> Numbers(const std::string& text) {
    std::vector<float> numbers;
    for (const std::string& number : Split(text, ',')) numbers.push_back(TryParse<float>(number).value_or(0));
    return numbers;
}

// "x,y,z,pitch,yaw"; what is missing is 0.
inline void Place(Transform& eye, const std::string& text) {
    std::vector<float> numbers = Numbers(text);
    numbers.resize(5);
    eye.SetPose({numbers[0], numbers[1], numbers[2]}, Quat::FromEuler({numbers[3], numbers[4], 0}));
}

}  // namespace Eye
