// Takes the place of Log where nothing is to be said.
#pragma once

#include <string_view>

class Referable;

struct NoDebugLogger {
    static void Info(std::string_view, const Referable* = nullptr) {}
    static void Warning(std::string_view, const Referable* = nullptr) {}
    static void Error(std::string_view, const Referable* = nullptr) {}
};
