// Which remote calls exist, and who may send them.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "runtime/core/Value.h"

enum class CallSender : uint8_t {
    HOST,
    OWNER,              // of the view; the owner before the present one and the host count, too
    OWNER_OF_ARGUMENT,  // the same for the view that the first argument names
    PLAYER_OF_ARGUMENT,
    ANYBODY
};

struct CallRule {
    CallSender sender;
    std::string name;
    std::string kinds;  // of the arguments, a letter for each: see KindLetter

    // Whether later joiners can get it.
    bool CanBeKept() const { return sender == CallSender::HOST || sender == CallSender::OWNER_OF_ARGUMENT; }
    bool Fits(std::span<const Value> arguments) const;
};

class CallRules {
public:
    CallRules() = default;
    CallRules(std::initializer_list<CallRule> rules) {
        for (const CallRule& rule : rules) _rules.emplace(rule.name, rule);
    }
    const CallRule* Find(const std::string& name) const {
        const auto found = _rules.find(name);
        return found == _rules.end() ? nullptr : &found->second;
    }
    auto begin() const { return _rules.begin(); }
    auto end() const { return _rules.end(); }

private:
    std::unordered_map<std::string, CallRule> _rules;
};
