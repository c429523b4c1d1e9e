// What was logged while it lives.
#pragma once

#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "runtime/core/Log.h"

// Collects the text of each log message from construction to destruction, in the order they come.
class Messages {
public:
    Messages() { Log::OnMessage.Add(_handler); }
    ~Messages() { Log::OnMessage.Remove(_handler); }

    std::vector<std::string> texts, problems;  // problems: all but information

private:
    // Kept as a member because the destructor must remove the same handler that the constructor
    // added.
    Event<const std::string&, const std::string&, Log::Kind>::Handler _handler =
        [this](const std::string& text, const std::string&, Log::Kind kind) {
            texts.push_back(text);
            if (kind != Log::Kind::INFORMATION) problems.push_back(text);
        };
};
